import { expect, test } from './browser'
import { signIn } from './passenger'
import { find, tap } from './screen'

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
