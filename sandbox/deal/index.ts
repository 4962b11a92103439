import type { Context } from 'hono'
import type { SaleListItem } from '../../src/common/api/deals'
import type { Business, Calls } from '../business'
import { pageOf, rows } from '../reply'
import { deals, rowOf } from './catalogue'
import { detailCalls } from './details'
import { fixedDeals } from './fixedDeals'
import { fixedOrders } from './fixedOrders'
import { orderCalls } from './orderCalls'
import { orderButtons, orderList } from './orderSamples'
import { advancePurchases } from './orders'
import { distanceTo, placeOf } from './stores'
import { submitCalls } from './submit'

/** By the value of `orderType`; without one the operator's own order. */
const orders: Record<string, (one: SaleListItem, other: SaleListItem) => number> = {
  3: (one, other) => Number(other.showSaleNumber) - Number(one.showSaleNumber),
  4: (one, other) => Number(one.salePrice) - Number(other.salePrice),
  5: (one, other) => Number(other.salePrice) - Number(one.salePrice),
  6: (one, other) => (one.distance ?? 0) - (other.distance ?? 0),
}

function asked(context: Context): SaleListItem[] {
  const { boothSaleName = '', orderType = '' } = context.req.query()
  const from = placeOf(context.req.query())
  return deals()
    .filter(({ name }) => name.includes(boothSaleName))
    .map((deal) => ({ ...rowOf(deal), ...(from && { distance: distanceTo(deal.stores[0]!, from) }) }))
    .sort(orders[orderType] ?? (() => 0))
}

const calls: Calls = (api) => {
  api.get('/prod-api/app/life/bizLifeGroup/groupSaleList', (context) => {
    const found = asked(context)
    return rows(context, pageOf(context, found), found.length)
  })
}

export default {
  title: 'Deals',
  calls: [detailCalls, calls, orderCalls, submitCalls],
  fixed: { ...fixedDeals, ...fixedOrders },
  tick: advancePurchases,
  buttons: orderButtons,
  lists: [orderList],
} satisfies Business
