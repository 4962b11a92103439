/*
 * Keeps the catalogue of offers and the coupons that passengers hold, and works out what a coupon
 * takes off a price. An offer is fixed data; a Held record points to it by couponId, and shown
 * joins the two into the form that other modules get. Records enter through claim, which checks
 * stock and earlier claims, or through grantCoupon and grant, which don't. Listing and granting
 * first run welcome, so that a passenger's starting coupons are there before anything else. Later,
 * spend and giveBack move a record between usable and used.
 */
import dayjs from 'dayjs'
import { DAY, now, timeText } from '../clock'
import type { Customer } from '../passengers'
import { slice } from '../world'

/** A coupon that the operator gives away. */
export type Offer = {
  id: number
  couponName: string
  /** 1 an amount off, 2 a share of the price */
  couponType: 1 | 2
  /**
   * MOP for couponType 1. For couponType 2 it is the share that is still to be paid: 0.85 takes
   * 15% off.
   */
  discountValue: number
  /**
   * The smallest amount at which the coupon takes anything off; 0 means that there is no
   * threshold.
   */
  fullAmount: number
  discountCapFlag?: 1
  /**
   * The most that the coupon takes off, in MOP. It counts only while discountCapFlag is 1, and
   * that flag needs a value here.
   */
  discountCap?: number
  /** 1 everywhere, 2 some businesses, 3 some goods, 4 some payment channels, 5 some stores */
  applicableScope: 1 | 2 | 3 | 4 | 5
  /**
   * Codes separated by commas, without spaces, since names compares them exactly: businesses for
   * scope 2, payment channels for scope 4.
   */
  applicableValue?: string
  subApplicableValue?: string
  /** For a payment coupon: 0 any order, 1 some businesses, 2 some goods, 3 some merchants */
  limitFlag?: 0 | 1 | 2 | 3
  limitBusiness?: string
  limitSubBusiness?: string
  /** For a coupon on goods: the only deal that it is for. Without it the coupon is for every deal. */
  dealId?: number
  /** The number of coupons left. Without it they never run out. */
  stock?: number
  /** The occasion that brings the coupon. Coupons with an occasion aren't offered in the coupon centre. */
  comesWith?: 'welcome' | 'signIn' | 'CALL' | 'SALE' | 'SHOP' | 'promotion' | 'package' | 'campaign'
  /** The coupon has a page of its own, where it can be claimed again after so many days. */
  onceInDays?: number
}

export const PAYMENT_SCOPE = 4

/** Whether a coupon's list of businesses or channels has this one. */
export const names = (list: string | undefined, code: string) => (list ?? '').split(',').includes(code)

/** A coupon that a passenger holds. `status`: 1 usable, 4 used. It expires by itself. */
type Held = {
  /**
   * Identifies this one record. Spending, giving back and looking up go by it, because a passenger
   * can hold several records with the same couponId.
   */
  id: number
  customerId: number
  couponId: number
  status: 1 | 4
  begin: number
  end: number
  /**
   * How many equal coupons the record still stands for; without it, one.
   */
  couponNumber?: number
  isPackage?: 1
}

