import { linkTo } from '@/platform/host'
import { navigateTo, pageUrl } from '@/shell/navigation'
import { APP_PAGE } from './openPages'

/**
 * Opens a link that somebody else has written, such as a merchant. It counts as a link from outside, also when it was
 * copied from this app's own share sheet.
 */
export function openForeignLink(address: string) {
  const page = address.replace(linkTo(''), '')
  return navigateTo(APP_PAGE.test(page) ? page : pageUrl('/pages/webview/webview', { url: address }), true)
}
