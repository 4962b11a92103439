import { expect, it } from 'vitest'
import { readQuery } from './query'
import { wayOutOf } from './wayOut'

const DEAL = ['/pages/life/index', '/pages/life/purchase/detail']
const ORDERS = ['/pages/order/index', '/pages/order/groupPurchase/groupPurchase']
const back = { to: 'back' }
const orders = (request: object, detail?: string) => ({ to: 'orders', request, detail })

it.each([
  [
    { orderType: 'purchase' },
    DEAL,
    orders({ type: 'purchase', businessCode: 'LIFE' }, '/pages/order/groupPurchase/groupPurchase?orderId=7%268'),
  ],
  [{ orderType: 'purchase' }, ORDERS, back],
  [{ orderType: 'Benefit' }, DEAL, orders({ type: 'Benefit' })],
  [
    { orderType: 'SHOP', prevType: 'create' },
    [],
    orders({ type: 'SHOP', businessCode: 'SHOP' }, '/pagesMall/pages/order/detail?orderId=7%268'),
  ],
  [{ orderType: 'SHOP' }, ORDERS, back],
  [
    { orderType: 'POINTS_MALL', prevType: 'create' },
    DEAL,
    { to: 'back', memberPage: '/pages/mall/shopOrder/detail?id=7%268' },
  ],
  [
    { orderType: 'ONEWAY' },
    [],
    orders({ type: 'ONEWAY', orderId: '7&8', businessCode: 'TRAVEL_CHARTER', paySuccess: 'false' }),
  ],
  [
    { orderType: 'TRANSFER' },
    [],
    orders({ type: 'TRANSFER', orderId: '7&8', businessCode: 'TRANSFER', paySuccess: 'false' }),
  ],
  [{ orderType: 'CHARTER_SURCHARGE' }, [], back],
])('leads from %j over %j', (query, stack, way) => {
  const read = readQuery({ query: { ...query, orderId: '7&8' }, isFromOutside: false })
  expect(wayOutOf(read, { stack, isLoaded: true, paySuccess: false })).toEqual(way)
})