// prettier-ignore
export const offers: readonly Offer[] = [
  { id: 1, couponName: '雨天出行券', couponType: 1, discountValue: 10, fullAmount: 50, applicableScope: 2, applicableValue: 'CALL' },
  { id: 2, couponName: '港澳快線八五折券', couponType: 2, discountValue: 0.85, fullAmount: 100, discountCapFlag: 1, discountCap: 30, applicableScope: 2, applicableValue: 'EXPRESS' },
  { id: 3, couponName: '全平台通用券', couponType: 1, discountValue: 5, fullAmount: 0, applicableScope: 1 },
  { id: 4, couponName: '葡式下午茶雙人套餐專享券', couponType: 1, discountValue: 20, fullAmount: 160, applicableScope: 3, applicableValue: 'SALE', dealId: 100 },
  { id: 5, couponName: '工銀無感支付立減', couponType: 1, discountValue: 3, fullAmount: 30, applicableScope: 4, applicableValue: 'ICBC_NOFEEL', limitFlag: 1, limitBusiness: 'CALL,SALE' },
  { id: 6, couponName: '手信店九折券', couponType: 2, discountValue: 0.9, fullAmount: 80, applicableScope: 5 },
  {
    id: 7,
    couponName: '旅遊包車與電召的士兩用券',
    couponType: 1,
    discountValue: 50,
    fullAmount: 500,
    applicableScope: 2,
    applicableValue: 'CALL,TRAVEL_CHARTER',
    subApplicableValue: 'ONEWAY,CHARTER',
  },
  { id: 8, couponName: '商城早鳥券', couponType: 1, discountValue: 30, fullAmount: 200, applicableScope: 2, applicableValue: 'SHOP', stock: 0 },
  { id: 9, couponName: '大橋夜班車券', couponType: 1, discountValue: 20, fullAmount: 150, applicableScope: 2, applicableValue: 'EXPRESS' },
  { id: 10, couponName: '機場接送券', couponType: 1, discountValue: 30, fullAmount: 260, applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'TRANSFER' },
  { id: 11, couponName: '普通的士週末券', couponType: 1, discountValue: 6, fullAmount: 40, applicableScope: 2, applicableValue: 'KESTO' },
  { id: 12, couponName: '工銀及微信支付券', couponType: 1, discountValue: 5, fullAmount: 50, applicableScope: 4, applicableValue: 'ICBC_NOFEEL,WECHAT_ONLINE', limitFlag: 1, limitBusiness: 'CALL,SALE' },
  { id: 13, couponName: '跨境包車九折券', couponType: 2, discountValue: 0.9, fullAmount: 1200, discountCapFlag: 1, discountCap: 200, applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'CROSSBORDER' },
  { id: 14, couponName: '支付寶週三立減', couponType: 1, discountValue: 8, fullAmount: 88, applicableScope: 4, applicableValue: 'ALIPAY_ONLINE' },
  { id: 15, couponName: '杏仁餅禮盒券', couponType: 1, discountValue: 25, fullAmount: 300, applicableScope: 2, applicableValue: 'SHOP' },
  { id: 16, couponName: '大豐支付商戶券', couponType: 1, discountValue: 12, fullAmount: 120, applicableScope: 4, applicableValue: 'TAIFUNG_ONLINE', limitFlag: 3 },
  { id: 17, couponName: '煙花匯演專車券', couponType: 1, discountValue: 40, fullAmount: 380, applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'ONEWAY', stock: 0 },
  { id: 18, couponName: '港澳往返票券', couponType: 1, discountValue: 35, fullAmount: 320, applicableScope: 2, applicableValue: 'EXPRESS', stock: 1 },
  { id: 19, couponName: '中銀支付精選商品券', couponType: 1, discountValue: 15, fullAmount: 180, applicableScope: 4, applicableValue: 'BOC_ONLINE', limitFlag: 2 },
  { id: 20, couponName: '路環半日遊包車券', couponType: 1, discountValue: 100, fullAmount: 980, applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'CHARTER' },
  { id: 21, couponName: '每日登錄禮：電召的士券', couponType: 1, discountValue: 8, fullAmount: 40, applicableScope: 2, applicableValue: 'CALL', comesWith: 'signIn' },
  { id: 22, couponName: '每日登錄禮：團購九折券', couponType: 2, discountValue: 0.9, fullAmount: 60, applicableScope: 3, comesWith: 'signIn' },
  { id: 23, couponName: '微信支付九五折', couponType: 2, discountValue: 0.95, fullAmount: 60, discountCapFlag: 1, discountCap: 10, applicableScope: 4, applicableValue: 'WECHAT_ONLINE' },
  { id: 24, couponName: '商城家居八八折券', couponType: 2, discountValue: 0.88, fullAmount: 400, discountCapFlag: 1, discountCap: 80, applicableScope: 2, applicableValue: 'SHOP' },
  { id: 25, couponName: '大賽車週快線券', couponType: 1, discountValue: 15, fullAmount: 120, applicableScope: 2, applicableValue: 'EXPRESS' },
  { id: 31, couponName: '下一程優惠券', couponType: 1, discountValue: 5, fullAmount: 30, applicableScope: 2, applicableValue: 'CALL', comesWith: 'CALL' },
  { id: 32, couponName: '團購回頭客券', couponType: 2, discountValue: 0.88, fullAmount: 100, applicableScope: 3, comesWith: 'SALE' },
  { id: 33, couponName: '商城回頭客券', couponType: 1, discountValue: 15, fullAmount: 150, applicableScope: 2, applicableValue: 'SHOP', comesWith: 'SHOP' },
  { id: 41, couponName: '中銀支付立減', couponType: 1, discountValue: 5, fullAmount: 0, applicableScope: 4, applicableValue: 'BOC_ONLINE', comesWith: 'promotion' },
  { id: 42, couponName: '中銀及工銀滿額減', couponType: 1, discountValue: 20, fullAmount: 150, applicableScope: 4, applicableValue: 'BOC_ONLINE,ICBC_ONLINE', comesWith: 'promotion' },
  { id: 43, couponName: '大豐銀行請你搭的士', couponType: 1, discountValue: 49.95, fullAmount: 50, applicableScope: 4, applicableValue: 'TAIFUNG_ONLNE', limitFlag: 1, limitBusiness: 'CALL', comesWith: 'promotion' },
  { id: 101, couponName: '迎新：港澳快線券', couponType: 1, discountValue: 20, fullAmount: 160, applicableScope: 2, applicableValue: 'EXPRESS', comesWith: 'welcome' },
  { id: 102, couponName: '迎新：快線九折券', couponType: 2, discountValue: 0.9, fullAmount: 300, discountCapFlag: 1, discountCap: 40, applicableScope: 2, applicableValue: 'EXPRESS', comesWith: 'welcome' },
  { id: 103, couponName: '迎新：普通的士券', couponType: 1, discountValue: 5, fullAmount: 30, applicableScope: 2, applicableValue: 'KESTO', comesWith: 'welcome' },
  { id: 104, couponName: '迎新：接送機券', couponType: 1, discountValue: 20, fullAmount: 240, applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'TRANSFER', comesWith: 'welcome' },
  { id: 105, couponName: '迎新：跨境包車券', couponType: 1, discountValue: 120, fullAmount: 1500, applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'CROSSBORDER', comesWith: 'welcome' },
  { id: 106, couponName: '迎新：旅遊包車九折券', couponType: 2, discountValue: 0.9, fullAmount: 800, discountCapFlag: 1, discountCap: 150, applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'ONEWAY,CHARTER', comesWith: 'welcome' },
  { id: 107, couponName: '迎新：商城券', couponType: 1, discountValue: 20, fullAmount: 260, applicableScope: 2, applicableValue: 'SHOP', comesWith: 'welcome' },
  { id: 108, couponName: '迎新：商城九五折券', couponType: 2, discountValue: 0.95, fullAmount: 200, discountCapFlag: 1, discountCap: 30, applicableScope: 2, applicableValue: 'SHOP', comesWith: 'welcome' },
  { id: 109, couponName: '工銀支付商城券', couponType: 1, discountValue: 18, fullAmount: 300, applicableScope: 4, applicableValue: 'ICBC_NOFEEL', limitFlag: 1, limitBusiness: 'SHOP', comesWith: 'welcome' },
  { id: 110, couponName: '支付寶快線券', couponType: 1, discountValue: 10, fullAmount: 400, applicableScope: 4, applicableValue: 'ALIPAY_ONLINE', limitFlag: 1, limitBusiness: 'EXPRESS', comesWith: 'welcome' },
  { id: 121, couponName: '的士暢行券', couponType: 1, discountValue: 10, fullAmount: 40, applicableScope: 2, applicableValue: 'CALL', comesWith: 'package' },
  { id: 122, couponName: '的士八五折券', couponType: 2, discountValue: 0.85, fullAmount: 60, discountCapFlag: 1, discountCap: 25, applicableScope: 2, applicableValue: 'CALL', comesWith: 'package' },
  { id: 123, couponName: '美食團購券', couponType: 1, discountValue: 25, fullAmount: 120, applicableScope: 3, applicableValue: 'SALE', comesWith: 'package' },
  { id: 124, couponName: '中銀支付券', couponType: 1, discountValue: 20, fullAmount: 80, applicableScope: 4, applicableValue: 'BOC_ONLINE', comesWith: 'package' },
  { id: 125, couponName: '快線車票券', couponType: 1, discountValue: 30, fullAmount: 160, applicableScope: 2, applicableValue: 'EXPRESS', comesWith: 'package' },
  { id: 126, couponName: '商城購物券', couponType: 1, discountValue: 15, fullAmount: 99, applicableScope: 2, applicableValue: 'SHOP', comesWith: 'package' },
  { id: 127, couponName: '機場接送券', couponType: 1, discountValue: 50, fullAmount: 240, applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'TRANSFER', comesWith: 'package' },
  { id: 128, couponName: '工銀支付券', couponType: 1, discountValue: 10, fullAmount: 50, applicableScope: 4, applicableValue: 'ICBC_ONLINE', comesWith: 'package' },
  { id: 131, couponName: '新人電召的士券', couponType: 1, discountValue: 10, fullAmount: 40, applicableScope: 2, applicableValue: 'CALL', comesWith: 'campaign' },
  { id: 132, couponName: '新人八五折券', couponType: 2, discountValue: 0.85, fullAmount: 60, applicableScope: 1, comesWith: 'campaign' },
  { id: 133, couponName: '首單包車券', couponType: 1, discountValue: 30, fullAmount: 260, applicableScope: 2, applicableValue: 'TRAVEL_CHARTER', subApplicableValue: 'TRANSFER', comesWith: 'campaign' },
  { id: 134, couponName: '跨境出行打車福利券', couponType: 1, discountValue: 20, fullAmount: 50, applicableScope: 2, applicableValue: 'CALL,KESTO', comesWith: 'campaign', onceInDays: 7 },
]

