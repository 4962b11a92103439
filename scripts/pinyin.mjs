/**
 * Writes the readings by which the phonebook sorts names, from the dictionaries of pinyin-pro and opencc-js.
 * The library itself would weigh 140 kB on a phone, most of it for words and tones that no name needs.
 * After a new release: node scripts/pinyin.mjs
 */
import { writeFileSync } from 'node:fs'
import { Converter } from 'opencc-js/t2cn'
import { pinyin } from 'pinyin-pro'

const TARGET = new URL('../src/pages/travel/confirmCar/phonebook/readings.json', import.meta.url)
const [FIRST, LAST] = [0x4e00, 0x9fff]

const simplified = Converter({ from: 'hk', to: 'cn' })

function read(character, surname = 'off') {
  const reading = pinyin(character, { toneType: 'none', surname })
  return reading === character ? '' : reading
}

/** The library knows most family names only in their simplified form. */
function asSurname(character) {
  const form = [character, simplified(character)].find((known) => read(known, 'head') !== read(known))
  return form ? read(form, 'head') : read(character)
}

const characters = Array.from({ length: LAST - FIRST + 1 }, (_, index) => String.fromCharCode(FIRST + index))
const readings = characters.map((character) => read(character))
const syllables = [...new Set(['', ...readings])].sort()
const surnames = characters.map((character) => [character, asSurname(character)])

writeFileSync(
  TARGET,
  JSON.stringify({
    first: FIRST,
    syllables,
    // Two digits of base 36 for each character: the place of its syllable.
    places: readings.map((reading) => syllables.indexOf(reading).toString(36).padStart(2, '0')).join(''),
    surnames: Object.fromEntries(surnames.filter(([, reading], index) => reading !== readings[index])),
  }) + '\n',
)
