import { expect, it } from 'vitest'
import { setLocale } from '@/locale'
import { createNum, getArrayText, getLanguageText, hideCrad, hidePhone, isNotEmpty } from './text'

it('knows what is empty', () => {
  expect([0, 'a', [0], { a: undefined }].map(isNotEmpty)).toEqual([true, true, true, true])
  expect([NaN, '', [], {}, null, undefined, true, false, new Date()].map(isNotEmpty)).not.toContain(true)
})

it('finds the text of a code, number or text', () => {
  const rows = [
    { value: 1, i18n: 'one', id: 10 },
    { value: '2', i18n: 'two', id: 20 },
  ]
  expect([
    getArrayText(rows, '1'),
    getArrayText(rows, 2),
    getArrayText(rows, 2, 'id'),
    getArrayText(rows, 20, 'i18n', 'id'),
  ]).toEqual(['one', 'two', 20, 'two'])
  expect([getArrayText(rows, 3), getArrayText(rows, null), getArrayText(undefined, 1)]).toEqual(['', '', ''])
})

it.each([
  ['zh-Hant', '澳門'],
  ['zh-Hans', '澳门'],
  ['en', '澳門'],
])('takes the field of %s', async (code, expected) => {
  await setLocale(code)
  expect(getLanguageText({ zhTwText: '澳門', zhChText: '澳门', enText: '' }, 'zhTwText', 'zhChText', 'enText')).toBe(
    expected,
  )
  expect(getLanguageText({ 'zh-Hant': null })).toBe('')
  expect(getLanguageText(null)).toBe(0)
})

it('fills a picker column', () => {
  expect(createNum(0, 55, 5)).toEqual(['00', '05', '10', '15', '20', '25', '30', '35', '40', '45', '50', '55'])
  expect(createNum(0, 23).at(-1)).toBe('23')
})

it.each([
  ['62345678', '00853', '62**5678'],
  ['62345678', undefined, '623***78'],
  ['13912345678', undefined, '139****5678'],
  ['1234567', '0086', '12**567'],
  ['1234', '0086', '12*4'],
  ['12', '0086', '12'],
  [undefined, '00853', ''],
  [null, '0086', ''],
])('hides the phone number %s of %s', (phone, areaCode, expected) => expect(hidePhone(phone, areaCode)).toBe(expected))

it.each([
  ['1234567', ''],
  ['123456789', '12*****89'],
  ['1'.repeat(21), ''],
  [null, ''],
])('hides the card number %s', (card, expected) => expect(hideCrad(card)).toBe(expected))
