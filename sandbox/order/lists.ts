import type { Context } from 'hono'
import type { ExpressOrderListItem, TaxiOrderListItem } from '../../src/common/api/order'
import type { PurchaseOrderListItem } from '../../src/common/api/purchase'
import type { Calls } from '../business'
import { timeText } from '../clock'
import { type Trip, coachOrders, statusOf as tripStatus } from '../coach/orders'
import { type Purchase, dealOrders, statusOf as purchaseStatus } from '../deal/orders'
import { goodsOrders, shownGoods } from '../goods/orders'
import { type Customer, forPassenger } from '../passengers'
import { lacking, pageOf, refuse, refuseLacking, rows } from '../reply'
import { recordOf } from '../ride/record'
import { type Ride, rides } from '../ride/rides'
import { type Order, paidAmount } from './book'

/** The states behind the numbers of a list's filters. */
type Filters = Record<string, number[]>
/** The taxi filters. 4 is the receipt page's. */
const TAXI_FILTERS: Filters = { 1: [100, 105, 110, 130, 135, 140], 2: [115, 125], 3: [145], 4: [150] }
const COACH_FILTERS: Filters = { 1: [0], 2: [10, 11], 3: [40] }
const DEAL_FILTERS: Filters = { 1: [0, 1], 2: [9, 10], 3: [40, 50] }

const passes = (filters: Filters, filter: string | undefined, status: number) =>
  !filter || Boolean(filters[filter]?.includes(status))

function taxiRow(ride: Ride): TaxiOrderListItem {
  const { orderType, status, amount = 0, orderEvaluation, liveryInfo, ...record } = recordOf(ride)
  const { id, orderId, telecallOrderNo, useTime, address, toAddress, isOpenGetOffAddress } = record
  const places = { address, toAddress, isOpenGetOffAddress: String(isOpenGetOffAddress) }
  const detail = { id, orderId, telecallOrderNo, useTime, ...places, isCallOther: Number(liveryInfo.isCallOther) }
  return { id: orderId, orderType, status, amount, orderEvaluation, detail }
}

function coachRow(order: Order<Trip>): ExpressOrderListItem {
  const { orderType, expressInfoList, expressPassengerList } = order.detail
  const legs = expressInfoList.map((leg) => ({ ...leg, expressId: order.id }))
  const detail = { expressInfoList: legs, expressPassengerList }
  return { orderType, status: tripStatus(order), amount: paidAmount(order), detail }
}

function dealRow(order: Order<Purchase>): PurchaseOrderListItem {
  const { orderType, orderGoods } = order.detail
  const { saleId, boothFlashId, saleName, saleFileIdsUrl, quantity } = orderGoods
  const state = { orderStatus: purchaseStatus(order), orderAmount: paidAmount(order) }
  return {
    id: order.id,
    orderType,
    saleId,
    boothFlashId,
    saleName,
    saleFileIdsUrl,
    quantity,
    createTime: timeText(order.createdAt),
    ...state,
  }
}

const taxiRows = (passenger: Customer, isHistory: boolean, filter?: string) =>
  rides
    .of(passenger)
    .filter(({ detail }) => Boolean(detail.isHistory) === isHistory)
    .map(taxiRow)
    .filter(({ status }) => passes(TAXI_FILTERS, filter, status))

type Query = Record<string, string | undefined>

/** Answers with a page of the rows that `find` gives, or with its refusal. */
const paged = (find: (passenger: Customer, query: Query) => unknown[] | string, needs: string[] = []) =>
  forPassenger((context: Context, passenger) => {
    const query = context.req.query()
    const missing = lacking(query, ['pageNum', 'pageSize', ...needs])
    if (missing) return refuseLacking(context, missing)
    const found = find(passenger, query)
    return typeof found === 'string' ? refuse(context, found) : rows(context, pageOf(context, found), found.length)
  })

function travelRows(passenger: Customer, { searchType, searchStatus }: Query) {
  if (searchType === '1') return taxiRows(passenger, false, searchStatus)
  if (searchType !== '3') return '訂單類型有誤'
  return coachOrders
    .of(passenger)
    .map(coachRow)
    .filter(({ status }) => passes(COACH_FILTERS, searchStatus, status))
}

function dealRows(passenger: Customer, { customerId, orderStatus }: Query) {
  if (customerId !== String(passenger.id)) return '無權查看該用戶的訂單'
  return dealOrders
    .of(passenger)
    .map(dealRow)
    .filter((row) => passes(DEAL_FILTERS, orderStatus, row.orderStatus))
}

const goodsRows = (passenger: Customer, { status }: Query) =>
  goodsOrders
    .of(passenger)
    .map((order) => ({ id: order.id, ...shownGoods(order) }))
    .filter((row) => !status || row.status === status)

const historyRows = (passenger: Customer, { searchStatus }: Query) => taxiRows(passenger, true, searchStatus)

export const listCalls: Calls = (api) => {
  api.get('/prod-api/app/order/list', paged(travelRows, ['searchType']))
  api.get('/prod-api/app/livery/tolvikOrderList', paged(historyRows, ['searchType']))
  api.get('/prod-api/app/life/saleOrder/saleHisOrder', paged(dealRows, ['customerId']))
  api.get('/prod-api/app/life/zorb/pageZorbOrder', paged(goodsRows))
}
