import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import { type SaleGoodsSpec, getGoodsStock } from '@/common/api/deals'
import type { SaleGoodsExtent } from '@/common/api/purchase'
import { dateFormat } from '@/common/time/date'
import { inPage } from '../../../tests/in-page'
import {
  type DateStock,
  type DayRules,
  canBeChosen,
  dateStockOf,
  getCustomPrice,
  isSlotClosed,
  nextChangeOf,
} from './days'
import { useDateStock } from './useDateStock'

vi.mock('@/common/api/deals', () => ({ getGoodsStock: vi.fn() }))
vi.mock('@/store', () => ({ useStore: () => ({ getHoliday: async () => [{ holidayDate: '2026-03-12' }] }) }))

const EXTENT: SaleGoodsExtent = {
  earliestDay: '1',
  lastDay: 30,
  lastSelectDate: '2026-03-15',
  deferTime: '18:00',
  deferDay: 2,
  weekUse: 0,
  holidayUse: '0',
}
const stock = [10, 11, 12, 14, 15].map((day) => ({ stockDate: `2026-03-${day}`, stockNumber: 5 }))

/** The days of the month. Those in brackets can't be chosen. */
const written = (days: DateStock[]) =>
  days.map((day) => (canBeChosen(day) ? day.date.slice(3) : `(${day.date.slice(3)})`)).join(' ')

// This is a Tuesday.
beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-10T12:00') }))
afterEach(() => void vi.useRealTimers())

describe('the days on offer', () => {
  const ANY_DAY = { weekUse: 1, holidayUse: 1 }
  const closed = (type: number, excludeTimeSlot?: string) => ({
    excludeDates: [{ excludeDate: '2026-03-11', type, excludeTimeSlot }],
  })

  it.each<[string, string, SaleGoodsExtent, Partial<DayRules>, string]>([
    ['holiday, no stock and weekend', '17:59', {}, {}, '11 (12) (13) (14) (15)'],
    ['from the cut-off on', '18:00', {}, {}, '(12) (13) (14) (15)'],
    ['no cut-off', '23:00', { deferTime: '' }, {}, '11 (12) (13) (14) (15)'],
    ['any day', '12:00', ANY_DAY, {}, '11 12 (13) 14 15'],
    ['rules that are not named', '12:00', { weekUse: undefined, holidayUse: '' }, {}, '11 12 (13) 14 15'],
    ['endless stock', '12:00', {}, { stockType: 0 }, '11 (12) 13 (14) (15)'],
    ['today', '12:00', { earliestDay: 0, lastDay: 1 }, {}, '10 11'],
    ['a sale that begins in three days', '12:00', ANY_DAY, { saleBeginTime: '2026-03-13 20:00:00' }, '14 15'],
    ['a sale that has begun', '12:00', { lastDay: 1 }, { saleBeginTime: '2026-03-01 09:00:00' }, '11'],
    ['a last date in the past', '12:00', { lastSelectDate: '2026-03-09' }, {}, ''],
    ['a last date that is none', '12:00', { earliestDay: 0, lastSelectDate: 'soon' }, {}, '10'],
    ['no first day', '12:00', { earliestDay: undefined }, {}, ''],
    ['no last day', '12:00', { lastDay: '' }, {}, ''],
    ['a closed day', '12:00', { lastDay: 1 }, closed(1, '10:00-12:00'), '(11)'],
    ['a closed slot without a name', '12:00', { lastDay: 1 }, closed(2), '(11)'],
    ['a closed slot', '12:00', { lastDay: 1 }, closed(3, '10:00-12:00'), '11'],
    ['no open slot', '12:00', { lastDay: 1 }, { ...closed(3, 'noon'), slots: ['noon'] }, '(11)'],
    [
      'a last slot that is over',
      '21:00',
      { earliestDay: 0, deferTime: '', lastDay: 1 },
      { slots: ['19:00-21:00'] },
      '(10) 11',
    ],
  ])('%s', (_, time, extent, rules, expected) => {
    vi.setSystemTime(new Date(`2026-03-10T${time}`))
    const facts = { stock, holidays: [{ holidayDate: '2026-03-12' }] }
    expect(written(dateStockOf({ goodsId: 1, stockType: 1, extent: { ...EXTENT, ...extent }, ...rules }, facts))).toBe(
      expected,
    )
  })

  it.each([
    ['some stock', stock, '11 (12)'],
    ['none', [], '11 12'],
  ])('go by the stock where its kind isn’t told: %s', (_, known, expected) =>
    expect(
      written(
        dateStockOf(
          { goodsId: 1, extent: { ...EXTENT, ...ANY_DAY, lastDay: 2 } },
          { stock: known.slice(0, 2), holidays: [] },
        ),
      ),
    ).toBe(expected),
  )

  it.each([
    ['noon', '2026-03-11', true],
    ['noon', '2026-03-12', false],
    ['night', '2026-03-11', false],
    ['10:00-12:00', '2026-03-10', true],
    ['10:00-12:01', '2026-03-10', false],
    ['10:00-12:00', '2026-03-11', false],
    ['10:00-12:00', '', false],
    ['22:00-02:00', '2026-03-10', false],
  ])('slot %s on "%s" is closed: %s', (slot, date, isClosed) =>
    expect(isSlotClosed(closed(2, 'noon').excludeDates, slot, date)).toBe(isClosed),
  )

  it('change at the cut-off, at the end of a slot and at midnight', () => {
    const rules = {
      goodsId: 1,
      extent: EXTENT,
      slots: ['10:00-11:00', '13:00-14:00', '18:30-20:00', '22:00-02:00', 'noon'],
    }
    const moments = ['12:00', '14:00', '18:00', '20:00'].map((time) => {
      vi.setSystemTime(new Date(`2026-03-10T${time}`))
      return dateFormat(nextChangeOf(rules), 'DD HH:mm')
    })
    expect(moments).toEqual(['10 14:00', '10 18:00', '10 20:00', '11 00:00'])
  })
})

