import { device } from './device'
import { getStorage, PHONE_KEY, setStorage } from './storage'

const KEY = `${PHONE_KEY}locale`

/** As the phone reports it, for example "zh-Hant-MO", "zh-CN" or "en-US". */
export const phoneLanguage = (): string => device().language

/** The language that the app was set to, else the phone's. */
export const appLocale = (): string => getStorage(KEY) || phoneLanguage()

/** Kept over restarts and over a clearing of the app's storage; an empty code follows the phone again. */
export const setAppLocale = (code: string): void => setStorage(KEY, code)
