import dayjs from 'dayjs'
import { DAY, now, timeText } from '../clock'
import type { Customer } from '../passengers'
import { slice } from '../world'

/** What the operator gives away. */
export type Offer = {
  id: number
  couponName: string
  /** 1 an amount off, 2 a share of the price */
  couponType: 1 | 2
  discountValue: number
  fullAmount: number
  discountCapFlag?: 1
  discountCap?: number
  /** 1 everywhere, 2 some businesses, 3 some goods, 4 some payment channels, 5 some stores */
  applicableScope: 1 | 2 | 3 | 4 | 5
  applicableValue?: string
  subApplicableValue?: string
  /** Of a payment coupon: 0 any order, 1 some businesses, 2 some goods, 3 some merchants */
  limitFlag?: 0 | 1 | 2 | 3
  limitBusiness?: string
  limitSubBusiness?: string
  /** How many are left; without a number they last. */
  stock?: number
  /** Not in the coupon centre: it comes with a sign-in, an order or the banks' promotion. */
  comesWith?: 'signIn' | 'CALL' | 'SALE' | 'SHOP' | 'promotion'
}

export const PAYMENT_SCOPE = 4

/** Whether a coupon's list of businesses or channels has this one. */
export const names = (list: string | undefined, code: string) => (list ?? '').split(',').includes(code)

/** A coupon in a passenger's hands. `status`: 1 usable, 4 used; it expires by itself. */
type Held = {
  id: number
  customerId: number
  couponId: number
  status: 1 | 4
  begin: number
  end: number
  couponNumber?: number
}

// prettier-ignore
export const offers: readonly Offer[] = [
  { id: 1, couponName: '雨天出行券', couponType: 1, discountValue: 10, fullAmount: 50, applicableScope: 2, applicableValue: 'CALL' },
  { id: 2, couponName: '港澳快線八五折券', couponType: 2, discountValue: 0.85, fullAmount: 100, discountCapFlag: 1, discountCap: 30, applicableScope: 2, applicableValue: 'EXPRESS' },
  { id: 3, couponName: '全平台通用券', couponType: 1, discountValue: 5, fullAmount: 0, applicableScope: 1 },
  { id: 4, couponName: '葡式下午茶雙人套餐專享券', couponType: 1, discountValue: 20, fullAmount: 160, applicableScope: 3, applicableValue: 'SALE' },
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
  { id: 21, couponName: '每日登錄禮：電召的士券', couponType: 1, discountValue: 8, fullAmount: 40, applicableScope: 2, applicableValue: 'CALL', comesWith: 'signIn' },
  { id: 22, couponName: '每日登錄禮：團購九折券', couponType: 2, discountValue: 0.9, fullAmount: 60, applicableScope: 3, comesWith: 'signIn' },
  { id: 31, couponName: '下一程優惠券', couponType: 1, discountValue: 5, fullAmount: 30, applicableScope: 2, applicableValue: 'CALL', comesWith: 'CALL' },
  { id: 32, couponName: '團購回頭客券', couponType: 2, discountValue: 0.88, fullAmount: 100, applicableScope: 3, comesWith: 'SALE' },
  { id: 33, couponName: '商城回頭客券', couponType: 1, discountValue: 15, fullAmount: 150, applicableScope: 2, applicableValue: 'SHOP', comesWith: 'SHOP' },
  { id: 41, couponName: '中銀支付立減', couponType: 1, discountValue: 5, fullAmount: 0, applicableScope: 4, applicableValue: 'BOC_ONLINE', comesWith: 'promotion' },
  { id: 42, couponName: '中銀及工銀滿額減', couponType: 1, discountValue: 20, fullAmount: 150, applicableScope: 4, applicableValue: 'BOC_ONLINE,ICBC_ONLINE', comesWith: 'promotion' },
  { id: 43, couponName: '大豐銀行請你搭的士', couponType: 1, discountValue: 49.95, fullAmount: 50, applicableScope: 4, applicableValue: 'TAIFUNG_ONLNE', limitFlag: 1, limitBusiness: 'CALL', comesWith: 'promotion' },
]

const coupons = slice('heldCoupons', () => ({
  lastId: 5000,
  held: [] as Held[],
  left: {} as Record<number, number>,
  known: [] as number[],
  signedIn: {} as Record<number, string>,
}))

