import { getBaseUrl } from '@/common/env'
import { locale } from '@/locale'
import { pageUrl } from '@/shell/address'
import { goWebview } from './openPages'

const openService = (more: { openType?: string }) =>
  goWebview(pageUrl(`${getBaseUrl('tolvik_h5_url')}/customerService`, { language: locale.value, ...more }))

export const contactService = () => openService({})

/** Opens the customer service from a page that a driver app may show too. */
export const goToServicePage = (isDriverApp: boolean) => openService({ openType: isDriverApp ? 'lunet' : '' })
