import { expect, test } from 'vitest'
import { loadTexts, setLocale } from '@/locale'
import { vicariouName } from './riderLabel'

test.each([
  ['zh-Hant', '', '尾號3456'],
  ['zh-Hant', '歐陽小明', '歐陽小明 尾號3456'],
  ['zh-Hant', '𠮷田太郎', '𠮷田太郎 尾號3456'],
  ['en', 'Maria', 'Mar... tail number3456'],
])('in %s the rider "%s" reads "%s"', async (language, passengerName, label) => {
  await setLocale(language)
  await loadTexts('start')
  expect(vicariouName({ passengerName, passengerPhone: '66123456' })).toBe(label)
})
