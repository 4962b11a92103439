/*
 * Joins the calls, switch and lists about searching into one business, and itself answers the call
 * for a category tree.
 */
import type { Business, Calls } from '../business'
import { dealCategories } from '../deal/categories'
import { mallCategories } from '../mall/categories'
import { ok } from '../reply'
import { keywordCalls, keywordCounts, keywordSwitch } from './keywords'
import { seenCalls, seenCards } from './seenCards'

const categoryCalls: Calls = (api) => {
  api.get('/prod-api/app/life/goodsType/goodsTypeSelect', (context) => {
    // Without a `parentId` the deals' tree is meant. An unknown id, or one that isn't a number,
    // matches neither root and gives an empty list.
    const rootId = Number(context.req.query('parentId') ?? dealCategories.id)
    return ok(
      context,
      [dealCategories, mallCategories].filter(({ id }) => id === rootId),
    )
  })
}

export default {
  title: 'Looking for deals and goods',
  calls: [keywordCalls, categoryCalls, seenCalls],
  switches: [keywordSwitch],
  lists: [keywordCounts, seenCards],
} satisfies Business
