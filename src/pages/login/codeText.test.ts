import { expect, test } from 'vitest'
import { codeIn } from './codeText'

test.each([
  ['4', '4'],
  ['48a2', '482'],
  ['4821', '4821'],
  ['48215', '4821'],
  ['48 21', '4821'],
  ['４８２１', '4821'],
  ['【Quvano】驗證碼0821，5分鐘內有效', '0821'],
  ['5分鐘內有效：0821', '0821'],
])('"%s" gives %s', (text, code) => expect(codeIn(text, 4)).toBe(code))
