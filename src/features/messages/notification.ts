import { updateNoticeSetting } from '@/common/api/config'
import { reloadQuietly } from '@/common/reloadQuietly'
import { alert } from '@/common/showing/toast'
import { isWeb } from '@/platform/host'
import { canReadNotificationPermission, permission } from '@/platform/permissions'
import { openNotificationSettings } from '@/platform/phoneSettings'
import { systemInfo } from '@/platform/system'
import { type NotificationStatus, useStore } from '@/store'

export type PermissionReading = { notificationEnabled: boolean; error: boolean }
export type ReminderDecision = { shouldShow: boolean; reason: string; count?: number; triggerCount?: number | string }

const flag = (isOn: boolean) => (isOn ? 1 : 0)

export async function checkNotificationPermission(): Promise<PermissionReading> {
  const error = !canReadNotificationPermission()
  return { notificationEnabled: !error && permission('notification') === 'authorized', error }
}

/**
 * Reports the settings for notices. This call is also made when the passenger changes the switch for benefits. Its
 * answer doesn't matter.
 */
export function reportNoticeSetting({
  notificationEnabled,
  travelServiceNotification,
  rightsInterestsNotification,
}: NotificationStatus) {
  return updateNoticeSetting({
    systemNotificationSwitch: flag(notificationEnabled),
    travelServiceSwitch: flag(travelServiceNotification),
    benefitExpireSwitch: flag(rightsInterestsNotification),
  })
}

/**
 * Reads the phone's permission for notifications. When that changes, the notices about benefits follow it. Between
 * changes the passenger's own choice counts.
 */
export async function checkUpdateNotificationPermission(): Promise<NotificationStatus> {
  const store = useStore()
  const before = store.getNotificationStatus
  const { notificationEnabled } = await checkNotificationPermission()
  const hasChanged = notificationEnabled !== before.notificationEnabled
  const status = {
    notificationEnabled,
    travelServiceNotification: notificationEnabled,
    rightsInterestsNotification: hasChanged ? notificationEnabled : before.rightsInterestsNotification,
  }
  store.updateNotificationStatus(status)
  // A browser gets no push messages, but the passenger's phone may still get them, so nothing is reported here.
  if (!isWeb) void reloadQuietly(() => reportNoticeSetting(status))
  return status
}

/** Whether to remind the passenger to switch notifications on. */
export async function launchCheck(): Promise<ReminderDecision> {
  const store = useStore()
  const { enableFeature, triggerCount } = store.getNotificationConfig
  if (!enableFeature) return { shouldShow: false, reason: '功能已禁用' }
  if (!canReadNotificationPermission()) return { shouldShow: false, reason: '检测失败' }
  if (store.getNotificationStatus.notificationEnabled) {
    await store.resetCheckCount()
    return { shouldShow: false, reason: '权限已开启' }
  }
  const count = await store.increaseCheckCount()
  const isDue = count >= Number.parseFloat(String(triggerCount))
  const shouldShow = isDue && !(await store.isAlreadyRemindedToday())
  return { shouldShow, reason: shouldShow ? '达到触发条件' : '未达到触发条件', count, triggerCount }
}

/** The scene makes no difference. */
export const sceneCheck: (sceneName: string) => Promise<ReminderDecision> = launchCheck

export function onRemindTriggered(): void {
  const store = useStore()
  void store.resetCheckCount()
  void store.setRemindDateToToday()
}

export async function gotoSystemSettings(): Promise<void> {
  const isOpen = await openNotificationSettings().catch(() => false)
  if (!isOpen && !isWeb && systemInfo().platform === 'ios')
    alert('跳转失败，请手动前往 设置 -> 通知 -> 选择应用 开启权限')
}
