import { LANGUAGE_KEY, setLocale, t } from '@/locale'
import { restartApp } from '@/platform/app'
import { appLocale, phoneLanguage, setAppLocale, storedLocale } from '@/platform/language'
import { setStorage } from '@/platform/storage'
import { systemInfo } from '@/platform/system'
import { showToast } from '@/shell/toast'
import { alert } from './toast'
import { wait } from './wait'

/** The choice that follows the phone. */
export const SYSTEM_LANGUAGE = 'system'
const TOAST_TIME = 3000
const CHANGE_AFTER = 2000

/** The row that the language list marks: "system" or a value of LANGUAGE_ARRAY. */
export const chosenLanguage = (): string => storedLocale(LANGUAGE_KEY) ?? SYSTEM_LANGUAGE

/** Both at once, so that an app that is closed before the change starts in one language. */
function keep(value: string, spoken = value) {
  setStorage(LANGUAGE_KEY, value)
  setAppLocale(spoken === SYSTEM_LANGUAGE ? '' : spoken)
}

/** A clearing of the cache forgets the choice, but the app goes on in the language that was chosen. */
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
    // Without the new texts the app would speak two languages.
    keep(before, spoken)
    return alert(t('common.error.network'))
  }
  if (systemInfo().platform !== 'android') restartApp()
}
