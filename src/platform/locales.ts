/** The app's languages. What else a new one needs is named by the type checker, and by the tests of `locale/`. */
export const LOCALES = ['zh-Hant', 'zh-Hans', 'en'] as const
export type LocaleCode = (typeof LOCALES)[number]

/**
 * What a phone calls its language ("zh-CN", "zh-Hant-MO", "en-US", "ja") as one of the app's.
 * It also runs by itself in the page's head, so all that it needs is handed to it.
 */
export function toLocaleCode(language: string, codes: readonly LocaleCode[]): LocaleCode {
  const [name, ...rest] = language.replaceAll('_', '-').toLowerCase().split('-')
  if (name !== 'zh') return codes.find((code) => code === name) ?? 'zh-Hant'
  if (rest.includes('hans')) return 'zh-Hans'
  return rest.some((part) => ['hant', 'hk', 'mo', 'tw'].includes(part)) ? 'zh-Hant' : 'zh-Hans'
}
