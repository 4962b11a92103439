import { computed } from 'vue'
import { getLocaleLang } from '@/locale'
import { systemInfo } from '@/platform/system'
import { useFontScale } from '@/store/useFontScale'

/** What most pages read of the phone and its passenger. All but `getFontScale` stay as they were when first read. */
export function usePageMixin() {
  const appSystemInfo = computed(() => systemInfo())
  const appSafeInfo = computed(() => appSystemInfo.value.safeAreaInsets)
  return { ...useFontScale(), appSystemInfo, appSafeInfo, pageLang: getLocaleLang() }
}
