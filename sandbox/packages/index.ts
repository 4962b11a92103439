/*
 * Serves the coupon packages on sale and each passenger's record of purchases, and joins both with
 * the web shop, switches, a button and a list into one business. The calls that sell ask
 * `refusalOf` first, then give a web address or place an order that the app's cashier pays. Once
 * paid, the order becomes a purchase in `purchases.ts`, and the record calls read it from there.
 * The helpers at the top turn packs and purchases into the shapes that the app reads.
 */
import type { BenefitPackage, BenefitPackagePurchase, CustomerBenefitPackage } from '../../src/common/api/benefit'
import { type Business, type Button, type Calls, type List, defineSwitch } from '../business'
import { now, timeText } from '../clock'
import { configSwitch } from '../config/settings'
import { heldCoupons, offerOf } from '../coupons/coupons'
import { NO_SUCH_ORDER } from '../order/book'
import { type Customer, forPassenger, passengerOf } from '../passengers'
import { bodyOf, lacking, ok, pageOf, refuse, refuseLacking, rows } from '../reply'
import {
  PLATFORM_IDS,
  type Purchase,
  buyAndPay,
  endOf,
  orderPackage,
  packageOrders,
  payCount,
  purchasesOf,
  refusalOf,
} from './purchases'
import { type Pack, packOf, packs } from './shelf'
import { webShop, webShopOf } from './webShop'

const offered = configSwitch('packages.offered', 'Packages are', {
  offered: { 'app.isShow.package': '1' },
  'not offered': { 'app.isShow.package': '0' },
})
/**
 * The value is how many packs the list shows, counted from the start of the shelf: `two` shows
 * packs 1 and 2. It limits the list alone; a pack can still be opened or ordered by its id.
 */
const onSale = defineSwitch('packages.onSale', 'Packages on sale', { twelve: 12, two: 2, none: 0 })

function rulesOf({ limitNumber, effectiveDay }: Pack): string {
  const limit = limitNumber === -1 ? '不限購買數量。' : `每位用戶限購 ${limitNumber} 份。`
  // The parts are joined by a backslash and the letter n, two characters, not by a line break.
  return [limit, `購買後 ${effectiveDay} 日內有效，逾期作廢。`, '優惠券不可轉讓，不可兌換現金。'].join('\\n')
}

/** A package as the app reads it. Its entries have no id of their own, but name their coupon by `couponId`. */
function shownPack(pack: Pack, passenger: Customer | null): BenefitPackage {
  const { coupons, ...facts } = pack
  // The pair [121, 6] becomes the offer of coupon 121 with `couponId` 121 and `couponNumber` 6.
  // `id: undefined` must follow the spread to override the offer's own id; JSON then leaves the
  // field out. A caller who isn't signed in gets a `payCount` of 0.
  return {
    ...facts,
    payCount: passenger ? payCount(passenger, pack) : 0,
    rules: rulesOf(pack),
    bizLifeBenefitPackageCoupons: coupons.map(([couponId, couponNumber]) => ({
      ...offerOf(couponId)!,
      id: undefined,
      couponId,
      couponNumber,
    })),
  }
}

/**
 * The position is the `useStatus` that `shownPurchase` works out, so the order matters.
 */
const USE_STATES = ['使用中', '已用完', '已過期']

function shownPurchase(purchase: Purchase, passenger: Customer): CustomerBenefitPackage {
  const isAnyLeft = heldCoupons(passenger).some(({ id }) => purchase.held.includes(id))
  // Expiry wins over coupons that are left. The newcomers' package was bought 50 days ago and
  // lasts 7, so it shows 2, although its empty `held` alone would give 1.
  const useStatus = endOf(purchase) < now() ? 2 : isAnyLeft ? 0 : 1
  return {
    id: purchase.id,
    packageName: packOf(purchase.packageId)!.packageName,
    purchaseAmount: purchase.amount,
    useStatus,
    useStatusDesc: USE_STATES[useStatus]!,
    createTime: timeText(purchase.at),
    validBeginTime: timeText(purchase.at),
    validEndTime: timeText(endOf(purchase)),
  }
}

