import { computed } from 'vue'
import { getLocaleLang } from '@/locale'
import { systemInfo } from '@/platform/system'
import { useFontScale } from '@/store/useFontScale'

/**
 * The phone's and the passenger's data that most pages read. All but `getFontScale` stay as they were at the first
 * reading.
 */
export function usePageMixin() {
  const appSystemInfo = computed(() => systemInfo())
  const appSafeInfo = computed(() => appSystemInfo.value.safeAreaInsets)
  return { ...useFontScale(), appSystemInfo, appSafeInfo, pageLang: getLocaleLang() }
}