/**
 * The first held coupon gets id 5001, well above the ids of the offers, so the two kinds of id
 * don't overlap. `left` has an entry only for an offer whose stock was set or claimed from; until
 * then the offer's own stock counts. `known` lists the passengers who have had their starting
 * coupons, and `signedIn` the last day on which each got the sign-in coupons.
 */
const coupons = slice('heldCoupons', () => ({
  lastId: 5000,
  held: [] as Held[],
  left: {} as Record<number, number>,
  known: [] as number[],
  signedIn: {} as Record<number, string>,
}))

/**
 * Takes negative numbers too: inDays(-3) is three days ago.
 */
const inDays = (days: number) => now() + days * DAY
export const offerOf = (id: number) => offers.find((offer) => offer.id === id)
/**
 * Worked out from the clock on each read, so no record needs an update when it runs out. At the
 * exact moment of `end` the coupon is still valid.
 */
const isExpired = ({ end }: Held) => end < now()

/**
 * Adds a record without looking at stock, earlier claims or welcome; the callers see to those.
 * `fields` is spread last, so it can replace any default, such as the status or the 30 days.
 */
function hold(customer: Customer, couponId: number, fields: Partial<Held> = {}): Held {
  const held: Held = {
    id: ++coupons().lastId,
    customerId: customer.id,
    couponId,
    status: 1,
    begin: now(),
    end: inDays(30),
    ...fields,
  }
  coupons().held.push(held)
  return held
}

