import { answerOf } from '@/common/answerOf'
import { queryBenefitPackageOrder, queryTravelCharterOrderSurcharge, queryTravelInfoOrder } from '@/common/api/benefit'
import type { Id, Value } from '@/common/api/call'
import { getCouponList } from '@/common/api/coupon'
import { type MaterialSaleOrder, materialSaleOrderGetInfo, saleOrderSaleHisOrder } from '@/common/api/mall'
import { getHKMOExpressOrderInfo, pointsMallSaleOrderInfo } from '@/common/api/order'
import * as pay from '@/common/api/pay'
import { type PurchaseOrder, getLifeOrderInfo } from '@/common/api/purchase'
import { type LiveryOrder, liveryOrder } from '@/common/api/taxi'
import { getZorbOrderDetail } from '@/common/api/zorb'
import { LOG_PAGE } from '@/common/const/log'
import { HM_ORDER_STATUS, type OrderKind, PURCHASE_ORDER_STATUS as STATE, isOrderKind } from '@/common/const/order'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/loading/inTime'
import { asFromHere } from '@/common/request'
import { rethrowBug } from '@/common/rethrowBug'
import { LONGEST_WAIT, patienceNow } from '@/common/slowLine'
import { accAdd, accSub, twoDecimals } from '@/common/text/number'
import { dateFormat, momentOf } from '@/common/time/date'
import { isCancelled } from '@/features/mall/states'
import { amountAfter } from '@/features/payment/channels'
import { type ChosenCoupon, payAmount } from '@/features/payment/fare'
import { nothingToPay } from '@/features/payment/useChannels'
import type { Choice } from '@/features/payment/useCheckout'
import type { CloseTimeKey } from '@/features/payment/useClosing'
import { isPaid } from '@/features/ride/states'
import { t } from '@/locale'
import { type CashierQuery, isForPoints } from './query'

/**
 * The state of an order's payment. issuing: paid, but the vouchers are still being made. unknown: no longer unpaid, by
 * a code that the app doesn't know.
 */
export type Standing = 'unpaid' | 'issuing' | 'paid' | 'closed' | 'unknown'

/** The data that the cashier needs of an order of any kind. */
export type Bill = {
  standing: Standing
  /** The MOP after the order's own coupon and before any payment coupon. */
  amount?: Value
  /** The amount that was paid, if the order's record tells it. */
  paidAmount?: Value
  /** The time at which the time to pay begins. */
  start?: string
  subBusinessType?: string
  /** The order's own coupon, if it fits, and its discount if the query doesn't give that as `amount`. */
  orderCouponId?: Id
  couponAmount?: Value
  boundCouponId?: Id
  goodsId?: Id
  saleId?: Id
  logPage?: string
  /** The page of the member site that replaces the success view. */
  successPage?: { id: Id; orderType: 'coupon' | 'shop' }
}

export type Kind = {
  businessType?: string
  /** Missing for an order that never closes. */
  closeTime?: CloseTimeKey
  /** Loads the order. The poll uses this too. */
  check: () => Promise<Bill>
  /** Loads more data than the poll needs: further orders that are paid together, or a coupon. */
  load?: () => Promise<Bill>
  request: (choice: Choice, bill: Bill) => Promise<{ data: pay.PayConfigResult }>
  /** Loads the order once more during a press, if its amount may change while it is unpaid. */
  look?: () => Promise<Bill>
}

/** The failure for an incomplete record. It counts as a lost answer, and shows no message. */
const INCOMPLETE = { errMsg: 'request:fail incomplete', statusCode: 404 }
const POINTS_SUB_TYPES: Partial<Record<Value, string>> = {
  1: 'POINTS_MALL_COUPON',
  2: 'POINTS_MALL_SHOP',
  3: 'POINTS_MALL_SALE',
}

async function orderIn<Order>(answer: Promise<{ data: Order | null }>): Promise<Order> {
  return (await answer).data ?? Promise.reject(nothingToPay(t('payment.noOrder')))
}

type Codes = { unpaid: Value[]; closed?: Value; paid: Value[] }

