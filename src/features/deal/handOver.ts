import type { Id, Value } from '@/common/api/call'
import type { GoodsInfo, SaleGoodsExtent } from '@/common/api/purchase'
import { navigateTo } from '@/shell/navigation'

/** The purchase that a deal's page hands to the order confirmation. */
export type SubmitParam = Pick<SaleGoodsExtent, 'isNeedBook' | 'contactsEmail' | 'contactsCard' | 'contactsUser'> & {
  /** Empty if the deal isn't in a flash sale. */
  flashId: Id
  /** 1 a group sale, 2 a flash sale, 3 a booth sale */
  orderType: 1 | 2 | 3
  coverImg?: string
  name?: string
  serviceNames: string
  businessId: Id
  /** The number of pieces for each person and day, if there is a limit. */
  limitValue?: number
  /** The price of today, or of the chosen day. */
  salePrice: Value
  marketPrice: Value
  appShowName: string
  saleGoodsId: Id
  goodsId: Id
  saleId: Id
  /** Given only if the day is chosen when buying. */
  day?: string
  storeId?: Id
  storeName?: string
  useTime?: string
}

export type SubmitMessage = {
  submitParam: SubmitParam
  good: GoodsInfo['goods'] | null
  /** The passenger has reached today's limit. */
  isLimitSale: boolean
  /** The passenger hasn't claimed all of the deal's coupons yet. */
  isWaiting: boolean
  baseExtent: SaleGoodsExtent
  saleBeginTime?: string
}

/** The message of the confirmation to the deal's page after a refusal. */
export const REFUSED = 'orderRefused'

/** Opens the order confirmation. `onRefused` is called when an order has failed, since the deal may have changed. */
export async function openConfirmation(message: SubmitMessage, onRefused: () => void): Promise<void> {
  const { channel } = await navigateTo('/pages/life/purchase/submitOrder')
  channel.on(REFUSED, onRefused)
  channel.emit('sendSubmitParam', message)
}
