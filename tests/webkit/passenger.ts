import type { APIRequestContext } from '@playwright/test'
import type { WebDriver } from 'selenium-webdriver'
import { keepOnce } from '../passenger'
import { applyOnce } from '../phone'

type Phone = { driver: WebDriver; network: { address: string }; request: APIRequestContext }

/** Signs a passenger in before the app first starts, on a phone that asks no questions. */
export async function signIn({ driver, network, request }: Phone): Promise<void> {
  const { data } = await (await request.post('/sandbox/sign-in', { data: {} })).json()
  await driver.get(`${network.address}/sandbox/clock`)
  await driver.executeScript(keepOnce, data)
  await driver.executeScript(applyOnce, { set: { permissions: { notification: 'authorized' } }, id: 'asks nothing' })
}
