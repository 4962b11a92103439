import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { PurchaseOrder, PurchaseTicket, SaleGoodsExtent, TicketBooking } from '@/common/api/purchase'
import { PURCHASE_ORDER_STATUS_ARRAY } from '@/common/const/order'
import { getArrayText } from '@/common/text/text'
import { explanationOf } from '@/features/order/explanation'
import { loadTexts, setLocale, t } from '@/locale'
import { countLeft, isRefundOut, refundOf, vouchersToReturn } from './applyForRefund/refund'
import { datedTickets, isIssuing, offersOf } from './groupPurchase/offers'
import { headerOf, usageDeadline, validityOf } from './groupPurchase/wording'
import type { TicketMessage } from './handOver'
import { arrivalTimes, daysOf, slotsOf, timeAmong } from './reservation/arrival'
import { bodyOf, isBookedAs, missingIn, slotOn } from './selectUsageDate/booking'
import { travelerRows } from './travelerCard'
import { bookingsOf, getHidePhone } from './vouchers'

beforeEach(async () => {
  await setLocale('zh-Hant')
  await loadTexts('/pages/order/groupPurchase/groupPurchase')
  await loadTexts('/pages/order/groupPurchase/reservation')
  vi.useFakeTimers({ now: new Date('2026-03-10T12:00'), toFake: ['Date'] })
})
afterEach(() => void vi.useRealTimers())

const voucher = (ticket: string, fields: Partial<PurchaseTicket> = {}): PurchaseTicket => ({
  ticket,
  status: 0,
  ...fields,
})
const BOOKED = { bookUseStoreId: 51, bookUseDate: '2026-03-12' }

const orderWith = (saleGoodsExtent: SaleGoodsExtent | null, fields: Partial<PurchaseOrder> = {}) =>
  ({
    orderStatus: 10,
    createTime: '2026-03-01 23:30:00',
    qrCodeFile: 'qr',
    ticket: [voucher('A')],
    saleGoodsExtent,
    ...fields,
  }) as PurchaseOrder

