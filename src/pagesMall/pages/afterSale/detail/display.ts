import type { MaterialOrderExpress, SaleOrderAfter } from '@/common/api/mall'
import { ORDER_AFTER_SALE_STATUS } from '@/common/const'
import { getArrayText } from '@/common/text/text'
import { AFTER, afterStatus, isReturn, isReturnByPost, isReturnToStore } from '@/features/mall/afterStatus'
import { addressText, consigneeText } from '@/features/mall/consignee'
import { t } from '@/locale'

type Request = Pick<SaleOrderAfter, 'afterType' | 'saleAfterStatus' | 'experssType' | 'checkRefundDescribe'>
type Ending = { word: string; dot: string; picture: string }

/**
 * The ways in which a request can end. One that ran out of time isn't among them, since it keeps its title and its
 * steps.
 */
const ENDINGS: Record<number, Ending> = {
  [AFTER.refunded]: {
    word: 'mall.afterSale.refundOver',
    dot: '#ffd102',
    picture: '/pagesMall/static/mall/aftersale_bg_success.png',
  },
  [AFTER.withdrawn]: {
    word: 'mall.afterSale.refundClosed',
    dot: '#939baa',
    picture: '/pagesMall/static/mall/aftersale_bg_cancel.png',
  },
  [AFTER.rejected]: {
    word: 'mall.afterSale.refundFailed',
    dot: '#f84254',
    picture: '/pagesMall/static/mall/aftersale_bg_fail.png',
  },
}

const isIn = (request: Request, ...states: number[]) => states.includes(afterStatus(request) ?? NaN)

export const endingOf = (request: Request): Ending | undefined => ENDINGS[afterStatus(request) ?? NaN]

export const headerPicture = (request?: Request) =>
  (request && endingOf(request)?.picture) ?? '/pagesMall/static/mall/aftersale_bg_info.png'

export const titleOf = (request: Request) =>
  t(
    endingOf(request)?.word ??
      (isReturn(request) ? 'mall.afterSale.refundPageTitle' : 'mall.afterSale.refundMoneyTitle'),
  )

export const canWithdraw = (request: Request) =>
  isIn(request, AFTER.refunding, AFTER.inReview, AFTER.toReturn, AFTER.sentBack)
export const isToReturn = (request: Request) => isIn(request, AFTER.toReturn)
export const hasStoreBox = (request: Request) => isReturnToStore(request) && isToReturn(request)
export const hasShipmentBox = (request: Request) =>
  isReturnByPost(request) && isIn(request, AFTER.toReturn, AFTER.sentBack)

export function stateText(request: Request, part: 'detailTitle' | 'detailTip'): string {
  const key = getArrayText(ORDER_AFTER_SALE_STATUS, afterStatus(request), part)
  return key && t(key)
}

export function tipOf(request: Request): string {
  if (isIn(request, AFTER.rejected)) return request.checkRefundDescribe ?? ''
  const tip = stateText(request, 'detailTip')
  if (hasStoreBox(request)) return tip + t('mall.afterSale.detailExperssTip.2')
  return isToReturn(request) && isReturnByPost(request) ? tip + t('mall.afterSale.detailExperssTip.1') : tip
}

export type Step = { text: string; isReached: boolean; /** The arrow before it. */ isNext: boolean }

/** The steps of a request; empty if it has none. */
export function stepsOf(request: Request): Step[] {
  if (!isReturn(request) || endingOf(request)) return []
  const isAccepted = !isIn(request, AFTER.inReview)
  const isWithSeller = isIn(request, AFTER.sentBack, AFTER.received)
  const isLastNext = isReturnByPost(request) ? isIn(request, AFTER.received) : !isReturnToStore(request)
  return [
    { text: t('mall.afterSale.sellerReview'), isReached: true, isNext: true },
    { text: t('mall.afterSale.returnGoods'), isReached: isAccepted, isNext: isAccepted },
    { text: t('mall.afterSale.sellerHandle'), isReached: isWithSeller, isNext: isWithSeller },
    { text: t('mall.afterSale.refundCompleted'), isReached: false, isNext: isLastNext },
  ]
}

export const joined = (parts: (string | null | undefined)[], between = ' ') => parts.filter(Boolean).join(between)

/** The address in the form that a courier's app can read. */
export const copiedAddress = (to: MaterialOrderExpress) => joined([addressText(to, ''), consigneeText(to)])
