import { LANGUAGE_KEY, setLocale, t } from '@/locale'
import { restartApp } from '@/platform/app'
import { appLocale, phoneLanguage, setAppLocale, storedLocale } from '@/platform/language'
import { setStorage } from '@/platform/storage'
import { systemInfo } from '@/platform/system'
import { showToast } from '@/shell/toast'
import { alert } from '../showing/toast'
import { wait } from '../time/wait'

/** The choice to follow the phone's language. */
export const SYSTEM_LANGUAGE = 'system'
const TOAST_TIME = 3000
const CHANGE_AFTER = 2000

/** The row that the language list marks: "system" or a value of LANGUAGE_ARRAY. */
export const chosenLanguage = (): string => storedLocale(LANGUAGE_KEY) ?? SYSTEM_LANGUAGE

/**
 * Stores choice and language together, so that the app starts in one language even if it is closed before the change.
 */
function keep(value: string, spoken = value) {
  setStorage(LANGUAGE_KEY, value)
  setAppLocale(spoken === SYSTEM_LANGUAGE ? '' : spoken)
}

/** The language in use. Clearing the cache forgets the passenger's choice, but the app stays in the chosen language. */
const spokenLanguage = () => (appLocale() === phoneLanguage() ? chosenLanguage() : appLocale())

/** Changes the app's language once the toast has been read; Android phones need no restart. */
export async function chooseLanguage(value: string): Promise<void> {
  const [before, spoken] = [chosenLanguage(), spokenLanguage()]
  if (value === before && value === spoken) return
  keep(value)
  showToast({ title: t('mine.setting.languageChangeConfirm'), icon: 'none', duration: TOAST_TIME, mask: true })
  await wait(CHANGE_AFTER)
  try {
    await setLocale(value === SYSTEM_LANGUAGE ? phoneLanguage() : value)
  } catch {
    if (chosenLanguage() !== value) return
    // The new texts didn't come, so the old language stays everywhere.
    keep(before, spoken)
    return alert(t('common.error.network'))
  }
  if (systemInfo().platform !== 'android') restartApp()
}
