/**
 * Writes the characters that src/common/text/tify converts, from the dictionaries of opencc-js and the rows below.
 * After a change here or a new release: node scripts/chinese-script.mjs
 */
import { writeFileSync } from 'node:fs'
import traditionalising from 'opencc-js/dict/STCharacters'
import simplifying from 'opencc-js/dict/TSCharacters'
import variants from 'opencc-js/dict/TWVariants'

const TARGET = new URL('../src/common/text/tify/characters.json', import.meta.url)

/** Pairs the characters of two texts of the same length. */
const zip = (from, to) => [...from].map((character, index) => [character, [...to][index]])
const between = (first, last) =>
  Array.from({ length: last - first + 1 }, (_, index) => String.fromCharCode(first + index)).join('')

/** Simplified characters that are also traditional ones with another meaning. They stay as they are. */
const LEFT_ALONE = '干台只系胡面松范'
/** Macau writes this character as it is, whatever the dictionary prefers. */
const LOCAL = '污'
/**
 * If a character has several counterparts, the one that passengers and drivers need (分钟 → 分鐘). Also variants of one
 * character.
 */
const TRADITIONAL = zip('钟签鋻鑒産哗嘩疱皰', '鐘簽鑑鑑產嘩譁皰疱')
const SIMPLIFIED = zip('\ufa0c', '兀')

const TRADITIONAL_SIGNS = [
  ...zip('\u201c\u201d\u2018\u2019\u2033\u2015\u2016', '\u300c\u300d\u300e\u300f\u301e\u2500\u2225'),
  ...zip('\u220f\u2211\u2227\u2228\u2236\u2248\u2264\u2265', '\u03a0\u03a3\ufe3f\ufe40\ufe30\u2252\u2266\u2267'),
  ...zip('\u3016\u3017\ue5f1', '\u3010\u3011\u3000'),
  // Heavy lines of boxes become light ones.
  ...zip(
    '\u2501\u2503\u250f\u2513\u2517\u251b\u2523\u252b\u2533\u253b\u254b',
    '\u2500\u2502\u250c\u2510\u2514\u2518\u251c\u2524\u252c\u2534\u253c',
  ),
]
const SIMPLIFIED_SIGNS = [
  ...zip('\u300c\u300d\u300e\u300f\u2252\u2266\u2267', '\u201c\u201d\u2018\u2019\u2248\u2264\u2265'),
  ...zip('\ufe30\ufe3f\ufe40\ufe31\ufe33', '\u2236\u2227\u2228\uff5c\uff5c'),
  ...zip('\u2025\u2027\u2035\u2571\u2572\u2574', '\u00a8\u00b7\uff40\uff0f\uff3c\uff3f'),
  // Small signs become full-width ones.
  ...zip(between(0xfe50, 0xfe52) + between(0xfe54, 0xfe57), '，、．；：？！'),
  ...zip(between(0xfe59, 0xfe66) + between(0xfe69, 0xfe6b), '（）｛｝［］＃＆＊＋－＜＞＝＄％＠'),
]

/** "虫 蟲|云 雲" → [虫, 蟲], [云, 雲]; rare characters, beyond the common block, are left out. */
function read(dictionary) {
  const pairs = dictionary.split('|').map((entry) => entry.split(' '))
  return pairs.filter((pair) => pair.every((side) => /^[\u4e00-\u9fff]$/.test(side)))
}

const toCommonForm = new Map(read(variants).filter(([from]) => !LOCAL.includes(from)))
const toTraditional = new Map([
  ...read(traditionalising).map(([from, to]) => [from, toCommonForm.get(to) ?? to]),
  ...toCommonForm,
  ...TRADITIONAL,
  ...TRADITIONAL_SIGNS,
])
for (const character of LEFT_ALONE) toTraditional.delete(character)
const toSimplified = new Map([...read(simplifying), ...SIMPLIFIED, ...SIMPLIFIED_SIGNS])

/** Most pairs hold in both directions and are written once. */
const pairs = (table) => [...table].filter(([from, to]) => from !== to).sort(([a], [b]) => (a < b ? -1 : 1))
const text = (rows) => rows.flat().join('')
const isMutual = ([simplified, traditional]) => toSimplified.get(traditional) === simplified
const isKnown = ([traditional, simplified]) => toTraditional.get(simplified) === traditional

const characters = {
  both: text(pairs(toTraditional).filter(isMutual)),
  toTraditional: text(pairs(toTraditional).filter((pair) => !isMutual(pair))),
  toSimplified: text(pairs(toSimplified).filter((pair) => !isKnown(pair))),
}
writeFileSync(TARGET, `${JSON.stringify(characters, null, 2)}\n`)