/** Gives a new passenger twelve coupons and some used ones, so that every list has something to show. */
function welcome(customer: Customer) {
  const { known } = coupons()
  if (known.includes(customer.id)) return
  // Must come before grant: grant calls grantCoupon, which calls welcome again, and only this mark
  // stops the two from calling each other without end.
  known.push(customer.id)
  // Ten offers have this occasion; with the next two records that makes the twelve usable ones.
  grant(customer, 'welcome')
  hold(customer, 3, { couponNumber: 3 })
  hold(customer, 6)
  hold(customer, 1, { status: 4 })
  // A period of 30 days that ended three days ago, which puts the coupon in the expired list.
  hold(customer, 2, { begin: inDays(-33), end: inDays(-3) })
}

/**
 * The doubled backslash keeps a backslash and an n in the text, not a line break.
 */
const RULES = '每張訂單限用一張。\\n不可兌換現金，不設找贖。\\n訂單取消後，未過期的優惠券會退回。'

/** A held coupon as the app reads it. */
function shown(held: Held) {
  const isStore = offerOf(held.couponId)?.applicableScope === 5
  const code = `QV${held.id}`
  // The offer goes first so that the record's id replaces the offer's, which lives on as couponId.
  // An offer with id 3 held as record 5011 is shown with id 5011 and couponId 3. Only a coupon for
  // stores also gets a ticket number, here QV and the record's id.
  return {
    ...offerOf(held.couponId),
    id: held.id,
    couponId: held.couponId,
    couponNumber: held.couponNumber ?? 1,
    isPackage: held.isPackage ?? 2,
    validBeginTime: timeText(held.begin),
    validEndTime: timeText(held.end),
    ruleContent: RULES,
    ...(isStore && { ticketNo: code, ticketQrCode: code }),
  }
}
export type ShownCoupon = ReturnType<typeof shown>

