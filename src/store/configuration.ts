import { computed, shallowRef } from 'vue'
import { type AppConfig, getConfig as fetchConfig, holidayList } from '@/common/api/config'
import { getStorage, setStorage } from '@/platform/storage'
import { keep } from './keep'

/** `holidayDate` is "YYYY-MM-DD". */
type Holiday = { holidayDate: string }

const CONFIG_KEY = 'quvano_appConfig'
const FONT_KEY = 'quvs_font_scale'

const hasFields = (record: object | null | undefined): boolean => !!record && Object.keys(record).length > 0

/** The operator's settings, and the passenger's choice of large letters. */
export function useConfiguration() {
  const config = shallowRef<AppConfig | null>(null)
  const holiday = shallowRef<Holiday[]>([])
  const fontScale = shallowRef(false)
  /** The choice of large letters from before the restart. */
  const storedFontScale = shallowRef(getStorage<{ care?: boolean }>(FONT_KEY)?.care === true)
  const updateConfig = keep(config)
  const updateHoliday = keep(holiday)

  async function freshConfig(): Promise<AppConfig> {
    const fresh = (await fetchConfig()).data ?? {}
    setStorage(CONFIG_KEY, fresh)
    updateConfig(fresh)
    return fresh
  }

  /** The configuration stored last time is served at once, while the fresh one is on its way. */
  async function getConfig(force = false): Promise<AppConfig> {
    if (config.value && !force) return config.value
    const stored = force ? null : getStorage<AppConfig>(CONFIG_KEY)
    const fresh = freshConfig()
    if (!stored || !hasFields(stored)) return fresh
    fresh.catch(() => {})
    updateConfig(stored)
    return stored
  }

  async function getHoliday(): Promise<Holiday[]> {
    if (holiday.value.length > 0) return holiday.value
    const { data } = await holidayList()
    updateHoliday(data ?? [])
    return holiday.value
  }

  function updateFontScale(isLarge: boolean) {
    setStorage(FONT_KEY, { care: isLarge })
    fontScale.value = isLarge
    storedFontScale.value = isLarge
  }

  return {
    config,
    holiday,
    fontScale,
    /** Whether the app uses large letters. */
    getFontScale: computed(() => fontScale.value || storedFontScale.value),
    updateConfig,
    updateHoliday,
    updateFontScale,
    getConfig,
    getHoliday,
  }
}
