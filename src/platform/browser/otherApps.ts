import { parseAddress } from '../address'

/** These would run or show something in the app's own name. */
const OF_THE_BROWSER = ['javascript:', 'vbscript:', 'data:', 'blob:', 'file:', 'filesystem:', 'about:']

/** False: it is no address of another page or app. Whether an app has taken it, a browser doesn't tell. */
export function openAddress(url: string): boolean {
  const { protocol } = parseAddress(url) ?? {}
  if (!protocol || OF_THE_BROWSER.includes(protocol)) return false
  const tab = /^https?:$/.test(protocol) ? window.open(url) : null
  if (tab) tab.opener = null
  // Also a web page, when its tap is too long ago for a new tab.
  else location.assign(url)
  return true
}
