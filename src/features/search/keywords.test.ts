import { expect, test } from 'vitest'
import { presetOf, searchOf, suggestionOf } from './keywords'

const HINT = 'Enter a keyword'

test.each<[string, Record<string, string>, string, string, string?]>([
  ['nothing typed takes the opener’s keyword and counts it', { keyId: '5', keyword: 'tea' }, '', 'tea', '5'],
  ['a typed text counts nothing', { keyId: '5', keyword: 'tea' }, 'tea', 'tea'],
  ['blanks around a text are no part of it', {}, ' milk tea ', 'milk tea'],
  ['blanks alone are nothing typed', { keyId: '5', keyword: 'tea' }, ' \u3000', 'tea', '5'],
  ['the stand-in keyword is none', { keyId: '999', keyword: 'In another language' }, '', ''],
  ['the hint is no keyword', { keyId: '999' }, HINT, ''],
  ['a keyword without an id can’t be counted', { keyword: 'tea' }, '', 'tea'],
  ['a page without a query', {}, '', ''],
])('%s', (_case, query, text, keyword, countedId) => {
  expect(searchOf(text, HINT, presetOf(query))).toEqual({ keyword, countedId })
})

test.each([
  ['milk tea, tea cup', 'tea', 'milk [tea], tea cup'],
  ['Tea cup', 'tea', 'Tea cup[]'],
  ['A&B 50% (off)', '% (', 'A&B 50[% (]off)'],
])('in "%s" the text "%s" stands out as "%s"', (name, typed, shown) => {
  const { before, match, after } = suggestionOf(name, typed)
  expect(`${before}[${match}]${after}`).toBe(shown)
})
