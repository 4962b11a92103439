/*
 * Answers the calls behind a deal's page: the deal in one of three markets, a package's contents
 * and its stock by day, the stores, the merchant and the film. Handlers look things up by the ids
 * in the request and refuse when a single id finds nothing, while a list of store ids just skips
 * unknown ones. Stock figures come from `stockOf`, so pieces taken or returned through the
 * catalogue show in the next answer.
 */
import type { Context } from 'hono'
import type { LifeBusiness, SaleDetail, SaleGoodsSpec } from '../../src/common/api/deals'
import type { Calls } from '../business'
import { toldTime } from '../clock'
import { passengerOf } from '../passengers'
import { picture } from '../picture'
import { lacking, ok, refuse, refuseLacking } from '../reply'
import {
  type Deal,
  type Market,
  type Package,
  dayText,
  dealOf,
  flashSessions,
  goodsOf,
  hasManyPrices,
  lowestPrice,
  namesIn,
  stockOf,
} from './catalogue'
import { FILM, goodsInfoOf } from './contents'
import { merchants, placeOf, shownSaleStore, shownStore, storeOf } from './stores'
import { allowance } from './submit'
import film from './tea.webm?inline'

/**
 * Must keep the order of `Package.prices`, Monday first, since `specOf` pairs them by index. For
 * the first package of deal 102, `week(398, 458)` gives a `thursdayPrice` of 398 and a
 * `fridayPrice` of 458.
 */
const WEEK = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday']
/**
 * The field of each package that holds the deal's id in the answer; the request says `saleId` in
 * every market.
 */
const SALE_ID = { group: 'saleId', flash: 'flashSaleId', booth: 'boothSaleId' }
const [OFF_SALE, ON_SALE] = [5, 4]
/** Stock is kept for so many days ahead. */
const DAYS = 90

/**
 * `hasStock` is asked without a visit, so it ignores days and stores: a package with only `daily`
 * numbers counts as in stock even when a day is full. The days themselves come from
 * `getGoodsStock`.
 */
const specOf = (market: Market, deal: Deal, pack: Package): SaleGoodsSpec => ({
  id: pack.id,
  [SALE_ID[market]]: deal.id,
  goodsId: pack.goodsId,
  appShowName: pack.name,
  hasStock: stockOf(pack) > 0,
  minPrice: lowestPrice(pack),
  marketPrice: pack.marketPrice,
  ...Object.fromEntries(WEEK.map((day, index) => [`${day}Price`, pack.prices[index]])),
  salePriceList: Object.entries(pack.datePrices).map(([saleDate, salePrice]) => ({ saleDate, salePrice })),
  ...(pack.excludeDates.length > 0 && { excludeDates: pack.excludeDates }),
})

/**
 * Makes the handler for one market. They differ in the names of fields and in the flash session,
 * which only the flash market requires and reports.
 */
const detailIn = (market: Market) => (context: Context) => {
  const { saleId, flashId } = context.req.query()
  const deal = dealOf(saleId)
  const session = flashSessions().find(({ id }) => id === Number(flashId))
  // May be null: the deal is still shown then, and `isLimitSale` is false because there is no
  // passenger whose allowance could be used up.
  const passenger = passengerOf(context)
  if (!deal) return refuse(context, '商品不存在')
  if (market === 'flash' && !session) return refuse(context, '搶購場次不存在')
  return ok(context, {
    base: {
      ...namesIn(market, deal),
      ...deal.times,
      timestamp: toldTime(),
      priceTitle: '限時優惠',
      serviceNames: deal.labels,
      storeIds: deal.stores.map(({ id }) => id).join(),
      businessId: deal.businessId,
      saleStatus: deal.isOffSale ? OFF_SALE : ON_SALE,
    },
    baseExtent: deal.extent,
    goods: deal.packages.map((pack) => specOf(market, deal, pack)),
    ...(market === 'flash' && { flash: { boothStatus: session!.boothStatus } }),
    isLimitSale: passenger !== null && allowance(passenger, deal) <= 0,
    isBeginPrice: hasManyPrices(deal) ? 1 : 0,
  } satisfies SaleDetail)
}

/**
 * Lists the pieces left at one store for each of the next 90 days, today included. If a store has
 * 2 a day and 1 is taken, that day shows 1; once both are taken, the day drops out.
 */
