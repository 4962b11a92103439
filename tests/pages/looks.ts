import { readdirSync, readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { LOCALES } from '../../src/platform/locales'

export type Look = { name: string; language: string; isLarge: boolean }

/** Large font is tried in English, whose texts are the longest. */
export const LOOKS: Look[] = [
  ...LOCALES.map((language) => ({ name: language, language, isLarge: false })),
  { name: 'large', language: 'en', isLarge: true },
]

export const NARROW_PHONE = { viewport: { width: 360, height: 780 }, deviceScaleFactor: 1 }

/** Ends the app, and sets language and letter size as the passenger would in the settings. */
export async function chooseLook(page: Page, look: Look): Promise<void> {
  await page.goto('/sandbox/clock')
  await page.setViewportSize(NARROW_PHONE.viewport)
  await page.evaluate(({ language, isLarge }) => {
    localStorage.setItem('quvano:quvs_applicationLocale', JSON.stringify(language))
    localStorage.setItem('quvano:phone.locale', JSON.stringify(language))
    localStorage.setItem('quvano:quvs_font_scale', JSON.stringify({ care: isLarge }))
  }, look)
}

type Pack = { [name: string]: string | Pack }

const flat = (pack: Pack, prefix = ''): [string, string][] =>
  Object.entries(pack).flatMap(([name, value]) =>
    typeof value === 'string' ? [[prefix + name, value] as [string, string]] : flat(value, `${prefix}${name}.`),
  )

function readTexts(language: string) {
  const folder = new URL(`../../src/locale/${language}/`, import.meta.url)
  return new Map(readdirSync(folder).flatMap((file) => flat(JSON.parse(readFileSync(new URL(file, folder), 'utf8')))))
}

const texts = Object.fromEntries(LOOKS.map(({ language }) => [language, readTexts(language)]))

/** The beginnings of all text keys: `order`, `mine` … */
export const PACKS = [...new Set([...texts.en!.keys()].map((key) => key.split('.')[0]!))]

/** Replaces each key between percent signs by the look's text. */
export const inWordsOf = ({ language }: Look, selector: string) =>
  selector.replace(/%([\w.]+)%/g, (_, key: string) => {
    const text = texts[language]!.get(key)
    if (text === undefined) throw new Error(`There is no text ${key}`)
    return text.trim()
  })
