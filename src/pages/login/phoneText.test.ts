import { expect, test } from 'vitest'
import { groupedPhone, spacedPhone } from './phoneText'

test.each([
  ['66881234', '668 8123 4'],
  ['13800138000', '138 0013 8000'],
  ['6688123', '668 8123'],
  ['668812', '668812'],
])('%s is where the code went: %s', (phone, text) => expect(spacedPhone(phone)).toBe(text))

test.each([
  ['00853', '66881234', '6688 1234'],
  ['00852', '6688', '6688'],
  ['0086', '13800138000', '138 0013 8000'],
  ['0086', '1380', '138 0'],
])('in %s %s is shown as "%s"', (areaCode, phone, shown) => expect(groupedPhone(phone, areaCode)).toBe(shown))