/** Gives a passenger a coupon, whatever the stock: by default one that is valid from now on for 30 days. */
export function grantCoupon(
  customer: Customer,
  couponId: number,
  fields?: Partial<Pick<Held, 'couponNumber' | 'begin' | 'end' | 'isPackage'>>,
): ShownCoupon {
  // The first coupons must be there already, since the newest one is listed first.
  welcome(customer)
  return shown(hold(customer, couponId, fields))
}

/** `statusType`: 1 usable, 3 expired, 4 used */
export function heldCoupons(customer: Customer, statusType = 1): ShownCoupon[] {
  welcome(customer)
  const mine = coupons().held.filter(({ customerId }) => customerId === customer.id)
  // Used is tested before expired, so a used coupon stays in the used list after its end. Records
  // are added at the end, so reversing puts the newest first; filter and map have made a new
  // array, and the stored order stays as it is.
  return mine
    .filter((held) => (held.status === 4 ? 4 : isExpired(held) ? 3 : 1) === statusType)
    .map(shown)
    .reverse()
}

export function heldCoupon(customer: Customer, id: number): ShownCoupon | undefined {
  // Each record falls under exactly one of the three statuses, so this searches all that the
  // passenger has. The id of another passenger's coupon gives undefined.
  return [1, 3, 4].flatMap((status) => heldCoupons(customer, status)).find((coupon) => coupon.id === id)
}

/**
 * `??` matters here, since 0 is a real count: offer 18 starts with a stock of 1, and after one
 * claim the stored 0 must win over that 1.
 */
const left = (offer: Offer) => coupons().left[offer.id] ?? offer.stock ?? Infinity

/**
 * From then on this count replaces the offer's own stock, also for an offer that had no limit. 0
 * makes it sold out.
 */
export const setStock = (id: number, stock: number) => void (coupons().left[id] = stock)

function hasClaimed({ id, onceInDays }: Offer, customer: Customer): boolean {
  // An ordinary offer counts as claimed while the passenger has a usable coupon of it; used and
  // expired ones don't count.
  if (!onceInDays) return heldCoupons(customer).some(({ couponId }) => couponId === id)
  // An offer with onceInDays goes by the time of the claim, which hold stores as `begin`, and a
  // used coupon blocks a new claim too. With 7 days, a claim on the 1st at noon can be repeated
  // from the 8th at noon.
  const isRecent = ({ begin }: Held) => begin > inDays(-onceInDays)
  return coupons().held.some((held) => held.customerId === customer.id && held.couponId === id && isRecent(held))
}