const inDays = (days: number) => now() + days * DAY
const offerOf = (id: number) => offers.find((offer) => offer.id === id)
const isExpired = ({ end }: Held) => end < now()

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

/** A new passenger starts with a few, so that every list has something to show. */
function welcome(customer: Customer) {
  const { known } = coupons()
  if (known.includes(customer.id)) return
  known.push(customer.id)
  hold(customer, 3, { couponNumber: 3 })
  hold(customer, 6)
  hold(customer, 1, { status: 4 })
  hold(customer, 2, { begin: inDays(-40), end: inDays(-10) })
}

const RULES = '每張訂單限用一張。\\n不可兌換現金，不設找贖。\\n訂單取消後，未過期的優惠券會退回。'

/** A held coupon as the app reads it. */
function shown(held: Held) {
  const isStore = offerOf(held.couponId)?.applicableScope === 5
  const code = `QV${held.id}`
  return {
    ...offerOf(held.couponId),
    id: held.id,
    couponId: held.couponId,
    couponNumber: held.couponNumber ?? 1,
    validBeginTime: timeText(held.begin),
    validEndTime: timeText(held.end),
    ruleContent: RULES,
    ...(isStore && { ticketNo: code, ticketQrCode: code }),
  }
}
export type ShownCoupon = ReturnType<typeof shown>

/** `statusType`: 1 usable, 3 expired, 4 used */
export function heldCoupons(customer: Customer, statusType = 1): ShownCoupon[] {
  welcome(customer)
  const mine = coupons().held.filter(({ customerId }) => customerId === customer.id)
  return mine
    .filter((held) => (held.status === 4 ? 4 : isExpired(held) ? 3 : 1) === statusType)
    .map(shown)
    .reverse()
}

export function heldCoupon(customer: Customer, id: number): ShownCoupon | undefined {
  return [1, 3, 4].flatMap((status) => heldCoupons(customer, status)).find((coupon) => coupon.id === id)
}

const left = (offer: Offer) => coupons().left[offer.id] ?? offer.stock ?? Infinity

/** 1 to claim, 2 claimed, 3 sold out */
export function receiveStatus(offer: Offer, customer: Customer | null): 1 | 2 | 3 {
  if (customer && heldCoupons(customer).some(({ couponId }) => couponId === offer.id)) return 2
  return left(offer) > 0 ? 1 : 3
}

/** An offer with its rules, as a package or the chooser opens it. */
export function offerDetail(id: number) {
  const offer = offerOf(id)
  return offer && { ...offer, couponId: id, ruleContent: RULES, validEndTime: timeText(inDays(30)) }
}

/** Tells why not, when the passenger can't have it. */
export function claim(customer: Customer, couponId: number): string | null {
  const offer = offerOf(couponId)
  if (!offer || offer.comesWith) return '優惠券不存在'
  const status = receiveStatus(offer, customer)
  if (status === 2) return '您已領取過該優惠券'
  if (status === 3) return '優惠券已搶光'
  if (offer.stock !== undefined) coupons().left[couponId] = left(offer) - 1
  hold(customer, couponId)
  return null
}

/** What an order of a business, or the first sign-in of a day, brings. */
export function grant(customer: Customer, reason: NonNullable<Offer['comesWith']>): ShownCoupon[] {
  const { signedIn } = coupons()
  const today = dayjs(now()).format('YYYY-MM-DD')
  if (reason === 'signIn' && signedIn[customer.id] === today) return []
  if (reason === 'signIn') signedIn[customer.id] = today
  return offers.filter(({ comesWith }) => comesWith === reason).map(({ id }) => shown(hold(customer, id)))
}

/** A payment has used one of a held coupon. */
export function spend(id: number) {
  const held = coupons().held.find((one) => one.id === id)
  if (!held) return
  if ((held.couponNumber ?? 1) > 1) held.couponNumber!--
  else held.status = 4
}

/** MOP off an amount; nothing below the threshold. */
export function deduction(
  coupon: Pick<Offer, 'couponType' | 'discountValue' | 'fullAmount' | 'discountCapFlag' | 'discountCap'>,
  amount: number,
): number {
  if (amount < coupon.fullAmount) return 0
  const off = coupon.couponType === 1 ? coupon.discountValue : amount * (1 - coupon.discountValue)
  const cap = coupon.discountCapFlag === 1 ? coupon.discountCap! : amount
  return Math.round(Math.min(off, cap, amount) * 100) / 100
}