function stock(context: Context) {
  const query = context.req.query()
  const missing = lacking(query, ['goodsId', 'storeId'])
  if (missing) return refuseLacking(context, missing)
  const { deal, pack } = goodsOf(query.goodsId) ?? {}
  if (!pack || !deal?.stores.some(({ id }) => id === Number(query.storeId))) return refuse(context, '商品不存在')
  // Of what never runs out no stock is kept.
  const days = Array.from({ length: DAYS }, (_, day) => dayText(day))
    .map((date) => ({ stockDate: date, stockNumber: stockOf(pack, { storeId: query.storeId, date }) }))
    .filter(({ stockNumber }) => stockNumber > 0 && stockNumber < Infinity)
  // An empty list can mean that all is gone or that the package never runs out; `stockType` in
  // `goodsInfoOf` tells the two apart.
  return ok(context, days)
}

/** Some players ask for a film piece by piece. */
function play(context: Context) {
  // The inline import is a data URL, so the film's base64 text starts after the first comma.
  const bytes = Buffer.from(film.slice(film.indexOf(',') + 1), 'base64')
  const headers = { 'content-type': 'video/webm', 'accept-ranges': 'bytes' }
  // Only a single range with a start is understood. Other forms, such as the last 500 bytes as
  // `bytes=-500`, get the whole film with status 200.
  const range = /^bytes=(\d+)-(\d*)$/.exec(context.req.header('range') ?? '')
  if (!range) return context.body(bytes, 200, headers)
  // An open end becomes the last byte: of 1000 bytes, `bytes=200-` gives 200 to 999.
  const [from, to] = [Number(range[1]), Math.min(Number(range[2] || Infinity), bytes.length - 1)]
  // `subarray` leaves out its end while the header's range includes it, hence the added 1:
  // `bytes=0-99` sends 100 bytes.
  return context.body(bytes.subarray(from, to + 1), 206, {
    ...headers,
    'content-range': `bytes ${from}-${to}/${bytes.length}`,
  })
}

const merchantOf = (id: unknown) => merchants.find((merchant) => merchant.id === Number(id))

export const detailCalls: Calls = (api) => {
  api.get('/prod-api/app/life/bizLifeGroup/getInfo', detailIn('group'))
  api.get('/prod-api/app/life/bizLifeFlash/getInfo', detailIn('flash'))
  api.get('/prod-api/app/life/bizLifeBooth/getInfo', detailIn('booth'))
  api.get('/prod-api/app/life/goodStock/getGoodsStock', stock)
  api.get(FILM, play)

  api.get('/prod-api/app/life/common/getGoodsInfo/:id', (context) => {
    const goods = goodsOf(context.req.param('id'))
    return goods ? ok(context, goodsInfoOf(goods.deal, goods.pack)) : refuse(context, '商品不存在')
  })

  api.get('/prod-api/app/life/store/selectByStoreIds', (context) => {
    const query = context.req.query()
    if (!query.storeIds) return refuseLacking(context, 'storeIds')
    // Unknown ids vanish through the empty list and the others keep their order; if none is known,
    // the answer is an empty list and no refusal.
    const found = query.storeIds.split(',').flatMap((id) => storeOf(id) ?? [])
    return ok(
      context,
      found.map((store) => shownSaleStore(store, placeOf(query))),
    )
  })

  api.get('/prod-api/app/life/store/selectInfoById/:id', (context) => {
    const store = storeOf(context.req.param('id'))
    if (!store) return refuse(context, '門店不存在')
    // Relies on every store's `businessId` naming a merchant in `merchants`; a store without one
    // would throw here.
    const licenseFileIdsUrl = merchantOf(store.businessId)!.licences.map(picture)
    // A store without licences sends `license` as null, whereas the merchant's call below leaves
    // the field out.
    const license = licenseFileIdsUrl.length > 0 ? { licenseFileIdsUrl } : null
    return ok(context, { base: shownStore(store, placeOf(context.req.query())), license })
  })

  api.get('/prod-api/app/life/business/selectInfoById/:id', (context) => {
    const merchant = merchantOf(context.req.param('id'))
    if (!merchant) return refuse(context, '商家不存在')
    return ok(context, {
      base: { businessName: merchant.name, shopLogoFileIdUrl: [picture(merchant.logo)] },
      ...(merchant.licences.length > 0 && { license: { licenseFileUrl: merchant.licences.map(picture) } }),
    } satisfies LifeBusiness)
  })
}
