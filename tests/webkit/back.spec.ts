import { pageUrl } from '../../src/shell/address'
import { rows } from '../pages/rows'
import { listed } from '../sandbox'
import { expect, test } from './browser'
import { signIn } from './passenger'
import { find, tap } from './screen'

const PLAN = '/pagesTravel/pages/travel/linePlan'

/** Runs in the page. Another tab of the browser has signed somebody else in. */
function signInElsewhere({ token, user }: { token: string; user: object }) {
  localStorage.setItem('quvano:userInfo', JSON.stringify(user))
  localStorage.setItem('quvano:token', JSON.stringify(token))
  dispatchEvent(new Event('storage'))
}

test('“back” doesn’t lead the next passenger to the last one’s pages', async ({ driver, network, request }) => {
  await signIn({ driver, network, request })
  await driver.executeScript(`localStorage.setItem('quvano:new_quva_agreement', '"true"')`)
  await driver.get(`${network.address}/#/pages/personal/setting/index?whose=last`)
  await tap(driver, 'button', /Account/)
  await find(driver, 'button', /Cancel Account/)

  const { data } = await (await request.post('/sandbox/sign-in', { data: { phone: '66999999' } })).json()
  await driver.executeScript(signInElsewhere, data)
  await find(driver, 'button', /Where to/)
  await driver.executeScript('history.back()')
  await driver.sleep(2000)
  expect(await driver.getCurrentUrl()).not.toContain('whose=last')
})

/** Runs in the page. Opens an address over the page in sight, as the app does. */
function openOver(address: string) {
  const { i, stack } = history.state
  history.pushState({ i: i + 1, stack: [...stack, { address, isFromOutside: false }] }, '', `#${address}`)
  dispatchEvent(new PopStateEvent('popstate'))
}

test('“forward” doesn’t lead back to the plan of a taxi that is being called', async ({ driver, network, request }) => {
  const address = () => driver.getCurrentUrl()
  const go = async (step: 'back' | 'forward') => {
    await driver.executeScript(`history.${step}()`)
    await driver.sleep(1000)
  }
  await signIn({ driver, network, request })
  await driver.executeScript(`localStorage.setItem('quvano:new_quva_agreement', '"true"')`)
  await driver.get(`${network.address}/#/pages/personal/setting/index`)
  await find(driver, 'button', /Account/)
  await driver.executeScript(openOver, pageUrl(PLAN, rows[PLAN]!.query))
  await find(driver, '.car-box-fare', /MOP/)
  const sent = network.delay('/prod-api/app/livery/order/submit', 5000)
  await tap(driver, 'button', 'Call Now')
  await sent
  await go('back')
  expect(await address()).toContain('setting')
  await go('forward')
  expect(await address()).toContain('setting')
  await find(driver, 'dialog, [role=dialog], [role=alertdialog]', /submitted/i)
  expect(await listed({ request }, 'ride.orders')).toHaveLength(1)
})
