import { expect, test } from 'vitest'
import { digitsOf, groupedPhone, spacedPhone } from './phoneText'

test.each([
  ['66881234', '668 8123 4'],
  ['13800138000', '138 0013 8000'],
  ['6688123', '668 8123'],
  ['668812', '668812'],
])('%s is where the code went: %s', (phone, text) => expect(spacedPhone(phone)).toBe(text))

test.each([
  ['00853', '6688 1234', '6688 1234'],
  ['00853', '66-88', '6688'],
  ['00853', '+853 6688 1234', '6688 1234'],
  ['0086', '008613800138000', '138 0013 8000'],
  ['00853', '85366', '8536 6'],
  ['0086', '138 0013 8000 99', '138 0013 8000'],
  ['0086', '1380', '138 0'],
])('in %s "%s" is shown as "%s"', (areaCode, typed, shown) =>
  expect(groupedPhone(digitsOf(typed, areaCode), areaCode)).toBe(shown),
)
