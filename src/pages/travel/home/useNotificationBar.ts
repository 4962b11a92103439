import { computed, ref } from 'vue'
import {
  checkNotificationPermission,
  gotoSystemSettings,
  onRemindTriggered,
  sceneCheck,
} from '@/features/messages/notification'
import { getLocaleLang } from '@/locale'
import { onLoad, onShow } from '@/shell/lifecycle'
import { useStore } from '@/store'

const TEXTS = { 'zh-Hant': 'tipSystemNotifyZhTw', 'zh-Hans': 'tipSystemNotifyZhCn', en: 'tipSystemNotifyEn' } as const

/** Reminds the passenger now and then to switch notifications on. */
export function useNotificationBar() {
  const store = useStore()
  const notificationShow = ref(false)
  /** The passenger is in the phone's settings, so the permission is read at the return. */
  let checkNotificationOnce = false

  const notificationContent = computed(() => (notificationShow.value && store.config?.[TEXTS[getLocaleLang()]]) || '')

  async function checkNotificationForScene() {
    const { shouldShow } = await sceneCheck('首页')
    if (!shouldShow) return
    notificationShow.value = true
    await store.resetCheckCount()
  }

  function goSetUp() {
    void gotoSystemSettings()
    checkNotificationOnce = true
  }

  function closeTip() {
    notificationShow.value = false
    onRemindTriggered()
  }

  onLoad(() => void (store.isLogin && checkNotificationForScene()))
  onShow(async () => {
    if (!checkNotificationOnce) return
    checkNotificationOnce = false
    const { notificationEnabled, error } = await checkNotificationPermission()
    if (notificationEnabled || error) notificationShow.value = false
  })

  return { notificationContent, goSetUp, closeTip }
}
