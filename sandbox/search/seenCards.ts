/*
 * Records the cards that the app reports as seen and lists them for the steering page, with the
 * latest report on top.
 */
import type { AnchorPoint } from '../../src/common/api/purchase'
import type { Calls, List } from '../business'
import { forPassenger } from '../passengers'
import { ok, refuse } from '../reply'
import { slice } from '../world'

const seen = slice<string[]>('seenCards', () => [])
const MOST_REPORTS = 20

export const seenCards: List = {
  name: 'search.seen',
  title: 'Cards that were seen',
  lines: () => seen().map((text) => ({ text })),
}

export const seenCalls: Calls = (api) => {
  api.post(
    '/prod-api/app/life/anchor/point/anchorPointSave',
    forPassenger(async (context) => {
      const points = await context.req.json<AnchorPoint[]>()
      if (!Array.isArray(points)) return refuse(context, '參數格式有誤')
      // A report goes in front as a block and keeps its own order. The cut after it leaves the 20
      // newest cards over all reports, not 20 reports.
      seen().unshift(...points.map(({ anchorPointType, saleGoodsIds }) => `${anchorPointType} ${saleGoodsIds}`))
      seen().splice(MOST_REPORTS)
      return ok(context)
    }),
  )
}
