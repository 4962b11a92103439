/*
 * Lets a tester play the seller in after-sale cases. Some buttons move a waiting request one step
 * on, others place an order with a request in a chosen state, and a list shows the requests there
 * are. The steps are the functions of `afterSales` that the samples use as well, so both obey the
 * same rules. A press returns the page to open next.
 */
import type { Button, List } from '../business'
import { now } from '../clock'
import { bodyOf } from '../reply'
import {
  type AfterSale,
  RETURN,
  STATE,
  acceptReturn,
  afterSales,
  approve,
  awaitsMoney,
  awaitsReceipt,
  awaitsReturn,
  awaitsReview,
  closeUnreturned,
  isUndecided,
  moveTo,
  orderOf,
  reject,
} from './afterSales'
import { OBJECTION, STORIES, placeAfterSales, sampleAfterSale } from './afterSaleSamples'
import { type Sample, type Stage, sampleParcel } from './orderSamples'

/**
 * The page's parameter is called `orderId`, but it carries the id of the request.
 */
const pageOf = ({ id }: AfterSale) => `/pagesMall/pages/afterSale/detail?orderId=${id}`

/** A button that takes a step with the passenger's newest request that waits for it. */
const stepButton = (
  name: string,
  title: string,
  waits: (request: AfterSale) => boolean,
  step: (request: AfterSale) => void,
): Button => ({
  name: `afterSale.${name}`,
  title,
  press(passenger) {
    // Takes the first match, so it relies on `afterSales` giving the newest first.
    const request = afterSales(passenger).find(waits)
    // With nothing waiting, the press changes nothing and opens no page.
    if (!request) return
    step(request)
    return pageOf(request)
  },
})

/**
 * The deadline must be moved first: `closeUnreturned` isn't told which request is meant and has to
 * find it by its `returnBy`.
 */
function letDeadlinePass(request: AfterSale) {
  request.returnBy = now()
  closeUnreturned()
}

/**
 * Keyed by the stories, so a new story without a title here doesn't compile.
 */
const TITLES: Record<keyof typeof STORIES, string> = {
  refunding: 'money back, undecided',
  inReview: 'a return in review',
  toPost: 'to be posted back',
  toStore: 'to be brought to the store',
  posted: 'posted back',
  received: 'back with the seller',
  refunded: 'refunded in part',
  withdrawn: 'withdrawn',
  rejected: 'rejected',
  overdue: 'not returned in time',
}

/** A test may send fields of the order's `Sample` along. */
const sampleButtons = Object.entries(STORIES).map(([name, story]): Button => ({
  name: `afterSale.${name}`,
  title: `A request: ${TITLES[name as keyof typeof STORIES]}`,
  // Fields sent in the body win over those of the story, because `sampleAfterSale` spreads them
  // last.
  press: async (passenger, context) => pageOf(sampleAfterSale(passenger, story, await bodyOf<Sample>(context))),
}))

/**
 * `stepButton` calls a step with the request alone, so `approve` gets no amount when passed
 * directly. The button for half passes one: of 268 asked for, 134 is approved.
 */
export const afterSaleButtons: Button[] = [
  stepButton('accept', 'The seller accepts a return', awaitsReview, acceptReturn),
  stepButton('receive', 'The seller gets the goods back', awaitsReceipt, (request) => moveTo(request, STATE.received)),
  stepButton('approve', 'The seller approves a refund', awaitsMoney, approve),
  stepButton('approveHalf', 'The seller approves half the amount', awaitsMoney, (request) =>
    approve(request, request.amount / 2),
  ),
  stepButton('reject', 'The seller rejects a request', isUndecided, (request) => reject(request, OBJECTION)),
  stepButton('deadline', 'The time to return goods runs out', awaitsReturn, letDeadlinePass),
  {
    name: 'afterSale.samples',
    title: 'After-sale requests in every state',
    press(passenger) {
      placeAfterSales(passenger)
      return '/pages/order/index?type=SHOP&searchStatus=AFTER'
    },
  },
  {
    name: 'afterSale.apply',
    title: 'Apply for a refund of a shipped order',
    async press(passenger, context) {
      // Separates the stage from the other fields, which go to `sampleParcel` as the sample.
      // Without a stage in the body the order is a sent one.
      const { stage = 'sent', ...sample } = await bodyOf<Sample & { stage: Stage }>(context)
      const { id, detail } = sampleParcel(passenger, stage, sample)
      // All lines of the order are applied for; ids 7 and 8 end up as `afterSaleGoods=7,8`.
      const lineIds = detail.materialSaleOrderGoodsList.map((line) => line.id)
      return `/pagesMall/pages/afterSale/apply?orderId=${id}&afterSaleGoods=${lineIds.join()}&afterSaleType=1`
    },
  },
  ...sampleButtons,
]

function lineOf(request: AfterSale) {
  const { afterType, amount, reason, describe, photos = [], shipment, state } = request
  // A fact that doesn't apply is false, undefined or empty, and the filter below drops it together
  // with its separator. The template joins photo ids with commas, as in `photos 3,4`.
  const facts = [
    orderOf(request).number,
    afterType === RETURN ? 'return' : 'refund',
    `MOP ${amount.toFixed(2)}`,
    reason,
    describe,
    photos.length > 0 && `photos ${photos.map(({ id }) => id)}`,
    shipment && `${shipment.expressName} ${shipment.expressNo}`,
    `state ${state}`,
  ]
  return { text: facts.filter(Boolean).join(' · '), open: pageOf(request) }
}

export const afterSaleList: List = {
  name: 'afterSale.requests',
  title: 'After-sale requests',
  // Called without a passenger, unlike in the step buttons, so the list isn't narrowed to one.
  lines: () => afterSales().map(lineOf),
}
