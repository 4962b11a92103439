import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin, Rolldown } from 'vite'
import { LOCALES, type LocaleCode } from '../src/platform/locales.ts'
import { screenPaths } from '../src/shell/routes.ts'

const MODULE = 'virtual:texts'
const FALLBACK: LocaleCode = 'zh-Hant'
/** If two packs have the same key, the later one in this list counts. */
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
/** Milliseconds after which a file of texts counts as lost. */
const PATIENCE = 15_000
const isTitle = (key: string) => key.startsWith('navigationBarTitleText.')
const SCREEN = /\/src(\/pages\w*\/.+)\.vue$/

/** The route of a screen's own file. */
function routeOf({ facadeModuleId }: Rolldown.OutputChunk): string | undefined {
  const path = SCREEN.exec(facadeModuleId ?? '')?.[1]
  return screenPaths().find((known) => known === path)
}

type Tree = { [name: string]: Tree | string }
type Table = Record<string, string>

/** Groups become dotted keys: {button: {confirm: "x"}} gives "button.confirm". */
export function flatten(tree: Tree, prefix = ''): Table {
  const flat: Table = {}
  for (const [name, value] of Object.entries(tree)) {
    if (value !== null && typeof value === 'object') Object.assign(flat, flatten(value, `${prefix}${name}.`))
    else flat[prefix + name] = value
  }
  return flat
}

/** One flat table of a language's texts. */
export function readTexts(folder: string, locale: string): Table {
  const packs = readdirSync(join(folder, locale))
    .filter((file) => file.endsWith('.json'))
    .map((file) => file.slice(0, -5))
    .sort((a, b) => ORDER.indexOf(a) - ORDER.indexOf(b))
  const table: Table = {}
  for (const pack of packs)
    Object.assign(table, flatten(JSON.parse(readFileSync(join(folder, locale, `${pack}.json`), 'utf8'))))
  return table
}

/**
 * The texts of a language. Missing ones are taken from traditional Chinese, so that the app never needs a second
 * language.
 */
export const completeTexts = (folder: string, locale: string): Table => ({
  ...readTexts(folder, FALLBACK),
  ...readTexts(folder, locale),
})

/**
 * The keys that a program can ask for: those that its code spells out, and those whose beginning it spells, at least up
 * to a dot.
 */
export function keysIn(code: string, keys: string[]): string[] {
  const spelt = new Set([...code.matchAll(/['"`%]([A-Za-z]\w*\.[\w.-]*)/g)].map((match) => match[1]!))
  const beginnings = [...spelt]
  return keys.filter((key) => beginnings.some((beginning) => key.startsWith(beginning)))
}

/**
 * The parts of the texts: the first screen's under "start", the pages' titles under "titles", and the further texts of
 * each other screen under its route.
 */
function partsOf(bundle: Rolldown.OutputBundle, keys: string[]): Map<string, string[]> {
  const chunks = new Map(
    Object.values(bundle).flatMap((file) => (file.type === 'chunk' ? [[file.fileName, file] as const] : [])),
  )
  // The route table names every title, and comes with the program.
  const keysOf = (chunk: Rolldown.OutputChunk) =>
    keysIn(chunk.code, keys).filter((key) => !(chunk.isEntry && isTitle(key)))
  const spelt = new Map([...chunks.values()].map((chunk) => [chunk, keysOf(chunk)]))
  const screens = new Map([...chunks].flatMap(([name, chunk]) => (routeOf(chunk) ? [[name, routeOf(chunk)!]] : [])))
  const entries = [...chunks.values()].filter((chunk) => chunk.isEntry)

  function reach(first: Rolldown.OutputChunk[]): string[] {
    const reached = new Set(first)
    for (const chunk of reached) {
      const opened = chunk.dynamicImports.filter((name) => !screens.has(name))
      for (const name of [...chunk.imports, ...opened]) if (chunks.has(name)) reached.add(chunks.get(name)!)
    }
    return [...new Set([...reached].flatMap((chunk) => spelt.get(chunk)!))]
  }

  const start = reach(entries)
  const parts = new Map([
    ['start', start],
    ['titles', keys.filter(isTitle)],
  ])
  for (const [name, route] of screens)
    parts.set(
      route,
      reach([chunks.get(name)!]).filter((key) => !start.includes(key)),
    )
  return parts
}

/** In development and in tests every part is all texts. */
const ALL_AT_ONCE = `const files = {${LOCALES.map((locale) => `'${locale}': () => import('${MODULE}/${locale}')`)}}
export default async (locale) => (await files[locale]()).default`

const BY_PARTS = `export default async (locale, part) =>
  (await fetch(document.querySelector('meta[name=texts]').content + locale + '.' + part.replaceAll('/', '-') + '.json',
    { signal: AbortSignal.timeout(${PATIENCE}) })).json()`

/**
 * Texts are written in one JSON file for each feature and language. The built app gets one file for each screen and
 * language.
 */
export function texts(folder: string): Plugin {
  let isBuild = false
  let base = '/'
  let address = ''
  return {
    name: 'texts',
    configResolved(config) {
      isBuild = config.command === 'build'
      base = config.base
    },
    resolveId: (id) => (id.startsWith(MODULE) ? `\0${id}` : null),
    load(id) {
      if (id === `\0${MODULE}`) return isBuild ? BY_PARTS : ALL_AT_ONCE
      if (!id.startsWith(`\0${MODULE}/`)) return null
      return `export default ${JSON.stringify(completeTexts(folder, id.slice(MODULE.length + 2)))}`
    },
    generateBundle(_, bundle) {
      const tables = LOCALES.map((locale) => completeTexts(folder, locale))
      const parts = [...partsOf(bundle, Object.keys(tables[0]!))]
      // Web hosts let browsers keep these files for good, so a changed file needs a new name.
      const version = createHash('sha1')
        .update(JSON.stringify([tables, parts]))
        .digest('hex')
        .slice(0, 8)
      address = `assets/texts-${version}.`
      for (const [index, locale] of LOCALES.entries()) {
        for (const [part, keys] of parts) {
          const source = JSON.stringify(Object.fromEntries(keys.map((key) => [key, tables[index]![key]])))
          this.emitFile({ type: 'asset', fileName: `${address}${locale}.${part.replaceAll('/', '-')}.json`, source })
        }
      }
    },
    transformIndexHtml: () =>
      isBuild ? [{ tag: 'meta', attrs: { name: 'texts', content: base + address }, injectTo: 'head-prepend' }] : [],
    /** Reloads the page when a pack of texts was changed, added or removed. */
    hotUpdate({ file }) {
      if (!file.startsWith(folder) || !file.endsWith('.json')) return
      return [...this.environment.moduleGraph.idToModuleMap.values()].filter((module) =>
        module.id?.startsWith(`\0${MODULE}/`),
      )
    },
  }
}