const PAY_STATUS: Codes = { unpaid: [0], paid: [1] }
const COACH: Codes = {
  unpaid: [HM_ORDER_STATUS.pendingPayment],
  closed: HM_ORDER_STATUS.canceled,
  paid: [HM_ORDER_STATUS.toBeUsed, HM_ORDER_STATUS.inProgress, HM_ORDER_STATUS.completed],
}
const GOODS: Codes = { unpaid: ['UNPAID'], closed: 'CANCELED', paid: ['PAID', 'DELIVERED', 'RECEIVED', 'COMPLETED'] }
const DEAL: Codes = {
  unpaid: [STATE.submitted, STATE.submissionSuccessfully],
  closed: STATE.canceled,
  paid: [
    STATE.toBeConfirmed,
    STATE.toBeUsed,
    STATE.toBeShipped,
    STATE.toBeReceived,
    STATE.completed,
    STATE.used,
    STATE.expired,
  ],
}
const RIDE_STATES = Object.values(ORDER_STATUS)
/** A cancelled ride may cost something too. */
const FARE: Codes = { unpaid: RIDE_STATES.filter((status) => !isPaid(status)), paid: RIDE_STATES.filter(isPaid) }
const HIRE: Codes = { unpaid: [STATE.submitted], closed: STATE.canceled, paid: [STATE.toBeUsed] }

/** The state of the payment. An order without a state counts as unpaid. */
function standingOf(state: Value | null | undefined, { unpaid, closed, paid }: Codes): Standing {
  const isAmong = (codes: unknown[]) => codes.map(String).includes(String(state ?? ''))
  if (isAmong([...unpaid, ''])) return 'unpaid'
  if (isAmong([closed])) return 'closed'
  return isAmong(paid) ? 'paid' : 'unknown'
}

function dealStanding({ orderStatus, qrCodeFile, ticket }: PurchaseOrder): Standing {
  if (Number(orderStatus) === STATE.toBeUsed && !qrCodeFile && !ticket?.[0]?.confirmCode) return 'issuing'
  return standingOf(orderStatus, DEAL)
}

const lifeRequest =
  ({ orderId, orderType }: CashierQuery, businessType?: string) =>
  (choice: Choice) =>
    pay.purchasePayConfig({ ...choice, orderId, orderType, businessType })

const deal = (query: CashierQuery, businessType?: string): Kind => ({
  businessType,
  closeTime: 'saleOrderCloseTime',
  async check() {
    const order = await orderIn(getLifeOrderInfo(query.orderId))
    const { orderAmount: amount, goodsId, saleId } = order.orderGoods ?? {}
    const [standing, start, paidAmount] = [dealStanding(order), order.createTime, order.orderAmount]
    return { standing, amount, paidAmount, start, goodsId, saleId }
  },
  request: lifeRequest(query, businessType),
})

const coach = ({ orderId }: CashierQuery): Kind => ({
  businessType: 'EXPRESS',
  closeTime: 'expressOrderCloseTime',
  async check() {
    const { status, amount, createTime, orderType } = await orderIn(getHKMOExpressOrderInfo(orderId))
    return {
      standing: standingOf(status, COACH),
      amount,
      start: createTime,
      logPage: LOG_PAGE[`HKMACAO_PAYMENTORDER_${orderType}`],
    }
  },
  request: ({ payType, payCustomerCouponId, returnUrl }) =>
    pay.HkMacaoPayConfig({
      searchId: orderId,
      searchType: payType,
      search: returnUrl,
      orderType: 'HkMacao',
      businessType: 'EXPRESS',
      payCustomerCouponId,
    }),
})

const goods = (query: CashierQuery): Kind => ({
  businessType: 'ZORB',
  closeTime: 'zorbOrderCloseTime',
  async check() {
    const { status, amount, createdTime } = await orderIn(getZorbOrderDetail(query.orderId))
    const start = dateFormat(momentOf(Number(createdTime)), 'yyyy-MM-DD HH:mm:ss')
    return { standing: standingOf(status, GOODS), amount, start }
  },
  request: lifeRequest(query, 'ZORB'),
})

function fareBill({ status, orderAmount, amount }: LiveryOrder): Bill {
  return { standing: standingOf(status, FARE), amount: orderAmount, paidAmount: amount }
}

