import { computed, shallowRef } from 'vue'
import { getStorage, setStorage, type StoredKey } from '@/platform/storage'

type NotificationConfig = {
  /** Whether the app may remind the passenger to switch notifications on. */
  enableFeature: boolean
  /** The number of launches without the permission after which the reminder shows. The back end may send it as text. */
  triggerCount?: number | string
}
export type NotificationStatus = {
  notificationEnabled: boolean
  travelServiceNotification: boolean
  rightsInterestsNotification: boolean
}

const CONFIG_KEY = 'notification_config'
const STATUS_KEY = 'notification_status'
const CHECK_COUNT_KEY = 'notification_check_count'
const REMIND_DATE_KEY = 'last_remind_date'

/** The day by the phone's own clock, since it only spaces the reminders. */
const today = () => new Date().toLocaleDateString()

/** The app's data about notifications, and the time at which it last reminded the passenger of them. */
export function useNotificationState() {
  const DEFAULT_CONFIG = shallowRef<NotificationConfig & NotificationStatus>({
    enableFeature: true,
    triggerCount: 10,
    notificationEnabled: false,
    travelServiceNotification: false,
    rightsInterestsNotification: false,
  })

  const read = (key: StoredKey) => ({ ...DEFAULT_CONFIG.value, ...getStorage<object>(key) })

  function update(key: StoredKey, change: NotificationConfig | NotificationStatus) {
    setStorage(key, { ...(getStorage<object>(key) ?? DEFAULT_CONFIG.value), ...change })
    DEFAULT_CONFIG.value = { ...DEFAULT_CONFIG.value, ...change }
  }

  async function keepCount(count: number) {
    setStorage(CHECK_COUNT_KEY, count)
    return count
  }

  return {
    DEFAULT_CONFIG,
    NOTIFICATION_CHECK_COUNT: shallowRef(CHECK_COUNT_KEY),
    LAST_REMIND_DATE: shallowRef(REMIND_DATE_KEY),
    getNotificationConfig: computed<NotificationConfig>(() => read(CONFIG_KEY)),
    getNotificationStatus: computed<NotificationStatus>(() => read(STATUS_KEY)),
    updateNotificationConfig: ({ enableFeature, triggerCount }: NotificationConfig) =>
      update(CONFIG_KEY, { enableFeature, triggerCount }),
    updateNotificationStatus: ({
      notificationEnabled,
      travelServiceNotification,
      rightsInterestsNotification,
    }: NotificationStatus) =>
      update(STATUS_KEY, { notificationEnabled, travelServiceNotification, rightsInterestsNotification }),
    resetCheckCount: () => keepCount(0),
    increaseCheckCount: () => keepCount((Number(getStorage(CHECK_COUNT_KEY)) || 0) + 1),
    async setRemindDateToToday() {
      setStorage(REMIND_DATE_KEY, today())
      return today()
    },
    isAlreadyRemindedToday: async () => getStorage(REMIND_DATE_KEY) === today(),
  }
}
