import { type AdvertRecord, clickNumInc as countClick } from '@/common/api/notice'
import { navigateBack, navigateTo, pageUrl, pages, reLaunch, redirectTo, switchTab } from '@/shell/navigation'
import { homePath, tabPaths } from '@/shell/routes'

const openers = { navigateTo, redirectTo }

/** An address that begins with one of the app's page folders; anything else is a web address. */
const APP_PAGE = /^\/pages\w*\//

/** With `back`, the path of an open page, the sign-in returns there; without it, it ends on the home tab. */
export const signInUrl = (back?: string) => pageUrl('/pages/login/index', { url: back })

export function goWebview(url = '', needToken = false, method: keyof typeof openers = 'navigateTo') {
  return openers[method](pageUrl('/pages/webview/webview', { url, needToken }))
}

/** Opens what an advert, a message or a setting names: a tab, another page of the app, or a web page. */
export function goAppNextPage(url: string, needToken = false, redirect = false) {
  if (tabPaths.includes(url)) return switchTab(url)
  if (APP_PAGE.test(url)) return redirect ? redirectTo(url) : navigateTo(url)
  return goWebview(url, needToken)
}

/** An advert opens once its click has been counted; a failed count opens nothing. */
export async function clickNumInc({ id, url }: Pick<AdvertRecord, 'id' | 'url'>): Promise<void> {
  try {
    await countClick({ ids: [id] })
  } catch {
    return
  }
  await goAppNextPage(url, true)
}

const isNamed = (address: string, path: string) => new RegExp(`${path.slice(1)}(?!\\w)`).test(address)

/** Goes back to the newest page that one of the addresses names, or home when there is none. */
export function handleBackPath(routes: string | readonly string[]) {
  const addresses = [routes].flat()
  const stack = pages()
  const place = stack.findLastIndex(({ path }) => addresses.some((address) => isNamed(address, path)))
  if (place < 0) return reLaunch(homePath)
  return navigateBack(Math.max(1, stack.length - place - 1))
}
