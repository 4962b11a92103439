/*
 * Checks that an order survives a page reload that starts just as its answer arrives. A wrapped
 * `fetch` triggers the reload, and the network holds back the new document, so the old page keeps
 * running meanwhile.
 */
import { pageUrl } from '../../src/shell/address'
import { rows } from '../pages/rows'
import { listed } from '../sandbox'
import { expect, test } from './browser'
import { signIn } from './passenger'
import { find, tap } from './screen'

const PLAN = '/pagesTravel/pages/travel/linePlan'

/** Runs in the page. Reloads at the moment when the order's answer arrives. */
function reloadAtAnswer(call: string) {
  const { fetch } = window
  window.fetch = async (...asked) => {
    const answer = await fetch(...asked)
    if (answer.url.includes(call)) location.reload()
    return answer
  }
}

test('a taxi to which the app leads on during a slow reload is on the screen after it', async ({
  driver,
  network,
  request,
}) => {
  await signIn({ driver, network, request })
  await driver.executeScript(`localStorage.setItem('quvano:new_quva_agreement', '"true"')`)
  const page = pageUrl(PLAN, rows[PLAN]!.query)
  await driver.get(`${network.address}/sandbox/open?${new URLSearchParams({ page })}`)
  await find(driver, '.car-box-fare', /MOP/)
  // The wrapper lives in this document only, so the reloaded one has a plain `fetch` and doesn't
  // reload again.
  await driver.executeScript(reloadAtAnswer, '/livery/order/submit')
  network.delay('/', 4000)
  await tap(driver, 'button', 'Call Now')
  await find(driver, '[role=timer]', /Be looking for/)
  // Exactly one order shows that the reload didn't submit a second.
  expect(await listed({ request }, 'ride.orders')).toHaveLength(1)
})
