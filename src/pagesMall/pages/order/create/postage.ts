import type { LogisticsConfig, MaterialBusinessConfig, ReceiveAddress } from '@/common/api/mall'
import { isCode, isOn } from '@/common/text/codes'
import { accAdd, accMul } from '@/common/text/number'
import { sumOf } from '@/features/mall/price'
import { type OrderLine, PICKUP } from './groups'

export type Destination = Partial<Pick<ReceiveAddress, 'provinceCode' | 'cityCode'>>
type Parcel = Pick<OrderLine, 'quantity' | 'logisticsConfig'>

const isAmong = (codes: string[] | undefined, { provinceCode, cityCode }: Destination = {}) =>
  [cityCode, provinceCode].some((code) => code && codes?.map(String).includes(String(code)))

export function isSupportAddress(line: Pick<OrderLine, 'deliveryType' | 'logisticsConfig'>, address?: Destination) {
  const { freeAdminCodes, payAdminCodes } = line.logisticsConfig ?? {}
  return !isCode(line.deliveryType, PICKUP) && (isAmong(freeAdminCodes, address) || isAmong(payAdminCodes, address))
}

/** The postage by the number of pieces. If the size of the further steps is missing, only the first charge counts. */
function chargeByCount({ startGoodsNumber, startAmount, addGoodsNumber, addAmount }: LogisticsConfig, pieces: number) {
  const further = Math.max(0, pieces - Number(startGoodsNumber ?? 0))
  const blocks = Number(addGoodsNumber) > 0 ? Math.ceil(further / Number(addGoodsNumber)) : 0
  return accAdd(startAmount ?? 0, accMul(blocks, addAmount ?? 0))
}

function postageOfLine({ logisticsConfig: config, quantity }: Parcel, address?: Destination) {
  if (!config || isAmong(config.freeAdminCodes, address)) return 0
  return isAmong(config.payAdminCodes, address) && isOn(config.payType) ? chargeByCount(config, quantity) : 0
}

/**
 * The postage of one merchant's mailed lines, each with its own first charge. `goodsValue` is the price before the
 * coupon.
 */
export function computeBusinessPostageAmount(
  lines: Parcel[],
  { address, goodsValue, config }: { address?: Destination; goodsValue: string; config?: MaterialBusinessConfig },
): string {
  const isWaived = isOn(config?.freePostageFlag) && Number(goodsValue) >= Number(config?.freePostageThreshold ?? 0)
  return sumOf(isWaived ? [] : lines.map((line) => postageOfLine(line, address)))
}
