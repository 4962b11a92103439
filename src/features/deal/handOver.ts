import type { Id, Value } from '@/common/api/call'
import type { GoodsInfo, SaleGoodsExtent } from '@/common/api/purchase'
import { navigateTo } from '@/shell/navigation'

/** The purchase that the deal's page hands to the order confirmation. */
export type SubmitParam = Pick<SaleGoodsExtent, 'isNeedBook' | 'contactsEmail' | 'contactsCard' | 'contactsUser'> & {
  /** Empty outside flash sales. */
  flashId: Id
  /** 1 a group sale, 2 a flash sale, 3 a booth sale */
  orderType: 1 | 2 | 3
  coverImg?: string
  name?: string
  serviceNames: string
  businessId: Id
  /** Pieces a person and day, where there is a limit. */
  limitValue?: number
  /** Of today, or of the chosen day. */
  salePrice: Value
  marketPrice: Value
  appShowName: string
  saleGoodsId: Id
  goodsId: Id
  saleId: Id
  /** Only where the day is chosen at the purchase. */
  day?: string
  storeId?: Id
  storeName?: string
  useTime?: string
}

export type SubmitMessage = {
  submitParam: SubmitParam
  good: GoodsInfo['goods'] | null
  /** Today's limit is reached. */
  isLimitSale: boolean
  /** Some of the deal's coupons aren't claimed yet. */
  isWaiting: boolean
  baseExtent: SaleGoodsExtent
  saleBeginTime?: string
}

/** The confirmation's word to the deal's page. */
export const REFUSED = 'orderRefused'

/** `onRefused`: an order has failed, perhaps because the deal isn't any more what its page shows. */
export async function openConfirmation(message: SubmitMessage, onRefused: () => void): Promise<void> {
  const { channel } = await navigateTo('/pages/life/purchase/submitOrder')
  channel.on(REFUSED, onRefused)
  channel.emit('sendSubmitParam', message)
}
