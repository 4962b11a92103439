import { expect, it } from 'vitest'
import { phoneText } from './phoneText'

it.each([
  ['00853', '66123456', '+853 66123456'],
  ['86', '13800138000', '+86 13800138000'],
  ['+852', '61234567', '+852 61234567'],
  [null, '66123456', '66123456'],
  ['00853', null, ''],
])('writes %s %s as "%s"', (areaCode, phone, text) => {
  expect(phoneText(areaCode, phone)).toBe(text)
})
