import type { Id } from '@/common/api/call'
import { getBaseUrl } from '@/common/env'
import { goWebview } from '@/common/util/openPages'
import { locale } from '@/locale'
import { pageUrl } from '@/shell/address'

export const busOrderUrl = (id: Id) => pageUrl('/pages/order/charteredBus/orderDetails', { id })

export const contactService = () =>
  goWebview(pageUrl(`${getBaseUrl('tolvik_h5_url')}/customerService`, { language: locale.value }))
