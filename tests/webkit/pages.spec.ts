/*
 * Opens a list of pages one after another in a single signed-in browser and waits on each for what
 * its row says it shows. The rows are shared with the tests in `../pages`, and `partsOf` turns
 * their selector notation into arguments for `find`.
 */
import type { Page } from '@playwright/test'
import { pageUrl } from '../../src/shell/address'
import { rows } from '../pages/rows'
import { test } from './browser'
import { signIn } from './passenger'
import { find } from './screen'

/** The pages that people open most. */
const PAGES = [
  '/pages/travel/index',
  '/pages/life/purchase/index',
  '/pages/message/index',
  '/pages/order/index',
  '/pages/personal/index',
  '/pages/travel/macao',
  '/pagesTravel/pages/travel/linePlan',
  '/pages/order/call/callDetails',
  '/pages/HkMacao/index',
  '/pages/life/purchase/detail',
  '/pagesMall/pages/product/index',
  '/pagesMall/pages/product/detail',
  '/pagesMall/pages/product/shopCart',
  '/pages/personal/coupon/index',
  '/pages/personal/editUser/index',
  '/pages/personal/setting/index',
]

/** The selector and the text in a row's `shows`, such as `.pickup-name >> text=/Senado/`. */
function partsOf(shows: string) {
  // Without a selector, as in `text=/Senado/`, the first part is empty and the page's body is
  // searched. Without a text the pattern is empty and fits any element.
  const [selector, text = ''] = shows.split(/(?: >> )?text=/)
  return [selector || '.page-body', new RegExp(text.replace(/^\/|\/$/g, ''))] as const
}

test('the pages that are used most open and throw nothing', async ({ driver, network, request }) => {
  await signIn({ driver, network, request })
  // Storage belongs to an address, so this has to follow `signIn`, which has opened a page there.
  await driver.executeScript(`localStorage.setItem('quvano:new_quva_agreement', '"true"')`)

  for (const path of PAGES) {
    const { prepare, query, shows } = rows[path]!
    // These functions use the page only to call the sandbox.
    const prepared = await prepare?.({ request } as Page)
    // A row's query wins over what `prepare` returns, yet `prepare` has run in both cases.
    const page = query ? pageUrl(path, query) : (prepared ?? path)
    await driver.get(`${network.address}/sandbox/open?${new URLSearchParams({ page })}`)
    await find(driver, ...partsOf(shows))
  }
})
