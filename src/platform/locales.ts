/** The app's languages. For a new one, the type checker and the tests of `locale/` name whatever else it needs. */
export const LOCALES = ['zh-Hant', 'zh-Hans', 'en'] as const
export type LocaleCode = (typeof LOCALES)[number]

/**
 * Turns a phone's name for its language ("zh-CN", "zh-Hant-MO", "en-US", "ja") into one of the app's languages. The
 * function also runs by itself in the page's head, so it gets all that it needs as arguments.
 */
export function toLocaleCode(language: string, codes: readonly LocaleCode[]): LocaleCode {
  const [name, ...rest] = language.replaceAll('_', '-').toLowerCase().split('-')
  if (name !== 'zh') return codes.find((code) => code === name) ?? 'zh-Hant'
  if (rest.includes('hans')) return 'zh-Hans'
  return rest.some((part) => ['hant', 'hk', 'mo', 'tw'].includes(part)) ? 'zh-Hant' : 'zh-Hans'
}
