import { parseAddress } from '../address'

/** Schemes that would run a script or show a page in the app's own name. */
const OF_THE_BROWSER = ['javascript:', 'vbscript:', 'data:', 'blob:', 'file:', 'filesystem:', 'about:']

/**
 * Gives false for a text that isn't the address of another page or app. A browser doesn't tell whether an app has
 * opened it.
 */
export function openAddress(url: string): boolean {
  const { protocol } = parseAddress(url) ?? {}
  if (!protocol || OF_THE_BROWSER.includes(protocol)) return false
  const tab = /^https?:$/.test(protocol) ? window.open(url) : null
  if (tab) tab.opener = null
  // A web page comes here too when the tap is too long ago for a new browser tab.
  else location.assign(url)
  return true
}
