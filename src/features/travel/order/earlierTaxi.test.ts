import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { loadTexts, setLocale } from '@/locale'
import { wayText } from './earlierTaxi'

const TAXI = { orderType: 1, address: '議事亭前地', toAddress: '澳門旅遊塔', isOpenGetOffAddress: 1 }

beforeAll(async () => {
  await setLocale('zh-Hant')
  await loadTexts('/pagesTravel/pages/travel/linePlan')
})
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-06-15T09:00:00+08:00') }))

const WAY = '議事亭前地 → 澳門旅遊塔'
test.each([
  ['for now', {}, `立即用車, ${WAY}`],
  ['booked for tomorrow', { orderType: 2, useTime: '2026-06-16 12:05:00' }, `明天 12:05, ${WAY}`],
  ['booked for later', { orderType: 2, useTime: '2026-06-19 12:05:00' }, `06月19日 12:05, ${WAY}`],
  ['without a drop-off', { isOpenGetOffAddress: '0' }, '立即用車, 議事亭前地'],
])('a taxi %s', (_, change, text) => expect(wayText({ ...TAXI, ...change })).toBe(text))
