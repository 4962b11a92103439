import { computed, reactive, ref } from 'vue'
import { appLogout } from '@/common/api/signIn'
import { LANGUAGE_ARRAY } from '@/common/const/common'
import { signInUrl } from '@/common/opening/openPages'
import { filterByteSize } from '@/common/phone/savedFiles'
import { useIndicator } from '@/common/sending/useIndicator'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { success } from '@/common/showing/toast'
import { SYSTEM_LANGUAGE, chooseLanguage, chosenLanguage } from '@/common/text/language'
import { useDelay } from '@/common/time/useDelay'
import { wait } from '@/common/time/wait'
import { t } from '@/locale'
import { restartApp } from '@/platform/app'
import { showActionSheet } from '@/shell/actionSheet'
import { onReady } from '@/shell/lifecycle'
import { showToast } from '@/shell/toast'
import { useStore } from '@/store'
import { cacheBytes, clearCache } from './cache'

const RESTART_AFTER = 2000
const SIGN_IN_AFTER = 1000

function useLanguage() {
  const applicationLocale = ref(chosenLanguage())
  const read = () => void (applicationLocale.value = chosenLanguage())
  const languageArray = () => [{ name: t('mine.setting.languageSystem'), value: SYSTEM_LANGUAGE }, ...LANGUAGE_ARRAY]
  const name = computed(() => languageArray().find(({ value }) => value === applicationLocale.value)?.name)

  async function choose() {
    const options = languageArray()
    const option = options[await showActionSheet({ items: options.map(({ name }) => name) })]
    if (!option) return
    const change = chooseLanguage(option.value)
    read()
    // If the new texts don't come, the old choice returns.
    await change.then(read)
  }

  return { name, choose, read }
}

export function useSettings() {
  const store = useStore()
  const delay = useDelay()
  const withIndicator = useIndicator()
  const onward = useOnward()
  const language = useLanguage()
  const modal = reactive({ logout: false, care: false, clearCache: false })
  const care = ref(store.getFontScale)
  const storageSize = ref('')

  /** Changes the size of the letters, even if the passenger leaves the page meanwhile. */
  async function careConfirm() {
    if (!modal.care) return
    modal.care = false
    care.value = !care.value
    showToast({ title: t('mine.setting.languageChangeConfirm'), icon: 'none', duration: RESTART_AFTER })
    await wait(RESTART_AFTER)
    store.updateFontScale(care.value)
    restartApp()
  }

  async function getStorageSize() {
    storageSize.value = filterByteSize(await cacheBytes())
  }
  onReady(getStorageSize)

  const { send: removeStroage } = useSending(async () => {
    await clearCache()
    success(t('common.tip.clearSuccess'))
    modal.clearCache = false
    language.read()
    await getStorageSize()
  })

  const { send: signOut } = useSending(async () => {
    await withIndicator(async () => {
      await appLogout()
      store.signOut()
      modal.logout = false
      await delay(SIGN_IN_AFTER)
    })
    await onward.redirectTo(signInUrl())
  })

  return { modal, language, care, careConfirm, storageSize, removeStroage, signOut }
}
