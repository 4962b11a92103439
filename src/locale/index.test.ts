import { readFileSync, readdirSync } from 'node:fs'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { effect } from 'vue'
import { LOCALES } from '@/platform/locales'
import { readTexts } from '../../build/texts'

const FOLDER = import.meta.dirname
const phone = vi.hoisted(() => ({ language: 'zh-Hant' }))
vi.mock('@/platform/device', () => ({ device: () => phone }))

/** The app as it starts on a phone. */
async function start(language: string) {
  phone.language = language
  vi.resetModules()
  return import('./index')
}

/** Texts that a language leaves to traditional Chinese on purpose. */
const LEFT_OUT: Record<string, string[]> = {
  'zh-Hans': ['order.order.DafengBank'],
  en: ['mine.benefitPackage.welfareVoucher.noRecord'],
}

describe('packs', () => {
  it.each(LOCALES)('%s has the packs and keys of traditional Chinese', (code) => {
    expect(readdirSync(`${FOLDER}/${code}`)).toEqual(readdirSync(`${FOLDER}/zh-Hant`))
    const keys = [...Object.keys(readTexts(FOLDER, code)), ...(LEFT_OUT[code] ?? [])]
    expect(keys.sort()).toEqual(Object.keys(readTexts(FOLDER, 'zh-Hant')).sort())
  })

  it('have a text for every key in t() and title()', () => {
    const source = `${FOLDER}/..`
    const files = readdirSync(source, { recursive: true, encoding: 'utf8' }).filter((file) => /\.(ts|vue)$/.test(file))
    const code = files
      .filter((file) => !file.includes('.test.'))
      .map((file) => readFileSync(`${source}/${file}`, 'utf8'))
      .join('\n')
    const found = (pattern: RegExp, text = code) => [...text.matchAll(pattern)].map((match) => match[1]!)
    const keys = [
      ...found(/\bt\(([^()]*)/g).flatMap((words) => found(/'(\w+\.[\w.]*\w)'/g, words)),
      ...found(/\btitle\('(\w+)'/g).map((name) => `navigationBarTitleText.${name}`),
    ]
    const texts = readTexts(FOLDER, 'zh-Hant')
    expect(keys.filter((key) => !Object.hasOwn(texts, key))).toEqual([])
  })

  it('uses the same placeholders in every language', () => {
    const placeholders = (text: string) => (text.match(/\{\w+\}/g) ?? []).sort().join()
    const [hant, ...others] = LOCALES.map((code) => readTexts(FOLDER, code))
    for (const [key, text] of Object.entries(hant!)) {
      const wanted = placeholders(text)
      expect([key, ...others.map((texts) => placeholders(texts[key] ?? text))]).toEqual([
        key,
        ...others.map(() => wanted),
      ])
    }
  })
})

describe('the language at the start', () => {
  it.each([
    ['zh-CN', '确认'],
    ['zh', '确认'],
    ['zh-Hans-MO', '确认'],
    ['zh-HK', '確認'],
    ['zh_MO', '確認'],
    ['zh-Hant', '確認'],
    ['en-US', 'Confirm'],
    ['ja', '確認'],
  ])('%s shows %s', async (language, text) => {
    const { loadTexts, t } = await start(language)
    await loadTexts('start')
    expect(t('common.button.confirm')).toBe(text)
  })
})

describe('translating', () => {
  let texts: typeof import('./index')
  beforeEach(async () => {
    texts = await start('en')
    await texts.loadTexts('/pages/travel/index')
  })

  it('shows a key without a text as it is, groups too', () => {
    expect(['common.button', 'toString', '未達到使用門檻'].map((key) => texts.t(key))).toEqual([
      'common.button',
      'toString',
      '未達到使用門檻',
    ])
  })

  it('fills placeholders by their names and leaves unknown ones', () => {
    expect(texts.t('{count} of {limitValue}, {day}', { limitValue: 3, count: 0 })).toBe('0 of 3, {day}')
    expect(texts.t('{count} of {limitValue}', { limitValue: null, count: undefined })).toBe(' of ')
  })

  it('draws again what shows a text, after the new texts are here', async () => {
    const drawn: string[] = []
    effect(() => drawn.push(`${texts.locale.value} ${texts.t('tabbar.travel')}`))
    const change = texts.setLocale('zh-Hans')
    expect(texts.t('tabbar.travel')).toBe('Home')
    await change
    expect(drawn.at(-1)).toBe('zh-Hans 首页')
    expect(drawn).not.toContain('zh-Hans Home')
    expect(document.documentElement.lang).toBe('zh-Hans')
  })

  it('ends in the language asked for last', async () => {
    await Promise.all([texts.setLocale('zh-Hans'), texts.setLocale('zh-Hant'), texts.loadTexts('/pages/travel/index')])
    expect([texts.locale.value, texts.t('tabbar.travel')]).toEqual(['zh-Hant', '首頁'])
  })

  it('shares one set of tables', async () => {
    const tables = texts.langMessage()
    await texts.setLocale('zh-Hant')
    expect(texts.langMessage()).toBe(tables)
    expect(tables['zh-Hant']['common.Macao']).toBe('澳門')
  })
})

describe('content locale', () => {
  it.each([
    ['nothing', undefined, 'zh-CN', 'zh-Hans'],
    ['nothing, on a Japanese phone', undefined, 'ja', 'zh-Hant'],
    ['an empty text', '', 'en', 'en'],
    ['English', 'en', 'zh-Hans', 'en'],
    ['"system"', 'system', 'zh-CN', 'zh-Hans'],
  ])('with %s chosen', async (_case, choice, language, expected) => {
    const { getLocaleLang, loadTexts } = await start(language)
    await loadTexts('start')
    // The modules were loaded anew, and the storage with them.
    const storage = await import('@/platform/storage')
    if (choice !== undefined) storage.setStorage('quvs_applicationLocale', choice)
    expect(getLocaleLang()).toBe(expected)
  })
})