const sale: Calls = (api) => {
  api.get('/prod-api/app/bizLifeBenefitPackage/page', (context) => {
    const list = packs.slice(0, onSale.value()).map((pack) => shownPack(pack, passengerOf(context)))
    // The total is the length of the whole list, not of the page that is sent.
    return rows(context, pageOf(context, list), list.length)
  })

  api.get('/prod-api/app/bizLifeBenefitPackage/info/:id', (context) => {
    const pack = packOf(context.req.param('id'))
    return pack ? ok(context, shownPack(pack, passengerOf(context))) : refuse(context, '福利包不存在')
  })

  api.post(
    '/prod-api/app/bizCustomerBenefitPackage/buy',
    forPassenger(async (context, passenger) => {
      const body = await bodyOf(context)
      if (lacking(body, ['packageId'])) return refuseLacking(context, 'packageId')
      const pack = packOf(body.packageId)
      const refusal = refusalOf(passenger, pack)
      // Nothing is ordered here: the call tells whether the passenger may buy, and where if the
      // pack is sold on the web. `refusalOf` also refuses a missing pack, so `pack!` holds after
      // it.
      return refusal ? refuse(context, refusal) : ok(context, { h5Url: pack!.isOnWeb ? webShopOf(context, pack!) : '' })
    }),
  )

  api.post(
    '/prod-api/app/bizLifeBenefitPackage/order/:id',
    forPassenger((context, passenger) => {
      const pack = packOf(context.req.param('id'))
      // A web pack is refused before its limit or stock is looked at. An unknown id goes on to
      // `refusalOf`, which must catch it: given undefined, `orderPackage` would fall back to the
      // first pack.
      const refusal = pack?.isOnWeb ? '此福利包只可在網頁購買' : refusalOf(passenger, pack)
      return refusal ? refuse(context, refusal) : ok(context, orderPackage(passenger, pack))
    }),
  )

  api.post(
    '/prod-api/app/bizLifeBenefitPackage/getOrder/:id',
    forPassenger((context, passenger) => {
      // The app asks with the platform's id, so the offset comes off again: 700012 loads order 12.
      // The search is bound to the passenger who asks.
      const order = packageOrders.find(Number(context.req.param('id')) - PLATFORM_IDS, passenger)
      if (!order) return refuse(context, NO_SUCH_ORDER)
      const { amount, createdAt, payment, isBeingPaid } = order
      // `payStatus` is 2 once a payment is booked and 1 while the bank's report is awaited.
      // Anything else is 0, a closed order included.
      return ok(context, {
        orderAmount: amount,
        orderTime: timeText(createdAt),
        payStatus: payment ? 2 : isBeingPaid ? 1 : 0,
      })
    }),
  )
}

const record: Calls = (api) => {
  api.get(
    '/prod-api/app/bizCustomerBenefitPackage/page',
    forPassenger((context, passenger) => {
      const list = purchasesOf(passenger).map((purchase) => shownPurchase(purchase, passenger))
      return rows(context, pageOf(context, list), list.length)
    }),
  )

  api.get(
    '/prod-api/app/bizCustomerBenefitPackage/buy-details/:id',
    forPassenger((context, passenger) => {
      // Only the passenger's own purchases are searched, so the id of someone else's is answered
      // as not found.
      const purchase = purchasesOf(passenger).find(({ id }) => id === Number(context.req.param('id')))
      if (!purchase) return refuse(context, '購買記錄不存在')
      return ok(context, {
        bizLifeBenefitPackagePage: shownPack(packOf(purchase.packageId)!, passenger),
        customerCouponBenefitPackageDetails: {
          ...shownPurchase(purchase, passenger),
          orderNo: purchase.orderNo,
          customerPhone: passenger.phone,
        },
      } satisfies BenefitPackagePurchase)
    }),
  )
}

const buyMany: Button = {
  name: 'packages.purchases',
  title: 'Buy eleven packages',
  press(passenger) {
    const unlimited = packs.filter(({ limitNumber }) => limitNumber === -1)
    // `buyAndPay` doesn't ask `refusalOf`, so only packs without a limit are used. Those are 2, 8
    // and 10, taken in turn: eleven rounds buy packs 2 and 8 four times each and pack 10 three
    // times.
    for (let count = 0; count < 11; count++) buyAndPay(passenger, unlimited[count % unlimited.length]!)
    return '/pagesPublic/pages/benefitPackage/benefitPackageRecord'
  },
}

const orders: List = {
  name: 'packages.orders',
  title: 'Orders of packages',
  lines: () =>
    packageOrders.all().map(({ number, detail, payment, closed }) => ({
      text: [number, packOf(detail.packageId)!.packageName, payment ? 'paid' : closed ? 'closed' : 'unpaid'].join(
        ' · ',
      ),
    })),
}

export default {
  title: 'Coupon packages',
  calls: [sale, record, webShop],
  switches: [offered, onSale],
  buttons: [buyMany],
  lists: [orders],
} satisfies Business
