import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { isInDoubt } from '@/features/ride/doubt'
import { TAB } from '@/features/ride/kinds'
import { getStorage, setStorage } from '@/platform/storage'
import { dialog } from '@/shell/dialog'
import { useStore } from '@/store'
import { sandbox } from '../../../../sandbox/index'
import { newToken } from '../../../../sandbox/passengers'
import { resetWorld } from '../../../../sandbox/world'
import { askAs, passengerWith } from '../../../../tests/back-end'
import { inPage } from '../../../../tests/in-page'
import { noSite } from '../records'
import { type OrderChoices, buildOrder } from './order'
import { useOrderSubmit } from './useOrderSubmit'

const world = vi.hoisted(() => ({ opened: [] as string[], top: undefined as unknown }))
vi.mock('@/common/phone/pushId', () => ({ getCid: async () => '' }))
vi.mock('@/platform/network', async (original) => ({
  ...(await original<object>()),
  phoneFetch: (address: string, init: RequestInit) => sandbox.request(address, init),
}))
vi.mock('@/shell/navigation', async (original) => ({
  ...(await original<object>()),
  currentPage: () => world.top,
  pages: () => [world.top],
  navigateTo: async (address: string) => world.opened.push(address),
}))

const PATIENCE = 10_000
const LIST = 'order/list'
/** Each press asks for the list when it begins, and once more if an order is in doubt. */
const LOOKS = 2
let passenger: ReturnType<typeof passengerWith>
const day = (date: number) => `2026-06-${date} 12:00:00`
const flight = { flightNo: 'NX619', arrTime: day(16), afterArrTime: 45 }

function choicesOf(tabIndex: number, useTime = day(16)): OrderChoices {
  return {
    tabIndex,
    pickup: { ...noSite(), title: 'Square', location: { lat: 22.19057, lng: 113.54481 } },
    dropOff: { toLat: 22.17668, toLon: 113.54202, toAddress: 'Tower', isOpenGetOffAddress: 1 },
    isGroupOrder: 0,
    groupId: 2,
    carKind: { carKindId: 11, peopleNum: 5 },
    kestoNoCarJumpFlag: 0,
    useTime,
    fightParam: flight as OrderChoices['fightParam'],
  }
}

const fault = (path: string, kind: string, times?: number) => askAs(passenger, '/sandbox/faults', { path, kind, times })
const rides = async () => (await askAs(passenger, 'livery/queryUnfinishOrderList')).rows

/** Presses the call button on a page of its own, until the press is over. Gives the text of the dialog that opens. */
async function press(choices: OrderChoices, confirm = false) {
  const { result, page, close } = inPage(() =>
    useOrderSubmit({
      pageFrom: 'INDEX',
      tabIndex: choices.tabIndex,
      check: () => undefined,
      looks: () => [],
      choices: () => choices,
      showNoticeModal: () => {},
    }),
  )
  world.top = page
  const step = result.handleSubOrder()
  await vi.advanceTimersByTimeAsync(2 * PATIENCE)
  const told = dialog.value?.options.content
  dialog.value?.answer({ confirm, cancel: !confirm })
  if (confirm) await vi.advanceTimersByTimeAsync(PATIENCE)
  await step
  close()
  return told
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 5, 15, 9) })
  resetWorld()
  passenger = passengerWith('66881234')
  world.opened = []
  setStorage('token', newToken(passenger))
  setStorage('userInfo', passenger)
  setActivePinia(createPinia())
})
afterEach(() => void vi.useRealTimers())

test.each(
  Object.entries(TAB).flatMap(([name, tabIndex]) =>
    [
      { list: 'answers', presses: 1 },
      { list: 'fails once', presses: 2 },
      { list: 'is silent', presses: 3 },
    ].map((row) => ({ name, tabIndex, ...row })),
  ),
)('an order for "$name" loses its answer, and the list $list: one taxi comes', async ({ tabIndex, list, presses }) => {
  await fault('order/submit', 'lost', 1)
  if (list !== 'answers') await fault(LIST, list === 'is silent' ? 'silent' : 'status', LOOKS * (presses - 1))
  for (let count = 1; count < presses; count++) expect(await press(choicesOf(tabIndex))).toBeTruthy()
  expect(await press(choicesOf(tabIndex))).toBeUndefined()
  const found = await rides()
  expect(found).toHaveLength(1)
  expect(world.opened).toEqual([expect.stringContaining(`liveryId%22%3A${found[0].detail.id}`)])
  expect(getStorage('updateOrderReload')).toMatchObject({ orderType: tabIndex + 1 })

  // A passenger who knows of the first taxi may want a second one, whose answer can be lost as well.
  await fault('order/submit', 'lost', 1)
  await press(choicesOf(tabIndex))
  expect([await rides(), new Set(world.opened).size]).toEqual([expect.objectContaining({ length: 2 }), 2])
})

test('an order that never arrived goes out at the next press, and beside another day’s', async () => {
  await press(choicesOf(TAB.booked))
  await fault('order/submit', 'status', 1)
  await press(choicesOf(TAB.booked, day(17)))
  expect(await rides()).toHaveLength(1)
  await press(choicesOf(TAB.booked, day(17)))
  expect([(await rides()).length, world.opened.length]).toEqual([2, 2])
})

/** The taxi is on its way, but neither its answer nor the list of orders has said so. */
async function pressInDoubt(choices: OrderChoices, failures = 1) {
  await fault('order/submit', 'lost', 1)
  await fault(LIST, 'status', LOOKS * failures)
  expect(await press(choices)).toBe('booking.order.inDoubt')
}

test('another ride than the one in doubt: the first taxi is told of, and the next press orders', async () => {
  await pressInDoubt(choicesOf(TAB.booked))
  expect(await press(choicesOf(TAB.now), true)).toBe('booking.order.earlier')
  const [first] = await rides()
  expect(world.opened).toEqual([expect.stringContaining(`liveryId%22%3A${first.detail.id}`)])
  expect(await press(choicesOf(TAB.now))).toBeUndefined()
  expect((await rides()).map(({ orderType }: { orderType: number }) => orderType).sort()).toEqual([1, 2])
})

test('while the list keeps failing, the passenger may call all the same, from the second press on', async () => {
  await pressInDoubt(choicesOf(TAB.now), 3)
  expect(await press(choicesOf(TAB.now))).toBe('booking.order.stillInDoubt')
  expect(await press(choicesOf(TAB.now), true)).toBe('booking.order.stillInDoubt')
  expect([(await rides()).length, world.opened.length]).toEqual([2, 1])
})

test('an order of another tab is looked for as long as it may still arrive', async () => {
  const request = buildOrder(choicesOf(TAB.now), passenger)
  localStorage.setItem('quvano:doubtfulOrder', JSON.stringify({ request, at: Date.now() }))
  setTimeout(() => void askAs(passenger, 'livery/order/submit', request), 7000)
  expect(await press(choicesOf(TAB.now))).toBeUndefined()
  expect([(await rides()).length, world.opened.length]).toEqual([1, 1])
})

test('a sign-out forgets the order', async () => {
  await fault('order/submit', 'lost', 1)
  await fault(LIST, 'status', LOOKS)
  await press(choicesOf(TAB.now))
  useStore().signOut()
  expect(isInDoubt()).toBe(false)
})
