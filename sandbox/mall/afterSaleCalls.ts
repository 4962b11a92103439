/*
 * Answers the phone's calls about after-sale requests. For a new one, `wishOf` reads the body into
 * a `Wish`, then `refusalOfOrder` judges the order and `refusalOfWish` the lines and the amount;
 * only if none objects does `openRequest` create it. The calls that change a request share
 * `changing`, which finds it and runs a step. In all of these a returned text is the refusal to
 * show, and undefined means that there is no objection.
 */
import type { Context } from 'hono'
import type { Calls } from '../business'
import { DAY, now } from '../clock'
import { keyedSetting } from '../config/settings'
import { fileOf } from '../files/files'
import { NO_SUCH_ORDER } from '../order/book'
import { type Customer, forPassenger } from '../passengers'
import { bodyOf, lacking, ok, pageOf, refuse, refuseLacking, rows } from '../reply'
import {
  type AfterSale,
  REFUND,
  RETURN,
  STATE,
  type Wish,
  afterSales,
  isWithdrawable,
  linesOf,
  mostOf,
  moveTo,
  openRequest,
  postBack,
  shownAfterSale,
} from './afterSales'
import { type MallOrder, mallOrders, shownParcel } from './orders'

const AFTER_SALES = '/prod-api/app/bizLifeMaterialSaleOrderAfter'
const NO_SUCH_REQUEST = '售後單不存在'
const [LONGEST_TEXT, MOST_PHOTOS] = [400, 9]

type Fields = Record<string, string | number | undefined>

/**
 * '12,13' becomes two ids. Empty or absent input must give an empty list, because splitting ''
 * would yield one empty id.
 */
const idsOf = (joined: unknown) => (joined ? String(joined).split(',') : [])
const requestOf = (id: unknown, passenger: Customer) =>
  afterSales(passenger).find((request) => String(request.id) === String(id))

function refusalOfOrder(order: MallOrder): string | undefined {
  if (!order.payment || !shownParcel(order).refundFlag) return '該訂單不支持申請售後'
  // Reads the number at the start of the setting and ignores any text after it.
  const days = Number.parseFloat(String(keyedSetting('shop.after.prohibit')))
  // With a setting of 7, an order finished on the 1st at noon is refused from the 8th at noon.
  // While `finishedAt` is unset the sum is NaN, the comparison is false, and the order isn't too
  // late.
  if (order.detail.finishedAt! + days * DAY <= now()) return '已超過售後申請期限'
}

function refusalOfWish(order: MallOrder, { afterType, lineIds, amount, describe = '' }: Wish): string | undefined {
  const lines = linesOf(order, lineIds)
  // An id that isn't in the order, or is named twice, leaves the counts unequal.
  if (lines.length !== lineIds.length) return '售後商品不存在'
  // A line without a request gives NaN, which compares as false and passes. States numbered above
  // `STATE.refunded` don't block a new request; those up to it do.
  if (lines.some(({ saleOrderAfter }) => Number(saleOrderAfter?.saleAfterStatus) <= STATE.refunded))
    return '該商品已申請售後，請勿重複提交'
  // Also catches a type that wasn't a number, which `wishOf` passes on as NaN.
  if (afterType !== REFUND && afterType !== RETURN) return '售後類型有誤'
  if (afterType === RETURN && order.detail.sentAt === undefined) return '尚未發貨或提貨，只能申請退款'
  if (amount > mostOf(order, lineIds)) return '退款金額超過可退金額'
  // Spreading counts code points, so an emoji such as 😀 counts as one and not as two.
  if ([...describe].length > LONGEST_TEXT) return '補充描述過長'
}