it.each([
  ['2026-03-11', 120],
  ['2026-03-12', 120],
  ['2026-03-13', 88],
  ['2026-03-20', 99],
  ['2026-03-15', '130'],
])('prices %s at %s', (date, price) => {
  const prices = { marketPrice: 120, wednesdayPrice: 0, thursdayPrice: '', fridayPrice: 99, sundayPrice: '130' }
  const salePriceList = [
    { saleDate: '2026-03-13', salePrice: 88 },
    { saleDate: '2026-03-20', salePrice: '' },
  ]
  const spec = { ...prices, salePriceList } as SaleGoodsSpec
  expect(getCustomPrice(spec, date)).toBe(price)
})

describe('the days of a store', () => {
  function open() {
    const asked: { answer: (data: typeof stock) => Promise<unknown>; fail: () => Promise<unknown> }[] = []
    const settled = () => vi.advanceTimersByTimeAsync(0)
    vi.mocked(getGoodsStock).mockImplementation(
      () =>
        new Promise((resolve, reject) =>
          asked.push({
            answer: (data) => (resolve({ code: 200, msg: '', data }), settled()),
            fail: () => (reject({ code: 500 }), settled()),
          }),
        ),
    )
    const storeId = ref(1)
    const { result, page } = inPage(() =>
      useDateStock(() => ({ goodsId: 7, storeId: storeId.value, stockType: 1, extent: EXTENT })),
    )
    const moveTo = (id: number) => ((storeId.value = id), nextTick())
    return { asked, page, moveTo, hasFailed: result.hasFailed, days: () => written(result.days.value) }
  }

  it('are never those of the store before, when the answer is late or fails', async () => {
    const { asked, moveTo, days, hasFailed } = open()
    await asked[0]!.answer(stock)
    expect(days()).toMatch(/^11 /)
    await moveTo(2)
    expect(days()).toBe('')
    await moveTo(3)
    await asked[2]!.fail()
    await asked[1]!.answer(stock)
    expect([days(), hasFailed.value]).toEqual(['', true])
  })

  it('lose their first at the cut-off, before the new stock has come, and catch up after a sleep', async () => {
    vi.setSystemTime(new Date('2026-03-10T17:59'))
    const { asked, page, days } = open()
    await asked[0]!.answer(stock)
    await vi.advanceTimersByTimeAsync(59_000)
    expect([days(), asked.length]).toEqual(['11 (12) (13) (14) (15)', 1])
    await vi.advanceTimersByTimeAsync(1000)
    expect([days(), asked.length]).toEqual(['(12) (13) (14) (15)', 2])

    page.hide()
    vi.setSystemTime(new Date('2026-03-12T08:00'))
    page.show()
    expect([days(), asked.length]).toEqual(['(13) (14) (15)', 3])
  })
})
