import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useLinePlan } from '@/pagesTravel/pages/travel/linePlan/useLinePlan'
import { setStorage } from '@/platform/storage'
import { usePage } from '@/shell/lifecycle'
import { sandbox } from '../../../../sandbox/index'
import { newToken } from '../../../../sandbox/passengers'
import { resetWorld } from '../../../../sandbox/world'
import { askAs, passengerWith } from '../../../../tests/back-end'
import { inPage } from '../../../../tests/in-page'
import { useMomentCar } from './momentCar/useMomentCar'

const world = vi.hoisted(() => ({ top: undefined as unknown, isCalled: false }))
vi.mock('@/common/phone/pushId', () => ({ getCid: async () => '' }))
vi.mock('@/platform/network', async (original) => ({
  ...(await original<object>()),
  phoneFetch: (address: string, init: RequestInit) => sandbox.request(address, init),
}))
vi.mock('@/shell/navigation', async (original) => ({
  ...(await original<object>()),
  currentPage: () => world.top,
  pages: () => [world.top],
  readdress: () => {},
  navigateTo: async () => (world.isCalled = true),
}))

const PAGES = {
  'with a drop-off': () => useLinePlan().handleSubOrder,
  'without a drop-off': () => useMomentCar().checkAppointment,
}
/** The calls that tell whether a company pays. */
const ACCOUNT = ['getConfig', 'queryGroupUser']
/** Taxis stop only at certain points around here. */
const LIMITED = { title: '澳門文化中心', location: { lat: 22.18605, lng: 113.5596 } }
const FORBIDDEN = { title: '皇朝廣場', location: { lat: 22.18655, lng: 113.55598 } }

let passenger: ReturnType<typeof passengerWith>
/** Each test has a day of its own, since the app keeps what it knows of the areas for some minutes. */
let day = 0

beforeEach(async () => {
  vi.useFakeTimers({ now: new Date(2026, 5, ++day, 9) })
  world.isCalled = false
  resetWorld()
  passenger = passengerWith('66881234')
  setStorage('token', newToken(passenger))
  setStorage('userInfo', passenger)
  setActivePinia(createPinia())
  await askAs(passenger, '/sandbox/switches/travel.group', { label: 'in order' }, 'PUT')
})
afterEach(() => void vi.useRealTimers())

test.each(
  Object.entries(PAGES).flatMap(([ride, usePress]) =>
    [...ACCOUNT, 'GetOnLimit_Area', 'sysRecommend', 'Forbid_Area'].flatMap((path) =>
      ['status', 'silent'].map((kind) => ({ ride, usePress, path, kind })),
    ),
  ),
)('a ride $ride, and the fault $kind of $path: the company pays, and the taxi may stop', async (row) => {
  const { usePress, path, kind } = row
  const isForbidden = path === 'Forbid_Area'
  const place = isForbidden ? FORBIDDEN : LIMITED
  await askAs(passenger, '/sandbox/faults', { path, kind, times: 1 })
  const site = { ...place, address: place.title, adCode: '820000', scope: true, chosenAt: Date.now() }
  const addressDetails = JSON.stringify({ result: site, toAddress: '官也街', toLat: 22.15317, toLon: 113.55681 })
  const { result, page, close } = inPage(() => {
    // A passenger who has seen the account isn't asked for a second press, which would look at the areas again.
    Object.assign(usePage().query, { addressDetails, isGroupOrder: ACCOUNT.includes(path) ? undefined : '1' })
    return { press: usePress() }
  })
  world.top = page
  for (let presses = 0; presses < 4 && !world.isCalled; presses++) {
    void result.press()
    await vi.advanceTimersByTimeAsync(12_000)
  }
  close()
  const { data: orders } = await askAs(passenger, '/sandbox/lists/ride.orders')
  const ride = expect.stringMatching(/藝術博物館門口 → .* isGroupOrder 1/)
  expect(orders.map(({ text }: { text: string }) => text)).toEqual(isForbidden ? [] : [ride])
})

test('no taxi is called to a place that it doesn’t serve, though nothing tells where taxis may stop', async () => {
  await askAs(passenger, '/sandbox/faults', { path: 'Forbid_Area', kind: 'silent' })
  const result = {
    title: '珠海',
    address: '珠海',
    adCode: '820000',
    scope: true,
    location: { lat: 22.27, lng: 113.57 },
  }
  const {
    result: press,
    page,
    close,
  } = inPage(() => {
    Object.assign(usePage().query, { addressDetails: JSON.stringify({ result: { ...result, chosenAt: Date.now() } }) })
    return useMomentCar().checkAppointment
  })
  world.top = page
  await vi.advanceTimersByTimeAsync(1000)
  void press()
  await vi.advanceTimersByTimeAsync(12_000)
  close()
  expect(world.isCalled).toBe(false)
})
