/*
 * Makes sample requests in the various states by playing out how they get there, instead of
 * writing the state directly. `sampleAfterSale` places a paid order in the past, hands the goods
 * over if they are to be returned, opens the request, and then runs the steps of a story in turn.
 * The steps work on the same request, so their order matters: goods can be posted only after the
 * return was accepted.
 */
import { DAY, HOUR, MINUTE, now } from '../clock'
import { registerFile } from '../files/files'
import type { Customer } from '../passengers'
import {
  type AfterSale,
  REFUND,
  RETURN,
  STATE,
  acceptReturn,
  approve,
  closeUnreturned,
  mostOf,
  moveTo,
  openRequest,
  postBack,
  reject,
} from './afterSales'
import { handOver, ship } from './orders'
import { type Sample, sampleParcel } from './orderSamples'

export const OBJECTION = '商品已開封食用，影響二次銷售，恕未能退款。如有疑問請聯絡客服。'

type Step = (request: AfterSale, at: number) => void
const post: Step = (request, at) => postBack(request, { expressName: '濠江速遞', expressNo: 'HK853007731MO' }, at)
const receive: Step = (request, at) => moveTo(request, STATE.received, at)

/**
 * `daysOld` is the age of the request, not of the order. `sample` says what is special about the
 * order.
 */
type Story = { afterType: number; steps: Step[]; daysOld: number; sample?: Sample }

/** The steps by which a request reaches each state, the youngest first. */
export const STORIES = {
  refunding: { afterType: REFUND, steps: [], daysOld: 0 },
  inReview: { afterType: RETURN, steps: [], daysOld: 0.2 },
  toPost: { afterType: RETURN, steps: [acceptReturn], daysOld: 1 },
  toStore: { afterType: RETURN, steps: [acceptReturn], daysOld: 2, sample: { pickup: true } },
  posted: { afterType: RETURN, steps: [acceptReturn, post], daysOld: 3, sample: { points: 'and cash' } },
  received: { afterType: RETURN, steps: [acceptReturn, post, receive], daysOld: 4 },
  refunded: { afterType: REFUND, steps: [(request, at) => approve(request, request.amount * 0.8, at)], daysOld: 5 },
  withdrawn: {
    afterType: REFUND,
    steps: [(request, at) => moveTo(request, STATE.withdrawn, at)],
    daysOld: 6,
    sample: { points: 'only', pickup: true },
  },
  rejected: { afterType: RETURN, steps: [(request, at) => reject(request, OBJECTION, at)], daysOld: 7 },
  overdue: { afterType: RETURN, steps: [acceptReturn, closeUnreturned], daysOld: 8 },
} satisfies Record<string, Story>

/**
 * Places a new order with a request in this state: for the money of all its lines, or for a return of the first line.
 */
export function sampleAfterSale(passenger: Customer, story: Story, sample: Sample = {}): AfterSale {
  const { afterType, steps, daysOld } = story
  const isReturn = afterType === RETURN
  // The ten minutes put even a story of 0 days a little into the past.
  const askedAt = now() - daysOld * DAY - 10 * MINUTE
  // The order is three days older than its request: for `refunded` that makes 8 days and 10
  // minutes. The caller's fields win over those of the story, and both over this age.
  const order = sampleParcel(passenger, 'paid', { age: now() - askedAt + 3 * DAY, ...story.sample, ...sample })
  // Two days before the request, thus a day after the order. It must come before `openRequest`,
  // because a return needs goods that have been sent.
  if (isReturn) (order.detail.pickup ? handOver : ship)(order, askedAt - 2 * DAY)

  // An end of undefined keeps all the lines.
  const lines = order.detail.materialSaleOrderGoodsList.slice(0, isReturn ? 1 : undefined)
  const lineIds = lines.map(({ id }) => String(id))
  // For a refund this is false, and spreading false below adds nothing.
  const evidence = isReturn && {
    describe: '收到時外盒已壓扁，裏面也有損壞，請看照片。',
    photos: lines[0]!.goodsFileIdsUrl.map((url) => registerFile(url)),
  }
  const wish = { afterType, lineIds, reason: isReturn ? '包裝或商品破損' : '不想要了', amount: mostOf(order, lineIds) }
  const request = openRequest(order, { ...wish, ...evidence }, askedAt)
  // Steps follow at 5, 10 and 15 hours after the request. A story must be old enough to hold them,
  // or they would lie in the future: `received` has three steps and 4 days.
  for (const [place, step] of steps.entries()) step(request, askedAt + (place + 1) * 5 * HOUR)
  return request
}

export function placeAfterSales(passenger: Customer) {
  for (const story of Object.values(STORIES)) sampleAfterSale(passenger, story)
}
