import { expect, it } from 'vitest'
import { digitsOf, phoneText } from './phoneText'

it.each([
  ['00853', '66123456', '+853 66123456'],
  ['86', '13800138000', '+86 13800138000'],
  ['+852', '61234567', '+852 61234567'],
  [null, '66123456', '66123456'],
  ['00853', null, ''],
])('writes %s %s as "%s"', (areaCode, phone, text) => {
  expect(phoneText(areaCode, phone)).toBe(text)
})

it.each([
  ['00853', '6688-1234', '66881234'],
  ['00853', ' +853 6688 1234', '66881234'],
  ['00853', '(+853) 6688 1234', '66881234'],
  // An iPhone's address book copies numbers like this.
  ['00853', '\u202d+853 6688 1234\u202c', '66881234'],
  ['0086', '008613800138000', '13800138000'],
  ['00853', '(853) 6688 1234', '66881234'],
  ['0086', '86 138 0013 8000', '13800138000'],
  ['00853', '＋８５３　６６８８１２３４', '66881234'],
  ['00853', '85366', '85366'],
  // A whole number that begins like the code.
  ['00853', '8536 6881', '85366881'],
  // The result must be a number that the form refuses, not another person's.
  ['00853', '+852 6123 4567', '85261234567'],
  ['00853', '+86 138 0013 8000', '86138001380'],
])('for %s the field keeps of "%s" the digits %s', (areaCode, text, digits) => {
  expect(digitsOf(text, areaCode)).toBe(digits)
})

it.each([
  ['a full number takes no digit more', '13800138000', '138900138000', '13800138000'],
  ['another number takes its place', '13800138000', '+351 912 345 678', '35191234567'],
  ['one from the address book stays whole while it is edited', '8613800138000', '861380013800', '861380013800'],
])('%s', (_, before, text, digits) => {
  expect(digitsOf(text, '0086', before)).toBe(digits)
})
