import { describe, expect, it } from 'vitest'
import type { MaterialSaleOrderGoods } from '@/common/api/mall'
import { isPostageKept, newRequestOf, refundMaxAmount, refusalOfAmount } from './apply/refund'
import { canWithdraw, copiedAddress, hasShipmentBox, hasStoreBox, stepsOf } from './detail/display'

describe('an application', () => {
  const lines = [
    { orderAmount: 10, postageAmount: 5 },
    { orderAmount: 15.5, postageAmount: 0 },
  ]

  it.each([
    [{ expressType: 1, orderStatus: 20 }, lines, '30.50', false],
    [{ expressType: '1', orderStatus: '30' }, lines, '25.50', true],
    [{ expressType: 1, orderStatus: 60 }, lines.slice(1), '15.50', false],
    [{ expressType: 2, orderStatus: 20 }, lines, '25.50', false],
    [{ expressType: 2, orderStatus: 30 }, lines, '25.50', false],
    [{ expressType: 1, orderStatus: 20 }, [{ orderAmount: 0.1 }, { orderAmount: 0.2 }], '0.30', false],
  ])('for %j and %j may ask for %s', (order, chosen, most, hasFreightTip) =>
    expect([refundMaxAmount(order, chosen), isPostageKept(order, chosen)]).toEqual([most, hasFreightTip]),
  )

  it.each([
    [['0', '0.5', '9', '12.34', '30.5', '30.50'], undefined],
    [['', '01', '.5', '5.', '1.234', '-1', '1e1', ' 1'], '請輸入正確格式的金額'],
    [['31', '30.51', '100'], '退款金额不能大于MOP30.50'],
  ])('answers the amounts %j with %s', (typed, refusal) =>
    expect(typed.map((amount) => refusalOfAmount(amount, '30.50'))).toEqual(typed.map(() => refusal)),
  )

  type Claim = [id: number, state: number] | null
  const linesWith = (claims: Claim[]) =>
    claims.map((claim) => ({ saleOrderAfter: claim && { id: claim[0], saleAfterStatus: claim[1] } }))

  // prettier-ignore
  it.each<[string, Claim[], Claim[], number | undefined]>([
    ['arrived', [null, [7, 5]], [[8, 0], [8, 0]], 8],
    ['never arrived', [null, [7, 5]], [null, [7, 5]], undefined],
    ['met an older request', [[7, 0]], [[7, 0]], undefined],
    ['met one for a part of its lines', [null, null], [[8, 0], null], undefined],
    ['names no line of the order', [], [], undefined],
  ])('whose answer was lost and that %s', (_, before, now, id) => {
    const [read, reread] = [before, now].map(linesWith) as MaterialSaleOrderGoods[][]
    expect(newRequestOf(read!, reread!)).toBe(id)
  })
})

describe('the detail', () => {
  const [REFUND, POSTED, STORE] = [{ afterType: 1 }, { afterType: 2, experssType: 1 }, { afterType: 2, experssType: 2 }]

  // In the strip a reached step is "#", an arrow that is dark ">", and what is grey ".".
  it.each([
    [REFUND, 3, '', 'withdraw'],
    [REFUND, 4, '', ''],
    [REFUND, 7, '', ''],
    [POSTED, 0, '#......', 'withdraw'],
    [POSTED, 1, '#>#....', 'withdraw shipment'],
    [POSTED, 2, '#>#>#..', 'withdraw shipment'],
    [POSTED, 3, '#>#>#>.', ''],
    [POSTED, 6, '', ''],
    [POSTED, 7, '#>#....', ''],
    [STORE, 2, '#>#....', 'withdraw store'],
    [STORE, 3, '#>#>#..', ''],
    [STORE, 5, '', ''],
  ])('of %j in state %i has the strip "%s" and offers "%s"', (kind, saleAfterStatus, strip, offers) => {
    const request = { ...kind, saleAfterStatus }
    const drawn = stepsOf(request).flatMap(({ isNext, isReached }) => [isNext ? '>' : '.', isReached ? '#' : '.'])
    const shown = [
      canWithdraw(request) && 'withdraw',
      hasShipmentBox(request) && 'shipment',
      hasStoreBox(request) && 'store',
    ]
    expect([drawn.slice(1).join(''), shown.filter(Boolean).join(' ')]).toEqual([strip, offers])
  })

  it.each([
    ['00853', '澳門氹仔官也街 21 號 售後部 +853 28820051'],
    ['', '澳門氹仔官也街 21 號 售後部 28820051'],
  ])('copies an address with the area code "%s"', (receivePhoneAreaCode, text) => {
    const region = { receiveProvinceName: '澳門', receiveCityName: '氹仔', receiveCountyName: '' }
    const consignee = { receiveUserName: '售後部', receivePhoneAreaCode, receivePhone: '28820051' }
    expect(copiedAddress({ ...region, ...consignee, receiveAddress: '官也街 21 號' })).toBe(text)
  })
})
