import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

export const PREFIX = 'virtual:texts/'
const FALLBACK = 'zh-Hant'
/** What the first screen reads, errors included; all other texts come in a second file. */
const START = /^(index|shell|common\.(button|error|tip))\.|^common\.advertiseText$/
/** Later packs win where two spell the same key. */
const ORDER = [
  'title',
  'shell',
  'common',
  'index',
  'login',
  'travel',
  'mine',
  'order',
  'message',
  'HkMacao',
  'life',
  'outside',
  'mainMall',
  'mall',
]

export type TextPart = 'start' | 'rest'
type Tree = { [name: string]: Tree | string }

/** Groups become dotted keys: {button: {confirm: "x"}} gives "button.confirm". */
export function flatten(tree: Tree, prefix = ''): Record<string, string> {
  const flat: Record<string, string> = {}
  for (const [name, value] of Object.entries(tree)) {
    if (value !== null && typeof value === 'object') Object.assign(flat, flatten(value, `${prefix}${name}.`))
    else flat[prefix + name] = value
  }
  return flat
}

/** One flat table of a language's texts: the first screen's ("start") or all others ("rest"). */
export function readTexts(folder: string, locale: string, part: TextPart): Record<string, string> {
  const packs = readdirSync(join(folder, locale))
    .filter((file) => file.endsWith('.json'))
    .map((file) => file.slice(0, -5))
    .sort((a, b) => ORDER.indexOf(a) - ORDER.indexOf(b))
  const table: Record<string, string> = {}
  for (const pack of packs)
    Object.assign(table, flatten(JSON.parse(readFileSync(join(folder, locale, `${pack}.json`), 'utf8'))))
  return Object.fromEntries(Object.entries(table).filter(([key]) => START.test(key) === (part === 'start')))
}

/** A text that a language lacks is there in traditional Chinese, so that the app needs no second language. */
export function completeTexts(folder: string, locale: string, part: TextPart): Record<string, string> {
  return { ...readTexts(folder, FALLBACK, part), ...readTexts(folder, locale, part) }
}

/** Texts are one JSON file a feature and language; the app gets two flat tables a language. */
export function texts(folder: string): Plugin {
  return {
    name: 'texts',
    resolveId: (id) => (id.startsWith(PREFIX) ? `\0${id}` : null),
    load(id) {
      if (!id.startsWith(`\0${PREFIX}`)) return null
      const [locale, part] = id.slice(PREFIX.length + 1).split('/') as [string, TextPart]
      // Parsing a text is quicker than parsing a program as long.
      return `export default JSON.parse(${JSON.stringify(JSON.stringify(completeTexts(folder, locale, part)))})`
    },
    /** A changed, new or removed pack reloads the page with its texts. */
    hotUpdate({ file }) {
      if (!file.startsWith(folder) || !file.endsWith('.json')) return
      return [...this.environment.moduleGraph.idToModuleMap.values()].filter((module) =>
        module.id?.startsWith(`\0${PREFIX}`),
      )
    },
  }
}