const taxi = ({ orderId, detailId, couponInfo }: CashierQuery): Kind => {
  const ask = () => orderIn(liveryOrder({ id: detailId, historyOrder: 0, showLoading: -1 }))
  const { id, amount = 0 } = couponInfo
  /** The coupon and the amount after it, as the back end last told them. The ride's page hands over the first ones. */
  let coupon: ChosenCoupon | undefined = id ? { id, amount } : undefined
  let due = couponInfo.discountAmount

  /**
   * Asks for the coupon's present discount. If the fare has changed since the last answer, the coupon may be worth
   * another amount, or fit no longer. With the same fare the known discount counts if no answer comes.
   */
  async function renewCoupon({ orderNo, orderAmount }: LiveryOrder) {
    const isSameFare = payAmount(orderAmount, coupon) === due
    const list = () => answerOf(getCouponList({ autoReceiveFlag: 1, businessType: 'CALL', orderId, orderNo }))
    try {
      const { data } = await inTime(list, isSameFare ? { patience: patienceNow(3000), isQuiet: true } : {})
      const own = data?.find((row) => row.available && String(row.id) === String(id))
      coupon = own && { id: own.id, amount: own.discountAmount }
      due = payAmount(orderAmount, coupon)
    } catch (failure) {
      rethrowBug(failure)
      if (!isSameFare) throw failure
    }
  }

  async function load(asking = ask()): Promise<Bill> {
    const renewHere = asFromHere(renewCoupon)
    const ride = await asking
    const bill = fareBill(ride)
    if (id && bill.standing === 'unpaid') await renewHere(ride)
    const left = payAmount(ride.orderAmount, coupon)
    return { ...bill, amount: left, orderCouponId: coupon?.id, couponAmount: coupon?.amount }
  }

  return {
    businessType: 'CALL',
    check: async () => fareBill(await ask()),
    load: () => load(),
    look: () => load(inTime(ask, { patience: LONGEST_WAIT })),
    request: (choice, { orderCouponId }) =>
      pay.callLiveryPayConfig({
        ...choice,
        orderId,
        orderType: 'CALL',
        businessType: 'CALL',
        orderCustomerCouponId: orderCouponId,
      }),
  }
}

const benefitPackage = (query: CashierQuery): Kind => ({
  businessType: 'BENEFIT',
  closeTime: 'saleOrderCloseTime',
  async check() {
    const { payStatus, orderAmount, orderTime } = await orderIn(queryBenefitPackageOrder(query.platformOrderId))
    return { standing: standingOf(payStatus, { unpaid: [0, 1], paid: [2] }), amount: orderAmount, start: orderTime }
  },
  request: lifeRequest(query, 'BENEFIT'),
})

const hireRequest = (choice: Choice, request: Omit<pay.PayConfigRequest, 'payType'>) =>
  pay.carOrderPay({ ...choice, ...request, payCustomerCouponId: choice.payCustomerCouponId || undefined })

const charter = ({ orderId, orderType, couponInfo }: CashierQuery): Kind => ({
  businessType: 'TRAVEL_CHARTER',
  closeTime: 'saleOrderCloseTime',
  async check() {
    const order = await orderIn(queryTravelInfoOrder(orderId))
    const { payAmount: due, userPayCouponId: boundCouponId, userCouponAmount: taken } = order
    const discount = Number(couponInfo.discount) || undefined
    return {
      standing: standingOf(order.orderStatus, HIRE),
      amount: boundCouponId
        ? accAdd(due, order.userPayCouponAmount ?? 0)
        : amountAfter(due, Number(taken) ? undefined : discount),
      couponAmount: boundCouponId ? taken : discount,
      paidAmount: due,
      start: order.orderTime,
      subBusinessType: orderType,
      boundCouponId,
    }
  },
  request: (choice) =>
    hireRequest(choice, {
      orderId,
      orderType: 'CHARTER',
      businessType: 'TRAVEL_CHARTER',
      subBusinessType: orderType,
      orderCustomerCouponId: couponInfo.id || undefined,
    }),
})

const surcharge = ({ orderId, couponInfo }: CashierQuery): Kind => ({
  businessType: 'CHARTER_SURCHARGE',
  // A link doesn't contain the time of the surcharge. The back end then says whether it can still be paid.
  closeTime: couponInfo.createTime ? 'saleOrderCloseTime' : undefined,
  async check() {
    const { payStatus, payAmount } = await orderIn(queryTravelCharterOrderSurcharge(orderId))
    const start = couponInfo.createTime
    return { standing: standingOf(payStatus, PAY_STATUS), amount: payAmount, couponAmount: undefined, start }
  },
  request: (choice) => hireRequest(choice, { orderId, orderType: 'CHARTER_SURCHARGE' }),
})

