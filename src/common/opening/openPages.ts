import { type AdvertRecord, clickNumInc as countClick } from '@/common/api/advert'
import {
  currentPage,
  navigateBack,
  navigateTo,
  pageUrl,
  pages,
  reLaunch,
  redirectTo,
  switchTab,
} from '@/shell/navigation'
import { homePath, tabPaths } from '@/shell/routes'
import { hasPage } from './hasPage'

const openers = { navigateTo, redirectTo }

/** The beginning of an app page's address. All other addresses are web pages. */
export const APP_PAGE = /^\/pages\w*\//

/**
 * The address of the sign-in page. After the sign-in it returns to `back`, the path of an open page, or else to the
 * home tab.
 */
export const signInUrl = (back?: string) => pageUrl('/pages/login/index', { url: back })

export function goWebview(url = '', needToken = false, method: keyof typeof openers = 'navigateTo') {
  return openers[method](pageUrl('/pages/webview/webview', { url, needToken }))
}

/** Opens the target of an advert, a message or a setting: a tab, another page of the app, or a web page. */
export function goAppNextPage(url: string, needToken = false, redirect = false) {
  if (tabPaths.includes(url)) return switchTab(url)
  if (!url || APP_PAGE.test(url)) return hasPage(url) && (redirect ? redirectTo(url) : navigateTo(url))
  return goWebview(url, needToken)
}

/**
 * Counts the click on an advert, then opens it. If the count fails, or the passenger has gone on meanwhile, nothing
 * opens.
 */
export async function clickNumInc({ id, url }: Pick<AdvertRecord, 'id' | 'url'>): Promise<void> {
  const page = currentPage()
  try {
    await countClick({ ids: [id] })
  } catch {
    return
  }
  if (currentPage() === page) await goAppNextPage(url, true)
}

const isNamed = (address: string, path: string) => new RegExp(`${path.slice(1)}(?!\\w)`).test(address)

/** Goes back to the newest open page with one of these addresses, or home if there is none. */
export function handleBackPath(routes: string | readonly string[]) {
  const addresses = [routes].flat()
  const stack = pages()
  const place = stack.findLastIndex(({ path }) => addresses.some((address) => isNamed(address, path)))
  if (place < 0) return reLaunch(homePath)
  return navigateBack(Math.max(1, stack.length - place - 1))
}
