import { describe, expect, it } from 'vitest'
import type { MaterialSaleOrder } from '@/common/api/mall'
import { detourOf, isPostageKept, refundMaxAmount, refusalOfAmount } from './apply/refund'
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
    [{ expressType: 1, orderStatus: 20, orderAmount: 25 }, lines, '25.00', false],
    [{ expressType: 1, orderStatus: 20, orderAmount: '30.5' }, lines.slice(1), '15.50', false],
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
  const [ITS_REQUEST, ITS_ORDER] = ['afterSale/detail?orderId=8', 'order/detail?orderId=5']

  // prettier-ignore
  it.each<[string, string, Claim[], object, string | undefined]>([
    ['free lines', '0,1', [null, [7, 5]], {}, undefined],
    ['a free line beside a claimed one', '1', [[8, 0], null], {}, undefined],
    ['lines that have their request', '1,0', [[8, 0], [8, 0]], {}, ITS_REQUEST],
    ['lines of which one is claimed', '0,1', [[8, 0], null], {}, ITS_ORDER],
    ['lines with two requests', '0,1', [[8, 0], [9, 4]], {}, ITS_ORDER],
    ['no lines', '', [null], {}, ITS_ORDER],
    ['a line of another order', '0,99', [null], {}, ITS_ORDER],
    ['an unpaid order', '0', [null], { orderStatus: 1, payStatus: 0 }, ITS_ORDER],
    ['an order without refunds', '0', [null], { refundFlag: 0 }, ITS_ORDER],
  ])('for %s', (_, ids, claims, fields, page) => {
    const materialSaleOrderGoodsList = claims.map((claim, id) => ({
      id,
      saleOrderAfter: claim && { id: claim[0], saleAfterStatus: claim[1] },
    }))
    const order = { id: 5, orderStatus: 30, payStatus: 1, refundFlag: 1, materialSaleOrderGoodsList, ...fields }
    expect(detourOf(order as MaterialSaleOrder, ids)).toBe(page && `/pagesMall/pages/${page}`)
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