/** 1 to claim, 2 claimed, 3 sold out */
export function receiveStatus(offer: Offer, customer: Customer | null): 1 | 2 | 3 {
  // Claimed goes before sold out, so the passenger who took the last coupon sees it as claimed.
  // Without a passenger only the stock decides.
  if (customer && hasClaimed(offer, customer)) return 2
  return left(offer) > 0 ? 1 : 3
}

/** An offer with its rules, as a package or the coupon chooser shows it. */
export function offerDetail(id: number) {
  const offer = offerOf(id)
  // The end time is the one that a coupon claimed at this moment would get. An unknown id gives
  // undefined.
  return offer && { ...offer, couponId: id, ruleContent: RULES, validEndTime: timeText(inDays(30)) }
}

/** Claims a coupon, or says why the passenger can't have it. */
export function claim(customer: Customer, couponId: number): string | null {
  const offer = offerOf(couponId)
  // A coupon with an occasion can be claimed only if it also has onceInDays: offer 134 can, offer
  // 21 is refused as if it didn't exist.
  if (!offer || (offer.comesWith && !offer.onceInDays)) return '優惠券不存在'
  const status = receiveStatus(offer, customer)
  if (status === 2) return '您已領取過該優惠券'
  if (status === 3) return '優惠券已搶光'
  // Offers without a stock aren't counted. The first claim writes the offer's stock less one, and
  // later claims lower the stored count.
  if (offer.stock !== undefined) coupons().left[couponId] = left(offer) - 1
  hold(customer, couponId)
  return null
}

/** The coupons that come with an order of a business, or with the first sign-in of a day. */
export function grant(customer: Customer, reason: NonNullable<Offer['comesWith']>): ShownCoupon[] {
  const { signedIn } = coupons()
  // A calendar day and not a span of 24 hours: coupons fetched at 23:50 can be fetched again after
  // midnight. Only signIn has this limit; the other occasions give new coupons at each call.
  const today = dayjs(now()).format('YYYY-MM-DD')
  if (reason === 'signIn' && signedIn[customer.id] === today) return []
  if (reason === 'signIn') signedIn[customer.id] = today
  return offers.filter(({ comesWith }) => comesWith === reason).map(({ id }) => grantCoupon(customer, id))
}

/** Uses up one of the equal coupons in a record. */
export function spend(id: number) {
  const held = coupons().held.find((one) => one.id === id)
  if (!held) return
  // A record of 3 goes to 2, then to 1, and the third use sets the status to 4 while the number
  // stays 1. An unknown id does nothing.
  if ((held.couponNumber ?? 1) > 1) held.couponNumber!--
  else held.status = 4
}

/** Gives a coupon back because its order is closed. */
export function giveBack(id: number) {
  const held = coupons().held.find((one) => one.id === id)
  // Reverses spend one step at a time: a used record becomes usable again with its number
  // unchanged, and a usable one gets one more. The end time isn't extended, so a coupon given back
  // late can be in the expired list.
  if (held?.status === 4) held.status = 1
  else if (held) held.couponNumber = (held.couponNumber ?? 1) + 1
}

/** The MOP that a coupon takes off an amount; nothing if the amount is too small. */
export function deduction(
  coupon: Pick<Offer, 'couponType' | 'discountValue' | 'fullAmount' | 'discountCapFlag' | 'discountCap'>,
  amount: number,
): number {
  // An amount equal to the threshold is enough.
  if (amount < coupon.fullAmount) return 0
  // With 0.85, a threshold of 100 and a cap of 30, an amount of 160 gives 24, while 300 would give
  // 45 and is held at 30.
  const off = coupon.couponType === 1 ? coupon.discountValue : amount * (1 - coupon.discountValue)
  // Without a cap the amount itself stands in, which limits nothing further.
  const cap = coupon.discountCapFlag === 1 ? coupon.discountCap! : amount
  // The coupon can't take off more than the price: 5 off an amount of 3 gives 3. The result is
  // rounded to cents, which also removes the small errors of the multiplication.
  return Math.round(Math.min(off, cap, amount) * 100) / 100
}
