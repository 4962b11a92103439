import { linkTo } from '@/platform/host'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { hasPage } from './hasPage'
import { APP_PAGE } from './openPages'

/**
 * Opens a link that somebody else has written, such as a merchant. It counts as a link from outside, also when it was
 * copied from this app's own share sheet.
 */
export function openForeignLink(address: string) {
  const page = address.replace(linkTo(''), '')
  if (!APP_PAGE.test(page)) return navigateTo(pageUrl('/pages/webview/webview', { url: address }), true)
  return hasPage(page) && navigateTo(page, true)
}