/** The request in a body, or the fault in its form. */
function wishOf(body: Fields, order: MallOrder, passenger: Customer): Wish | string {
  const fileIds = idsOf(body.refundFileIds)
  const photos = fileIds.flatMap((id) => fileOf(id, passenger) ?? [])
  // A file that isn't found drops out above, so fewer photos than ids means that some id was
  // wrong.
  if (photos.length < fileIds.length || photos.length > MOST_PHOTOS) return '憑證照片有誤'
  // Allows no sign, no exponent and at most two decimals: 12, 12.5 and 12.50 pass, while -1, 1e3
  // and 12.345 don't.
  if (!/^\d+(\.\d{1,2})?$/.test(String(body.refundAmount))) return '退款金額有誤'
  // The body must name exactly the points that were paid, even when only some lines are to be
  // refunded. Absent counts as 0 on both sides.
  if (Number(body.refundPoint ?? 0) !== (order.detail.payPoints ?? 0)) return '退回積分有誤'
  return {
    afterType: Number(body.afterType),
    lineIds: idsOf(body.saleOrderGoodsIds),
    reason: String(body.refundReason),
    amount: Number(body.refundAmount),
    describe: String(body.refundDescribe ?? ''),
    photos,
  }
}

const add = forPassenger(async (context: Context, passenger) => {
  const body = await bodyOf<Fields>(context)
  const missing = lacking(body, ['orderId', 'saleOrderGoodsIds', 'afterType', 'refundReason', 'refundAmount'])
  if (missing) return refuseLacking(context, missing)
  const order = mallOrders.find(body.orderId, passenger)
  if (!order) return refuse(context, NO_SUCH_ORDER)
  const wish = wishOf(body, order, passenger)
  if (typeof wish === 'string') return refuse(context, wish)
  const refusal = refusalOfOrder(order) ?? refusalOfWish(order, wish)
  // The id of the new request travels in `msg`, as text.
  return refusal ? refuse(context, refusal) : context.json({ code: 200, msg: String(openRequest(order, wish).id) })
})

/** Answers a call that changes the passenger's request with the body's `id`. The step may refuse. */
const changing = (needs: string[], step: (request: AfterSale, body: Fields) => string | undefined) =>
  forPassenger(async (context: Context, passenger) => {
    const body = await bodyOf<Fields>(context)
    const missing = lacking(body, ['id', ...needs])
    if (missing) return refuseLacking(context, missing)
    const request = requestOf(body.id, passenger)
    const objection = request ? step(request, body) : NO_SUCH_REQUEST
    return objection ? refuse(context, objection) : ok(context)
  })

/**
 * `void` drops what `moveTo` returns, since `changing` would take a value there for a refusal.
 */
const withdraw = changing([], (request) =>
  isWithdrawable(request) ? void moveTo(request, STATE.withdrawn) : '售後狀態已變更，無法撤銷',
)

const submitExpress = changing(['expressName', 'expressNo'], (request, { expressName, expressNo }) => {
  if (request.state !== STATE.toPost) return '售後狀態已變更，無法填寫物流信息'
  postBack(request, { expressName: String(expressName), expressNo: String(expressNo) })
})

export const afterSaleCalls: Calls = (api) => {
  api.get(
    `${AFTER_SALES}/list`,
    forPassenger((context, passenger) => {
      const missing = lacking(context.req.query(), ['pageNum', 'pageSize'])
      // The whole list is needed even for one page, because its length is sent along as the total.
      const found = afterSales(passenger)
      return missing
        ? refuseLacking(context, missing)
        : rows(context, pageOf(context, found).map(shownAfterSale), found.length)
    }),
  )
  api.get(
    `${AFTER_SALES}/getInfo/:id`,
    forPassenger((context, passenger) => {
      const request = requestOf(context.req.param('id'), passenger)
      return request ? ok(context, shownAfterSale(request)) : refuse(context, NO_SUCH_REQUEST)
    }),
  )
  api.post(`${AFTER_SALES}/add`, add)
  api.put(`${AFTER_SALES}/cancelAfter`, withdraw)
  api.put(`${AFTER_SALES}/submitExpress`, submitExpress)
}