function parcelBill(order: MaterialSaleOrder): Bill {
  const payment = standingOf(order.payStatus, PAY_STATUS)
  const standing = payment !== 'paid' && isCancelled(order) ? 'closed' : payment
  return { standing, amount: twoDecimals(order.orderAmount), paidAmount: order.payAmount, start: order.orderTime }
}

const mall = ({ orderId }: CashierQuery) => ({
  businessType: 'SHOP',
  closeTime: 'saleOrderCloseTime' as const,
  request: (choice: Choice) =>
    pay.materialSaleOrderPayConfig({ ...choice, orderId, orderType: 'SHOP', businessType: 'SHOP' }),
})

const parcelForPoints = (query: CashierQuery): Kind => ({
  ...mall(query),
  closeTime: 'pointsMallSaleOrderCloseTime',
  async check() {
    const order = await orderIn(materialSaleOrderGetInfo(query.orderId))
    const successPage = Number(order.payStatus) === 1 ? ({ id: order.id, orderType: 'shop' } as const) : undefined
    return { ...parcelBill(order), successPage }
  },
})

const batch = (query: CashierQuery): Kind => ({
  ...mall(query),
  check: async () => parcelBill(await orderIn(materialSaleOrderGetInfo(query.orderId))),
  async load() {
    // Without a batch the answer would contain all the passenger's orders.
    if (!query.batchId) throw nothingToPay(t('kit.openAgain'))
    const { rows } = await saleOrderSaleHisOrder({ batchId: query.batchId })
    const own = rows?.find(({ id }) => String(id) === query.orderId)
    if (!own) throw nothingToPay(t('payment.noOrder'))
    // The sum of an incomplete batch would differ from the amount that is charged.
    if (rows.some((order) => !order.materialSaleOrderGoodsList?.length)) throw INCOMPLETE
    const lines = rows.flatMap((order) => order.materialSaleOrderGoodsList)
    const sum = lines.reduce(
      (before, line) =>
        accSub(accAdd(accAdd(before, line.totalAmount), line.postageAmount ?? 0), line.orderCouponAmount ?? 0),
      0,
    )
    return {
      ...parcelBill(own),
      start: rows[0]!.orderTime,
      amount: twoDecimals(sum),
      paidAmount: twoDecimals(rows.reduce((before, order) => accAdd(before, order.payAmount ?? order.orderAmount), 0)),
      boundCouponId: lines.findLast(({ payCouponId }) => payCouponId)?.payCouponId,
    }
  },
})

const pointsMall = ({ orderId }: CashierQuery): Kind => ({
  businessType: 'POINTS_MALL',
  closeTime: 'pointsMallSaleOrderCloseTime',
  async check() {
    const { id, payStatus, totalAmount, orderTime, orderType } = await orderIn(pointsMallSaleOrderInfo(orderId))
    return {
      standing: standingOf(payStatus, PAY_STATUS),
      amount: twoDecimals(totalAmount),
      start: orderTime,
      subBusinessType: POINTS_SUB_TYPES[orderType],
      successPage: Number(payStatus) === 1 ? { id, orderType: 'coupon' } : undefined,
    }
  },
  request: (choice, { subBusinessType }) =>
    pay.pointsMallSaleOrderPayConfig({
      ...choice,
      orderId,
      orderType: 'POINTS_MALL',
      businessType: 'POINTS_MALL',
      subBusinessType,
    }),
})

const PAYMENT_ORDER_TYPES: Record<OrderKind, (query: CashierQuery) => Kind> = {
  purchase: (query) => deal(query, 'SALE'),
  HkMacao: coach,
  ZORB: goods,
  CALL: taxi,
  Benefit: benefitPackage,
  ONEWAY: charter,
  CHARTER: charter,
  TRANSFER: charter,
  CROSSBORDER: charter,
  CHARTER_SURCHARGE: surcharge,
  SHOP: (query) => (isForPoints(query) ? parcelForPoints(query) : batch(query)),
  POINTS_MALL: pointsMall,
}

/** The way to load, pay and poll the order of a query. An unknown kind counts as a deal without a business type. */
export const kindOf = (query: CashierQuery): Kind =>
  (isOrderKind(query.orderType) ? PAYMENT_ORDER_TYPES[query.orderType] : deal)(query)