describe('the order’s page', () => {
  function sentence(order: PurchaseOrder, countdown = '00:08:30') {
    const { explainIndex = 999, midValue = '' } = headerOf(order, countdown)
    const explain = getArrayText(PURCHASE_ORDER_STATUS_ARRAY, order.orderStatus, 'explain')
    const { before, hasValue, after } = explanationOf(explain, explainIndex)
    return t(before) + (hasValue ? midValue : '') + t(after)
  }

  // prettier-ignore
  it.each<[SaleGoodsExtent | null, string | undefined, header: string, validity: string, header: string, validity: string]>([
    [{ validPeriod: 0 }, undefined, '長期有效', '長期有效', 'Long term effectiveness', 'Long term effectiveness'],
    [{ validPeriod: '1' }, undefined, '請在2026-03-01當天使用', '購買當天有效', 'Please use on 2026-03-01', 'Effective on the day of purchase'],
    [{ validPeriod: 2, validPeriodValues: '31' }, undefined, '請在2026-04-01(含)前使用', '購買後31天有效', 'Please use before 2026-04-01', 'Valid for 31 days after purchase'],
    [{ validPeriod: 3, validPeriodBeginTime: '03-01', validPeriodEndTime: '04-30' }, undefined, '請在04-30(含)前使用', '03-01 ~ 04-30', 'Please use before 04-30', '03-01 ~ 04-30'],
    [{ validPeriod: 3, validPeriodEndTime: '04-30' }, undefined, '請在04-30(含)前使用', '', 'Please use before 04-30', ''],
    [{ validPeriod: 4 }, '2026-03-12', '請在2026-03-12當天使用', '2026-03-12當天有效', 'Please use on 2026-03-12', 'Effective on 2026-03-12'],
    [{ validPeriod: 4 }, undefined, '請選擇使用日期', '/', 'Please select the date of use', '/'],
    [null, undefined, '請在(含)前使用', '', 'Please use before ', ''],
  ])('tells when %j is to be used, booked for %s', async (extent, bookUseDate, ...texts) => {
    const order = orderWith(extent, { bookUseDate })
    const chinese = [sentence(order), validityOf(order)]
    await setLocale('en')
    expect([...chinese, sentence(order), validityOf(order)]).toEqual(texts)
  })

  it.each([
    [0, '00:08:30', '請在00:08:30內完成支付'],
    [1, '00:00:00', '訂單因超時未支付，交易已關閉'],
    [9, '00:00:00', '商家將在2小時內確認您的訂單，請耐心等待'],
    [50, '00:00:00', '退款已退回原支付方'],
    [90, '00:00:00', '您的訂單已取消'],
  ])('explains state %d at %s', (orderStatus, countdown, text) => {
    expect(sentence(orderWith({ sureHour: 2 }, { orderStatus }), countdown)).toBe(text)
  })

  const [ANY_TIME, LATE] = [{ noUseRefund: 1 }, { isApplyRefund: 1, isAutoRefund: '1' }]
  const LIMITED = { ...ANY_TIME, refundTimeLimitFlag: 1, refundTimeLimit: 3 }
  const CONFIRMED = { ticket: [voucher('A', { confirmCode: 'C1' })] }

  it.each<[string, SaleGoodsExtent | null, Partial<PurchaseOrder>, string]>([
    ['to be used', ANY_TIME, {}, 'list'],
    ['to be confirmed', ANY_TIME, { orderStatus: 9 }, 'foot'],
    ['confirmed', ANY_TIME, CONFIRMED, 'foot'],
    ['used up', ANY_TIME, { ticket: [voucher('A', { status: 1 })] }, ''],
    ['being refunded', ANY_TIME, { orderStatus: 40 }, ''],
    ['without rules', null, {}, ''],
    ['refundable only late', LATE, {}, ''],
    ['expired, refundable late', LATE, { orderStatus: 80 }, 'list foot'],
    ['expired, refundable at any time and late', { ...ANY_TIME, ...LATE }, { orderStatus: 80 }, 'list foot'],
    ['expired, refunded by itself', { ...ANY_TIME, isApplyRefund: 1 }, { orderStatus: 80 }, ''],
    ['expired, with a limit', { ...LIMITED, ...LATE }, { orderStatus: 80, expirationTime: '2026-03-09' }, ''],
    ['with a limit of no days', { ...LIMITED, refundTimeLimit: '' }, {}, ''],
    ['with a limit and no expiry', LIMITED, {}, 'list'],
  ])('offers the refund of an order %s', (_, extent, fields, places) => {
    const { refundInList, refundAtFoot } = offersOf(orderWith(extent, fields))
    expect([refundInList && 'list', refundAtFoot && 'foot'].filter(Boolean).join(' ')).toBe(places)
  })

  it.each([
    ['2026-03-17T23:59', true],
    ['2026-03-18T00:00', false],
  ])('refunds through the third day before the expiry: %s', (time, isOffered) => {
    vi.setSystemTime(new Date(time))
    expect(offersOf(orderWith(LIMITED, { expirationTime: '2026-03-20 08:00:00' })).refundInList).toBe(isOffered)
  })

  // prettier-ignore
  it.each<[SaleGoodsExtent | null, Partial<PurchaseOrder>, string]>([
    [null, { ticket: null as never }, ''],
    [{}, { orderStatus: 0 }, 'store'],
    [{}, { orderStatus: 90 }, 'store'],
    [{}, CONFIRMED, 'bareCode store'],
    [{ isPreBook: 1 }, {}, 'voucherList qrCode store appointment'],
    [{ isPreBook: 1, noUseRefund: 0 }, { ticket: [voucher('A', { status: 1 })] }, 'voucherList statement store'],
    [{ isNeedBook: 1, appModify: 1 }, { ticket: [voucher('A', BOOKED)] }, 'voucherList qrCode statement booking modifyUsageDate'],
    [{ isNeedBook: 1 }, { ticket: [voucher('A', { ...BOOKED, confirmCode: 'C1' })] }, 'statement booking'],
    [{ isNeedBook: 1, appModify: 1 }, { orderStatus: 9, ticket: [voucher('A', BOOKED)] }, 'statement booking'],
    [{ isNeedBook: 2 }, { ticket: [voucher('A', BOOKED), voucher('B')] }, 'voucherList qrCode bookDetails statement store book'],
    [{ isNeedBook: 2 }, { ticket: [voucher('A', { ...BOOKED, status: 1 }), voucher('B', { status: 2 })] }, 'voucherList bookDetails statement store'],
    [{ isNeedBook: 2 }, { ticket: [voucher('A', { ...BOOKED, status: 2 })] }, 'voucherList statement store'],
  ])('has for %j and %j: %s', (extent, fields, names) => {
    const offered = Object.entries(offersOf(orderWith(extent, fields))).filter(([, value]) => value)
    expect(offered.map(([name, value]) => (value === true ? name : value)).join(' ')).toBe(names)
  })

  it('waits for vouchers until there is a QR code or a confirmation code', () => {
    const waits = (fields: Partial<PurchaseOrder>) => isIssuing(orderWith({}, { qrCodeFile: '', ...fields }))
    expect([{}, { qrCodeFile: 'qr' }, CONFIRMED, { orderStatus: 9 }].map(waits)).toEqual([true, false, false, false])
  })

  it.each([
    ['17:30-19:30', '2026-03-12 19:30'],
    ['22:00-02:00', '2026-03-13 02:00'],
    ['晚市', '2026-03-12'],
    [undefined, ''],
  ])('ends the slot %s at "%s"', (useTime, deadline) => {
    expect(usageDeadline(orderWith({}, { useDate: '2026-03-12', useTime }))).toBe(deadline)
  })
})

