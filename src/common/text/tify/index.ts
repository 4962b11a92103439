import characters from './characters.json'

/** "虫蟲云雲" → [虫, 蟲], [云, 雲] */
const pairs = (text: string) =>
  Array.from({ length: text.length / 2 }, (_, index) => [text[2 * index]!, text[2 * index + 1]!] as const)

const both = pairs(characters.both)
const toTraditionalTable = new Map([...both, ...pairs(characters.toTraditional)])
const toSimplifiedTable = new Map([
  ...both.map(([simplified, traditional]) => [traditional, simplified] as const),
  ...pairs(characters.toSimplified),
])

/** Character by character, without regard to its neighbours; Latin letters are never looked up. */
function convert(value: unknown, table: Map<string, string>): string {
  if (typeof value !== 'string') return ''
  return value.replace(/[\u0100-\uffff]/g, (character) => table.get(character) ?? character)
}

/** Simplified Chinese in traditional characters; anything but a text gives ''. */
export const tify = (value: unknown): string => convert(value, toTraditionalTable)

/** Traditional Chinese in simplified characters; anything but a text gives ''. */
export const sify = (value: unknown): string => convert(value, toSimplifiedTable)
