import type { Id } from '@/common/api/call'
import { pageUrl } from '@/shell/address'

export const busOrderUrl = (id: Id) => pageUrl('/pages/order/charteredBus/orderDetails', { id })