describe('booked vouchers', () => {
  it('stand in groups by store, date, slot and phone', () => {
    const others = [{ bookUseDate: '2026-03-13' }, {}, { bookUseTime: '11:00-12:00' }, { contactPhone: '1' }]
    const vouchers = [{}, ...others, { bookUseStoreId: 52 }].map((one, at) => voucher(`${at}`, { ...BOOKED, ...one }))
    expect(bookingsOf(vouchers).map((group) => group.map(({ ticket }) => ticket).join())).toEqual([
      '0,2',
      '1',
      '3',
      '4',
      '5',
    ])
  })

  it.each([
    [[2, 1, 0], '2,1'],
    [[3, 2], '1,0'],
  ])('of a dated order in the states %j stand as %s', (states, shown) => {
    const ticket = states.map((status, at) => voucher(`${at}`, { status }))
    expect(
      datedTickets(orderWith(null, { ticket }))
        .map(({ ticket }) => ticket)
        .join(),
    ).toBe(shown)
  })

  it('hide the middle of a phone, without its area code', () => {
    expect(['0085366123456', '008613912345678'].map(getHidePhone)).toEqual(['661***56', '139****5678'])
  })

  const TYPES = [[{ labelValue: 1, label: '身份證' }]]
  it.each<[Partial<PurchaseTicket>, typeof TYPES, Record<string, string>]>([
    [{ contactName: '陳', contactLastName: 'KA IAN' }, TYPES, { contactName: '陳（KA IAN）' }],
    [{ cardType: '1', cardNo: '51234567' }, TYPES, { cardType: '身份證', cardNo: '51****67' }],
    [{ cardType: '9', cardNo: '5123456' }, TYPES, { cardType: '', cardNo: '' }],
    [{ cardType: '1', cardNo: '51234567', contactGuardian: '李' }, [], { contactGuardian: '李' }],
  ])('show of the traveller %j', (traveller, cardTypes, rows) => {
    const shown = travelerRows(voucher('A', traveller), cardTypes)
    expect(Object.fromEntries(shown.map(({ label, value }) => [label, value]))).toEqual(rows)
  })
})

it.each([
  [1, { ticketNumber: 1, refundAmount: 0.1, ticketIds: 'B' }],
  [3, { ticketNumber: 3, refundAmount: 30.3, ticketIds: 'B,D,A' }],
  [0, undefined],
  [5, undefined],
])('refunds of four vouchers %i, the spare ones first, to the cent', (count, refund) => {
  const amounts = [30, 0.1, 40, 0.2]
  const unused = amounts.map((factAmount, at) => voucher('ABCD'[at]!, { factAmount, ...(at % 2 === 0 && BOOKED) }))
  expect(refundOf(vouchersToReturn(unused, count))).toEqual(refund)
})

it('lets no booked voucher go back in place of one that was used meanwhile', () => {
  const [spare, booked, other] = [voucher('A'), voucher('B', BOOKED), voucher('C')]
  expect(countLeft([booked], [spare])).toBe(0)
  expect(countLeft([booked], [spare, booked])).toBe(1)
  expect(countLeft([other], [spare])).toBe(1)
})

