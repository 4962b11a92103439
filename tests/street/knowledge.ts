import type { Page } from '@playwright/test'
import type { LiveryOrder } from '../../src/common/api/taxi'
import { listed } from '../sandbox'

/** The rides as the sandbox knows them, newest first. */
export async function knownRides(page: Page): Promise<LiveryOrder[]> {
  const ids = (await listed(page, 'ride.orders')).map((line) => /^D(\d+)/.exec(line)![1])
  const read = async (id?: string) => (await (await page.request.get(`/prod-api/app/livery/order/${id}`)).json()).data
  return Promise.all(ids.map(read))
}

/** Whether a bank has taken money and not reported it yet. */
export const isBeingBooked = async (page: Page) =>
  (await listed(page, 'payment.payments')).some((line) => line.endsWith('taken'))
