/*
 * Answers the product list, the suggestions of names and the look-up of a product's merchant. The
 * first two draw on `listedProducts`, the last on `productOf`.
 */
import type { Calls } from '../business'
import { ok, pageOf, refuse, rows } from '../reply'
import { isNamed, suggestions } from '../search/keywords'
import { NO_SUCH_PRODUCT, listedProducts, productOf, shownMerchant, shownRow } from './catalogue'
import { shelvesOfType } from './categories'

export const listCalls: Calls = (api) => {
  api.get('/prod-api/app/bizLifeMaterialSale/list', (context) => {
    const { saleName = '', typeId, businessId } = context.req.query()
    // The filters add up. A missing or empty `typeId` or `businessId` lets every product through.
    const found = listedProducts().filter(
      (product) =>
        isNamed(product.name, saleName) &&
        (!typeId || shelvesOfType(typeId).includes(product.shelf)) &&
        (!businessId || product.businessId === Number(businessId)),
    )
    // The total is counted before the page is cut, so it covers all matches.
    return rows(context, pageOf(context, found).map(shownRow), found.length)
  })

  api.get('/prod-api/app/bizLifeMaterialSale/listSaleNameByKeyword', suggestions(listedProducts))

  // This call also answers for a withdrawn product.
  api.get('/prod-api/app/life/business/selectInfoBySaleId/:id', (context) => {
    const product = productOf(context.req.param('id'))
    return product ? ok(context, { base: shownMerchant(product.businessId) }) : refuse(context, NO_SUCH_PRODUCT)
  })
}