describe('a reservation', () => {
  it.each([
    ['10:00-11:00', 25, '10:00 10:25 10:50'],
    ['10:00-11:00', '30', '10:00 10:30 11:00'],
    ['10:00-10:10', undefined, '10:00 10:05 10:10'],
    ['23:00-24:00', 30, '23:00 23:30'],
    ['22:00-02:00', 30, '22:00'],
    ['10:00-11:00', 0, '10:00'],
    ['10:00-11:00', -5, '10:00'],
    ['10:00-11:00', 'often', '10:00'],
  ])('offers in %s every %s minutes: %s', (slot, interval, times) => {
    expect(arrivalTimes(slot, interval).join(' ')).toBe(times)
  })

  it.each(['', undefined, ' , '])('has no slots in "%s"', (bookTimes) => expect(slotsOf({ bookTimes })).toEqual([]))

  it('offers no time that has passed, and no today without a time', () => {
    const extent = { earlyBookDate: 0, lastBookDate: 2, bookTimes: '12:00-13:00,18:00-19:00', bookTimesInterval: 30 }
    const tapped = { slot: '12:00-13:00', time: '12:30' }
    vi.setSystemTime(new Date('2026-03-10T18:00'))
    const [today, tomorrow] = ['2026-03-10', '2026-03-11'].map((date) => timeAmong(slotsOf(extent, date), tapped))
    expect([today, tomorrow]).toEqual([{ slot: '18:00-19:00', time: '18:30' }, tapped])
    vi.setSystemTime(new Date('2026-03-10T19:00'))
    expect(daysOf(extent).map(({ date }) => date)).toEqual(['2026-03-11'])
  })

  it('names the days up to the one before the last', async () => {
    const named = (extent: SaleGoodsExtent) => daysOf(extent).map(({ label, note }) => `${label} ${note}`)
    expect(named({ earlyBookDate: 0, lastBookDate: 3 })).toEqual(['今天 03-10', '明天 03-11', '星期四 03-12'])
    await setLocale('en')
    expect(named({ earlyBookDate: '1', lastBookDate: '3' })).toEqual(['Tomorrow 03-11', 'Thu 03-12'])
    expect(named({})).toHaveLength(45)
  })
})

describe('a booking', () => {
  const closed = (excludeDate: string, ...slots: string[]) =>
    slots.map((excludeTimeSlot) => ({ excludeDate, type: 2, excludeTimeSlot }))
  const slots = { timeList: ['a', 'b', 'c'], excludeDates: [...closed('11', 'a', 'c'), ...closed('12', 'a', 'b', 'c')] }

  it.each([
    ['10', 'c', 'c'],
    ['11', 'c', 'b'],
    ['12', 'b', ''],
    ['10', '', 'a'],
  ])('has on day %s after slot "%s" the slot "%s"', (date, before, after) => {
    expect(slotOn(date, before, slots)).toBe(after)
  })

  it('asks for store, date and slot in turn, and for no slot where there are none', () => {
    const empty = { useDate: '', useTime: '', bookNum: 1 }
    const dated = { ...empty, useStoreId: 51, useDate: '11' }
    const missing = [empty, { ...empty, useStoreId: 51 }, dated].map((choice) => missingIn(choice, slots))
    expect(missing).toEqual(['useStoreId', 'useDate', 'useTime'])
    expect(missingIn(dated, { ...slots, timeList: [] })).toBeUndefined()
  })

  it('sends a change of date without vouchers and without a slot', () => {
    const message = { orderId: 7, goodsInfo: { goodsId: 8 }, ticketList: [], timeList: [] } as unknown as TicketMessage
    const choice = { useStoreId: 51, useDate: '11', bookNum: 1 }
    expect(bodyOf({ ...choice, useTime: '' }, message)).toStrictEqual({
      ...choice,
      ticketNos: [],
      orderId: 7,
      goodsId: 8,
    })
  })

  it.each<[ticketNos: string[], Partial<PurchaseTicket>, isBooked: boolean]>([
    [['A'], BOOKED, true],
    [['A'], { ...BOOKED, bookUseDate: '2026-03-13' }, false],
    [['A'], {}, false],
    [['A', 'B'], BOOKED, false],
    [[], BOOKED, false],
    [['C'], BOOKED, false],
  ])('of the vouchers %j is found on an order whose first bears %j: %s', (ticketNos, fields, isBooked) => {
    const asked = { useStoreId: '51', useDate: '2026-03-12', ticketNos } as TicketBooking
    expect(isBookedAs(orderWith(null, { ticket: [voucher('A', fields), voucher('B')] }), asked)).toBe(isBooked)
  })
})

it.each([
  ['A', true],
  ['A,B', true],
  ['A,C', false],
])('a refund of %s is out where two of three vouchers are on their way back: %s', (ticketIds, isOut) => {
  const ticket = [voucher('A', { status: 2 }), voucher('B', { status: 3 }), voucher('C')]
  expect(isRefundOut(orderWith(null, { ticket }), { ticketIds })).toBe(isOut)
})
