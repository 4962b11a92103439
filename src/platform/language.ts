import { device } from './device'
import { LOCALES, type LocaleCode } from './locales'
import { getStorage, PHONE_KEY, setStorage, type StoredKey } from './storage'

const KEY = `${PHONE_KEY}locale`

/**
 * A stored code that is none of the app's languages counts as absent: another version or a fault may have stored it.
 */
export function storedLocale(key: StoredKey): LocaleCode | undefined {
  const stored = getStorage(key)
  return LOCALES.find((code) => code === stored)
}

/** The phone's language in the phone's own form, for example "zh-Hant-MO", "zh-CN" or "en-US". */
export const phoneLanguage = (): string => device().language

/** The language that the app was set to, else the phone's. */
export const appLocale = (): string => storedLocale(KEY) ?? phoneLanguage()

/** Kept over restarts and over a clearing of the app's storage; an empty code follows the phone again. */
export const setAppLocale = (code: string): void => setStorage(KEY, code)
