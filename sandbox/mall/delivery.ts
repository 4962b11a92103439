/*
 * Works out postage and answers two calls about merchants: their postage settings and their
 * stores. `postageOf` depends only on the product's logistics, the quantity and the address, and
 * leaves a merchant's free-postage threshold out of account.
 */
import type { ReceiveAddress } from '../../src/common/api/mall'
import type { Calls } from '../business'
import { placeOf, shownStore, stores } from '../deal/stores'
import { lacking, ok, refuseLacking } from '../reply'
import { type Product, businessConfigOf } from './catalogue'

/** The postage for so many pieces to an address. Nothing if they aren't mailed there. */
export function postageOf({ deliveryType, logistics }: Product, quantity: number, address: ReceiveAddress) {
  if (deliveryType === 2 || !logistics) return undefined
  const reaches = (codes: string[] = []) => codes.includes(address.provinceCode) || codes.includes(address.cityCode)
  // The free regions are tried first, so they win over the paying ones. Here 0 means free, while
  // undefined means not mailed, and callers must keep the two apart.
  if (reaches(logistics.freeAdminCodes)) return 0
  if (!reaches(logistics.payAdminCodes)) return undefined
  const { payType, startGoodsNumber = 0, startAmount = 0, addGoodsNumber, addAmount = 0 } = logistics
  // Started blocks count in full: with 2 pieces in the base price and blocks of 3, 6 pieces need
  // ceil(4 / 3) = 2 blocks. Without a block size nothing is added.
  const blocks = addGoodsNumber ? Math.ceil(Math.max(0, quantity - startGoodsNumber) / addGoodsNumber) : 0
  return payType === 1 ? startAmount + blocks * addAmount : 0
}

export const deliveryCalls: Calls = (api) => {
  api.get('/prod-api/app/bizLifeMaterialBusinessConfig/listByBusinessId', (context) => {
    const ids = context.req.query('businessIds')
    return ids ? ok(context, ids.split(',').map(Number).map(businessConfigOf)) : refuseLacking(context, 'businessIds')
  })

  // The merchant's stores, the nearest first; null for a merchant without one.
  api.get('/prod-api/app/life/store/selectByBusinessId', (context) => {
    const query = context.req.query()
    if (lacking(query, ['businessId'])) return refuseLacking(context, 'businessId')
    const found = stores
      .filter(({ businessId }) => businessId === Number(query.businessId))
      .map((store) => shownStore(store, placeOf(query)))
      .sort((one, other) => (one.distance ?? 0) - (other.distance ?? 0))
    return ok(context, found.length > 0 ? found : null)
  })
}
