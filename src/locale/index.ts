import fetchTexts from 'virtual:texts'
import { computed, shallowRef } from 'vue'
import { appLocale, storedLocale } from '@/platform/language'
import { LOCALES, type LocaleCode, toLocaleCode } from '@/platform/locales'

export type LocaleMessages = Record<string, string>
/**
 * The part of the texts that a screen needs is named by the screen's path. "start" holds what the first screen and the
 * app around the pages can show, "titles" the titles in the route table.
 */
type TextPart = string

/** The person's choice: a code of LocaleCode or "system"; absent until one is made. */
export const LANGUAGE_KEY = 'quvs_applicationLocale'

/** The texts of each language, filled as their parts arrive. */
const messages: Record<LocaleCode, LocaleMessages> = { en: {}, 'zh-Hans': {}, 'zh-Hant': {} }
const wantedParts = new Set<TextPart>()
const loaded = new Set<`${LocaleCode} ${TextPart}`>()
/** The language and the texts on the screen, which change together. */
const shown = shallowRef<{ code: LocaleCode; texts: LocaleMessages }>({ code: 'zh-Hant', texts: {} })
let started = false
let newestChange = 0

/** The display locale. */
export const locale = computed(() => shown.value.code)

/** Chinese writes without blanks and names its dates and units in its own way; every other language does as English. */
export const isChinese = computed(() => locale.value.startsWith('zh'))

async function load(code: LocaleCode, part: TextPart) {
  if (loaded.has(`${code} ${part}`)) return
  Object.assign(messages[code], await fetchTexts(code, part))
  loaded.add(`${code} ${part}`)
}

/** Loads all wanted parts in a language, also those that are asked for meanwhile. */
async function loadWantedParts(code: LocaleCode) {
  const { size } = wantedParts
  await Promise.all([...wantedParts].map((part) => load(code, part)))
  if (wantedParts.size > size) await loadWantedParts(code)
}

function show(code: LocaleCode) {
  shown.value = { code, texts: messages[code] }
  document.documentElement.lang = code
}

/** Loads a part of the current language's texts. A screen is drawn after its part has come, so nothing is drawn anew. */
export async function loadTexts(part: TextPart): Promise<void> {
  if (!started) {
    started = true
    shown.value = { code: toLocaleCode(appLocale(), LOCALES), texts: {} }
  }
  const code = locale.value
  await load(code, part)
  wantedParts.add(part)
  // If the language has changed in the meantime, this part is still missing in the new one.
  if (code !== locale.value) return loadTexts(part)
  if (shown.value.texts !== messages[code]) show(code)
}

/** Changes the display locale. The texts on all open pages change together, once the new ones are here. */
export async function setLocale(language: string): Promise<void> {
  started = true
  const change = ++newestChange
  const code = toLocaleCode(language, LOCALES)
  await loadWantedParts(code)
  if (change === newestChange) show(code)
}

/** The text of a key with its {placeholders} filled; a key without a text is shown as it is. */
export function t(key: string, values?: Record<string, string | number | null | undefined>): string {
  const { texts } = shown.value
  const text = Object.hasOwn(texts, key) ? texts[key]! : key
  if (!values) return text
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(values, name) ? String(values[name] ?? '') : placeholder,
  )
}

/** The translator for code that isn't a screen. */
export const i18n = { t }

/**
 * The content locale: tells which of a record's fields to show where it has one for each language. The person's choice
 * comes first.
 */
export function getLocaleLang(): LocaleCode {
  const displayed = locale.value
  return storedLocale(LANGUAGE_KEY) ?? displayed
}

/** Every language's table, with what has been loaded so far. */
export function langMessage(): Record<LocaleCode, LocaleMessages> {
  return messages
}
