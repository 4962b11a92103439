import type { Id } from '@/common/api/call'
import { pageUrl } from '@/shell/address'

export const applicationUrl = (orderId: Id, lineIds: Id[], afterSaleType: string) =>
  pageUrl('/pagesMall/pages/afterSale/apply', { orderId, afterSaleGoods: lineIds.join(','), afterSaleType })

/** The address of a request's page, whose query calls the request's id `orderId`. */
export const afterSaleUrl = (requestId: Id) => pageUrl('/pagesMall/pages/afterSale/detail', { orderId: requestId })
