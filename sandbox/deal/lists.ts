/*
 * Answers the calls that list deals in three markets: group, flash and booth. Each sale list goes
 * through `listed`, which filters the catalogue, turns deals into rows, sorts them and cuts out a
 * page. The flash and booth calls first look up their session or booth, whose deal ids narrow the
 * list. A switch decides which sessions are shown.
 */
import type { Context } from 'hono'
import type { SaleListItem } from '../../src/common/api/deals'
import { type Calls, defineSwitch } from '../business'
import { ok, pageOf, refuse, rows } from '../reply'
import { isNamed, suggestions } from '../search/keywords'
import { boothOf } from './booths'
import { type Deal, type Market, deals, flashSessions, rowOf } from './catalogue'
import { dealIdsOfType } from './categories'
import { distanceTo, placeOf } from './stores'

type Query = Record<string, string | undefined>

/** The amount in MOP that people have spent on a deal. */
const popularity = ({ showSaleNumber, salePrice }: SaleListItem) => Number(showSaleNumber) * Number(salePrice)

/** The values by which each `orderType` sorts, the lowest first. 1 is the operator's own order. */
const RANKS: Record<string, (row: SaleListItem) => number> = {
  // The sort is ascending, so a minus sign puts the highest value first.
  2: (row) => -popularity(row),
  3: (row) => -Number(row.showSaleNumber),
  4: (row) => Number(row.salePrice),
  5: (row) => -Number(row.salePrice),
  // A row without a distance counts as 0. If no row has one, all tie and the stable sort keeps
  // their order.
  6: (row) => row.distance ?? 0,
}

/**
 * A filter that is absent lets every deal through, and those given must all hold. Ids arrive as
 * text, hence the conversion before comparing.
 */
function isAsked(deal: Deal, { saleName, boothSaleName, typeId, businessId, storeId }: Query): boolean {
  return (
    isNamed(deal.name, saleName || boothSaleName || '') &&
    (!typeId || dealIdsOfType(typeId).includes(deal.id)) &&
    (!businessId || deal.businessId === Number(businessId)) &&
    (!storeId || deal.stores.some(({ id }) => id === Number(storeId)))
  )
}

/** A page of a market's deals. `ids` are those of a session or a booth. */
function listed(context: Context, market: Market, ids?: number[]) {
  const query = context.req.query()
  const from = placeOf(query)
  const rank = RANKS[query.orderType ?? ''] ?? (() => 0)
  // Without `ids` the whole market is searched, but an empty array matches nothing. The distance,
  // to the deal's first store, is added before sorting because order 6 ranks by it.
  const found = deals()
    .filter((deal) => (ids?.includes(deal.id) ?? true) && isAsked(deal, query))
    .map((deal) => ({ ...rowOf(deal, market), ...(from && { distance: distanceTo(deal.stores[0]!, from) }) }))
    .sort((one, other) => rank(one) - rank(other))
  // The total counts all matches, not just those on the page.
  return rows(context, pageOf(context, found), found.length)
}

/**
 * The numbers are the `boothStatus` values let through; 1 is a session under way.
 */
export const sessionSwitch = defineSwitch('deal.sessions', 'Flash sales', {
  'over, under way and to come': [0, 1, 2],
  'none under way': [0, 2],
  none: [],
})

export const listCalls: Calls = (api) => {
  api.get('/prod-api/app/life/bizLifeGroup/groupSaleList', (context) => listed(context, 'group'))

  api.get('/prod-api/app/life/bizLifeFlash/flashSaleList', (context) => {
    // A missing `flashId` becomes NaN, which equals no id, so the call is refused.
    const session = flashSessions().find(({ id }) => id === Number(context.req.query('flashId')))
    return session ? listed(context, 'flash', session.dealIds) : refuse(context, '場次不存在')
  })

  api.get('/prod-api/app/life/bizLifeBooth/boothSaleList', (context) => {
    const booth = boothOf(context.req.query('boothId'))
    // A booth without deals must pass an empty array, since undefined would list the whole market.
    return booth ? listed(context, 'booth', booth.dealIds ?? []) : refuse(context, '展位不存在')
  })

  api.get('/prod-api/app/life/bizLifeFlash/getSessionList', (context) => {
    const states: number[] = sessionSwitch.value()
    const today = flashSessions().filter(({ boothStatus }) => states.includes(boothStatus))
    return ok(
      context,
      today.map((session) => ({ ...session, dealIds: undefined })),
    )
  })

  api.get('/prod-api/app/life/bizLifeGroup/listSaleNameByKeyword', suggestions(deals))
}
