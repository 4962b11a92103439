import { getBaseUrl } from '@/common/env'
import { locale } from '@/locale'
import { pageUrl } from '@/shell/address'
import { goWebview } from './openPages'

export const contactService = () =>
  goWebview(pageUrl(`${getBaseUrl('tolvik_h5_url')}/customerService`, { language: locale.value }))
