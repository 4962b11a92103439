import { expect, it } from 'vitest'
import { getArrayText } from '../text/text'
import {
  $const,
  LOG_PAGE,
  PAY_COUPON_TYPE,
  PAY_TYPE,
  PHONE_AREA_CODE_ARRAY,
  TRAVEL_CAR_KIND_PROMPTLY,
  TRAVEL_CAR_ORDER_OPTIONS,
} from '.'

const groups = import.meta.glob<Record<string, unknown>>(['./*.ts', '!./index.ts', '!./tables.ts', '!./*.test.ts'], {
  eager: true,
})

it('registers every table of every group under a name of its own', () => {
  const names = Object.values(groups).flatMap((group) => Object.keys(group))
  expect(names.sort()).toEqual(Object.keys($const).sort())
})

it.each([
  ['00853', '62345678', true],
  ['00853', '6234567', false],
  ['00852', '623456789', false],
  ['0086', '13912345678', true],
  ['0086', '12912345678', false],
  ['0086', '139123456789', false],
])('%s %s is a phone number: %s', (areaCode, phone, isValid) => {
  const rule = PHONE_AREA_CODE_ARRAY.find(({ value }) => value === areaCode)!.checkRules
  expect(rule.test(phone)).toBe(isValid)
})

it('turns the codes of a coupon into channels', () => {
  const channels = 'BOC_NOFEEL,BOC_ONLINE,TAIFUNG_ONLNE,ICBC_WECHAT_ONLINE'
    .split(',')
    .map((code) => getArrayText(PAY_COUPON_TYPE, code, 'id'))
  expect([...new Set(channels)]).toEqual([1, 3, 7])
  expect([getArrayText(PAY_TYPE, '7'), getArrayText(PAY_TYPE, 5)]).toEqual(['order.order.WeChatPayment', ''])
})

it('lists the kinds of taxis in the order of the choice', () => {
  expect(TRAVEL_CAR_KIND_PROMPTLY.map(({ value, peopleNum }) => [value, peopleNum])).toEqual([
    [11, 5],
    [13, 5],
    [15, 6],
    [12, 7],
  ])
  expect(TRAVEL_CAR_ORDER_OPTIONS.map(({ value }) => value)).toEqual([14, 11, 13, 15, 12])
})

it('builds the code of a page from the code of the page before', () => {
  const codes = Object.values(LOG_PAGE)
  expect(new Set(codes).size).toBe(codes.length)
  expect(codes.filter((code) => code.length > 2 && !codes.some((parent) => parent === code.slice(0, -2)))).toEqual([])
})
