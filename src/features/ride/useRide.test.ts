import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { LiveryOrder } from '@/common/api/taxi'
import { wait } from '@/common/time/wait'
import { ownKey } from '@/common/token'
import { removeStorage, setStorage } from '@/platform/storage'
import { loading } from '@/shell/loading'
import { hideToast, toast } from '@/shell/toast'
import { useStore } from '@/store'
import { inPage } from '../../../tests/in-page'
import { sampleOrder } from '../../../tests/sample-ride'
import type { CallDetailsInfo } from './link'
import { useRide } from './useRide'

type Answer = (address: string) => object | Promise<object>
const world = vi.hoisted(() => ({
  answers: {} as Record<string, Answer>,
  asked: [] as string[],
  opened: [] as string[],
  top: undefined as unknown,
}))
vi.mock('@/common/phone/pushId', () => ({ getCid: async () => '' }))
vi.mock('@/platform/network', () => ({
  async phoneFetch(address: string, { body = '' }) {
    world.asked.push(address + body)
    const [, answer] = Object.entries(world.answers).find(([part]) => address.includes(part)) ?? []
    const reply = { code: 200, ...(await answer?.(address)) }
    return { ok: true, status: 200, headers: new Headers(), json: async () => reply }
  },
  onNetworkChange: () => () => {},
}))
vi.mock('@/shell/navigation', async (original) => ({
  ...(await original<object>()),
  currentPage: () => world.top,
  readdress: () => {},
  redirectTo: async (address: string) => world.opened.push(decodeURIComponent(address)),
}))

const [LOAD, SEARCH, STATUS, CANCEL, SUBMIT] = ['order/', 'realTime', 'orderStatus', 'order/cancel', 'order/submit']
const LIST = 'order/list'
const asked = (part: string) =>
  world.asked.filter((line) => line.includes(part) && (part !== LOAD || /\/\d$/.test(line)))
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)
const lost = () => Promise.reject(new TypeError('Failed to fetch'))
const slow: Answer = (address) => wait(12_000).then(() => world.answers.driving!(address))
const CAR = { data: { status: 2, orderType: 'CALL', carList: [{ carNum: 'MX' }] } }
const driven = (status: number, id = 1) => ({
  status,
  carNumber: `M-${id}`,
  liveryInfo: { ...sampleOrder().liveryInfo, driverId: id },
})

let orders: Record<number, Partial<LiveryOrder>>
const orderAt = (address: string) => {
  const id = Number(address.split('/').at(-1))
  return { data: sampleOrder({ id, orderId: 90 + id, telecallOrderNo: `D${id}`, ...orders[id] }) }
}
/** Gives the answers one after the other, and then always the last one. */
const inTurn =
  (...answers: Answer[]): Answer =>
  (address) =>
    (answers.length > 1 ? answers.shift()! : answers[0]!)(address)
const says = (newStatus: number, more?: object) => () => ({ data: { newStatus, ...more } })
const REASSIGNED = says(11, { newOrderId: 'D2', newLiveryOrderId: 2 })

let close = () => {}
async function open(order: Partial<LiveryOrder> = {}, link: CallDetailsInfo = {}) {
  orders[1] = order
  const opened = inPage(() => useRide({ liveryId: 1, ...link }))
  world.top = opened.page
  close = opened.close
  await pass(0)
  return { ...opened.result, page: opened.page }
}

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 2, 5, 9) })
  setActivePinia(createPinia())
  useStore().updateConfig({ isOpenOnceCall: 1, searchDuration: 60, firstNotifyTime: 120, lastNotifyTime: 180 })
  setStorage('updateOrderReload', { ...sampleOrder(), adCode: '820000' })
  removeStorage(ownKey('alsoCalledRide'))
  hideToast()
  orders = {}
  Object.assign(world, { asked: [], opened: [] })
  world.answers = {
    [LIST]: () => ({ rows: [] }),
    [CANCEL]: () => ((orders[1] = { status: 155 }), {}),
    [SUBMIT]: () => ({ data: { liveryId: 2, orderId: 92, telecallOrderNo: 'D2' } }),
    [STATUS]: says(7),
    [LOAD]: orderAt,
    driving: () => ({ info: 'OK', route: { paths: [{ distance: '2800', duration: '400', steps: [] }] } }),
  }
})
afterEach(() => {
  close()
  vi.useRealTimers()
})

describe('while a car is sought', () => {
  test('the popups rise in their order, and the clock runs on behind the last', async () => {
    const { noCar } = await open()
    const seen = []
    for (const seconds of [59, 1, 60, 60, 5]) {
      await pass(seconds)
      seen.push(`${noCar.seconds.value}:${noCar.type.value}`)
    }
    expect(seen).toEqual(['59:0', '60:1', '120:2', '180:3', '185:3'])
  })

  test.each([
    ['a booking', { orderType: 2 as const }, {}],
    ['a shared trip', {}, { isShare: true }],
  ])('no popup rises over %s', async (_, order, link) => {
    const { noCar, page } = await open(order, link)
    page.hide()
    await pass(200)
    page.show()
    expect(noCar.type.value).toBe(0)
  })

  test('a page that opens after the time of the last notice shows it; one that opens earlier shows each in its time', async () => {
    const { noCar } = await open({ createTime: '2026-03-05 08:56:00' })
    await pass(1)
    expect(noCar.type.value).toBe(3)
    close()
    const next = await open({ createTime: '2026-03-05 08:59:00' })
    const seen = []
    for (const seconds of [1, 59]) {
      await pass(seconds)
      seen.push(next.noCar.type.value)
    }
    expect(seen).toEqual([0, 2])
  })

  test.each(['preOrderSubmit', 'callInstead', 'cancelCarOrder'] as const)(
    'the last notice returns when the step that it offers fails: %s',
    async (step) => {
      const { noCar, cancelling } = await open()
      await pass(180)
      world.answers[CANCEL] = () => Promise.reject({ code: 500 })
      void cancelling[step]('reason')
      expect(noCar.type.value).toBe(0)
      await pass(1)
      expect(noCar.type.value).toBe(3)
    },
  )

  test('who is away while the order runs out finds it cancelled, and no notice to answer', async () => {
    const { noCar, page, panel } = await open()
    await pass(100)
    page.hide()
    vi.setSystemTime(Date.now() + 100_000)
    orders[1] = { status: 155 }
    page.show()
    await pass(0)
    expect([noCar.type.value, noCar.seconds.value, panel.value]).toEqual([0, 0, 'orderCancel'])
  })

  test.each([
    ['the office or time ends the order', { status: 155 }, {}, 'orderCancel'],
    ['a driver takes it', driven(130), CAR, 'orderReceived'],
  ])('the last notice closes when %s', async (_, order, answer, shown) => {
    const { noCar, panel } = await open()
    await pass(180)
    expect(noCar.type.value).toBe(3)
    orders[1] = order
    world.answers[SEARCH] = () => answer
    await pass(30)
    expect([noCar.type.value, panel.value]).toEqual([0, shown])
  })

  test('an order that the office ends is found within 30 s, without an indicator, and all asking ends', async () => {
    const { panel } = await open()
    orders[1] = { status: 106 }
    world.answers[LOAD] = (address) => wait(1000).then(() => orderAt(address))
    await pass(30.5)
    expect([asked(LOAD).length, loading.value]).toEqual([2, null])
    await pass(1)
    expect([panel.value, vi.getTimerCount()]).toEqual(['orderCancel', 0])
  })

  test('the clock counts from zero on a phone that is behind the server', async () => {
    const { noCar } = await open({ createTime: '2026-03-05 09:05:00' })
    await pass(60)
    expect([noCar.seconds.value, noCar.type.value]).toEqual([60, 1])
  })

  test('a car that was found just now is not cancelled', async () => {
    const { cancelling, panel } = await open()
    orders[1] = driven(130)
    world.answers[SEARCH] = () => CAR
    await cancelling.cancelCarOrder('reason')
    await pass(0)
    expect([asked(CANCEL), panel.value]).toEqual([[], 'orderReceived'])
  })

  test.each([
    ['cancelCarOrder', 'a car has come', [0, 'orderReceived']],
    ['callInstead', 'a car has come', [0, 'orderReceived']],
    ['preOrderSubmit', 'a car has come', [0, 'orderReceived']],
    ['cancelCarOrder', 'nobody has answered', [1, 'orderCancel']],
  ] as const)('%s, after a sleep during its question for a car: %s', async (step, outcome, expected) => {
    const { cancelling, panel } = await open()
    const sleep = () => (vi.setSystemTime(Date.now() + 120_000), {})
    const wake = () => (outcome === 'a car has come' ? ((orders[1] = driven(130)), CAR) : {})
    world.answers[SEARCH] = inTurn(sleep, wake)
    await cancelling[step]('reason')
    await pass(0)
    expect([asked(CANCEL).length, panel.value]).toEqual(expected)
  })

  test.each([
    ['nobody has answered', {}, 1],
    ['a driver has come', driven(130), 0],
  ])(
    'a search is given up, the page is left, the phone sleeps, and the order comes late: %s',
    async (_, meanwhile, cancelled) => {
      const { cancelling } = await open()
      const sleep = () => (vi.setSystemTime(Date.now() + 120_000), (orders[1] = meanwhile), {})
      world.answers[SEARCH] = inTurn(sleep, () => ({ code: 500 }))
      world.answers[LOAD] = inTurn(lost, lost, orderAt)
      void cancelling.cancelCarOrder('reason')
      close()
      await pass(20)
      expect(asked(CANCEL)).toHaveLength(cancelled)
    },
  )

  test('a silent dispatch keeps nobody from giving up; who waits again cancels nothing without its answer', async () => {
    const { cancelling } = await open()
    world.answers[SEARCH] = () => new Promise(() => {})
    void cancelling.preOrderSubmit()
    await pass(10)
    expect([asked(CANCEL), loading.value]).toEqual([[], null])
    void cancelling.cancelCarOrder('reason')
    await pass(3)
    expect(asked(CANCEL)).toHaveLength(1)
  })

  test('a cancelled order that still seems to search is read every 2 s, and no popup rises over it', async () => {
    const { cancelling, noCar, panel } = await open()
    world.answers[CANCEL] = () => ({})
    await pass(58)
    void cancelling.cancelCarOrder('reason')
    await pass(5)
    expect([cancelling.isLeaving.value, noCar.type.value, asked(LOAD).length]).toEqual([true, 0, 5])
    orders[1] = { status: 155 }
    await pass(2)
    expect([cancelling.isLeaving.value, panel.value]).toEqual([false, 'orderCancel'])
  })

  test('a search of which nothing was cancelled can be given up again', async () => {
    const { cancelling } = await open()
    world.answers[CANCEL] = () => ({ code: 1002 })
    for (const times of [1, 2]) {
      void cancelling.cancelCarOrder('reason')
      await pass(1)
      expect([cancelling.isLeaving.value, asked(CANCEL).length]).toEqual([false, times])
    }
  })

  test('an order that a good answer doesn’t bring is no success to tell of', async () => {
    world.answers[LOAD] = () => ({ msg: '操作成功', data: null })
    const { order } = await open()
    await pass(5)
    expect([order.hasFailed.value, toast.value]).toEqual([true, null])
  })

  test('after a refused cancellation the search goes on; one whose answer is lost shows', async () => {
    const { cancelling, noCar, panel } = await open()
    world.answers[CANCEL] = inTurn(
      () => ({ code: 500 }),
      () => ((orders[1] = { status: 155 }), lost()),
    )
    await cancelling.cancelCarOrder('reason')
    await pass(60)
    expect(noCar.type.value).toBe(1)
    await cancelling.cancelCarOrder('reason')
    await pass(0)
    expect(panel.value).toBe('orderCancel')
  })

  test('an order whose car is lined up shows it, even where loads take longer than the search waits', async () => {
    const { info } = await open({ orderType: 2, status: 115 })
    orders[1] = { orderType: 2, status: 125 }
    world.answers.scheduleOrder = () => ({ data: { ...CAR.data, status: 6 } })
    world.answers[LOAD] = (address) => wait(7000).then(() => orderAt(address))
    await pass(13)
    expect([info.value?.status, info.value?.carNumber]).toEqual([125, 'MX'])
  })

  test('a booking shows the car that the dispatch named last, and from 130 on its own', async () => {
    const named = (status: number, carNum?: string) => () => ({ data: { status, carList: carNum ? [{ carNum }] : [] } })
    world.answers.scheduleOrder = inTurn(named(1), named(6, 'MB'), named(2, 'MB'), named(1), named(6, 'MC'))
    const { info, panel } = await open({ orderType: 2, status: 125, carNumber: 'M-1' })
    const seen = [info.value?.carNumber]
    const see = () => pass(5).then(() => seen.push(info.value?.carNumber))
    for (let question = 0; question < 4; question++) await see()
    orders[1] = { orderType: 2, ...driven(130), carNumber: undefined }
    await see()
    orders[1] = { orderType: 2, ...driven(135) }
    world.answers[STATUS] = says(8)
    await see()
    expect([seen, panel.value]).toEqual([[undefined, 'MB', 'MB', 'MB', 'MC', 'MC', 'M-1'], 'orderReceived'])
  })
})

describe('waiting again', () => {
  const listed = (changes?: object) => ({
    rows: [{ orderType: 1, status: 100, detail: { id: 2, orderId: 92, address: sampleOrder().address, ...changes } }],
  })

  test('cancels once, submits once, and searches for the new order from zero', async () => {
    const { cancelling, noCar, info } = await open()
    await pass(180)
    orders[2] = { createTime: '2026-03-05 09:03:00' }
    await Promise.all([cancelling.preOrderSubmit(), cancelling.preOrderSubmit()])
    await pass(2)
    expect([asked('到期自動取消').length, asked(SUBMIT).length]).toEqual([1, 1])
    expect([info.value?.id, noCar.seconds.value, noCar.type.value]).toEqual([2, 2, 0])
    expect(asked(SEARCH).at(-1)).toContain('D2')
  })

  test.each([
    ["another ride's request is stored", () => setStorage('updateOrderReload', { orderType: 2 }), 0, 0, 'finding'],
    ['there is nothing to cancel', () => (world.answers[CANCEL] = () => ({ code: 1002 })), 1, 0, 'finding'],
    [
      'a car has come in the meantime',
      () => ((orders[1] = driven(130)), (world.answers[SEARCH] = () => CAR)),
      0,
      0,
      'orderReceived',
    ],
    [
      'only the answer to the cancellation is lost',
      () => (world.answers[CANCEL] = () => ((orders[1] = { status: 155, remark: '到期自動取消' }), lost())),
      1,
      1,
      'finding',
    ],
    ['the submission is refused', () => (world.answers[SUBMIT] = () => ({ code: 500 })), 1, 1, 'orderCancel'],
  ])('where %s', async (_, arrange, cancelled, submitted, shown) => {
    const { cancelling, panel } = await open()
    arrange()
    await cancelling.preOrderSubmit()
    await pass(0)
    expect([asked(CANCEL).length, asked(SUBMIT).length, panel.value]).toEqual([cancelled, submitted, shown])
  })

  test.each([
    ['the new order', {}, 2, 'finding'],
    ['no ride that it has shown before', { orderId: 91 }, 1, 'orderCancel'],
  ])("after a submission's answer is lost the page follows %s", async (_, unfinished, id, shown) => {
    const { cancelling, info, panel } = await open()
    orders[2] = unfinished
    world.answers[SUBMIT] = lost
    world.answers[LIST] = inTurn(lost, () => listed(unfinished))
    await cancelling.preOrderSubmit()
    await pass(5)
    expect([info.value?.id, panel.value, asked(SUBMIT).length, loading.value]).toEqual([id, shown, 1, null])
  })

  test.each([
    ['fails', lost],
    ['hangs', () => new Promise<object>(() => {})],
  ])(
    'while the list of orders %s, a cancelled search shows as such; then the page finds the new one',
    async (_, down) => {
      const { cancelling, info, panel } = await open()
      world.answers[SUBMIT] = lost
      world.answers[LIST] = down
      void cancelling.preOrderSubmit()
      await pass(80)
      expect(panel.value).toBe('orderCancel')
      world.answers[LIST] = () => listed()
      await pass(40)
      expect([info.value?.id, panel.value]).toEqual([2, 'finding'])
    },
  )

  test('a new order that goes on isn’t shown as cancelled when the network returns', async () => {
    const { cancelling, panel } = await open()
    world.answers[SUBMIT] = world.answers[LOAD] = lost
    world.answers[LIST] = () => wait(2000).then(() => listed())
    void cancelling.preOrderSubmit()
    await pass(30)
    world.answers[LOAD] = orderAt
    const seen = new Set()
    for (let second = 0; second < 20; second++) await pass(1).then(() => seen.add(panel.value))
    expect([...seen]).toEqual(['finding'])
  })

  test('the page that was closed before it knew of the new order finds it when it opens again', async () => {
    const { cancelling } = await open()
    world.answers[SUBMIT] = world.answers[LIST] = lost
    await cancelling.preOrderSubmit()
    close()
    world.answers[LIST] = inTurn(
      () => ({ rows: [] }),
      () => listed(),
    )
    const { info, panel } = await open({ status: 155 })
    expect(panel.value).toBe('orderCancel')
    await pass(2)
    expect([info.value?.id, panel.value]).toEqual([2, 'finding'])
  })
})

describe('an ordinary taxi', () => {
  test.each([
    [200, 100, 1],
    [1002, 155, 1],
    [1002, 130, 0],
    [500, 100, 0],
  ])('is called instead after code %i and state %i: %i time', async (code, status, times) => {
    const { cancelling } = await open()
    world.answers[CANCEL] = () => ((orders[1] = { status }), { code })
    await cancelling.callInstead()
    expect(world.opened.filter((address) => address.includes('quvanoNoCarJumpFlag=1'))).toHaveLength(times)
  })

  test('that is called as well keeps popup 2 away, and its late answer leaves the last notice standing', async () => {
    const { noCar, ordinaryTaxi } = await open()
    await pass(60)
    await ordinaryTaxi.alsoCall()
    expect(asked('createOrder')[0]).toContain('{"tripDistance":"2800","tripDuration":"400","liveryId":1}')
    await pass(119)
    expect(noCar.type.value).toBe(0)

    await pass(1)
    await ordinaryTaxi.alsoCall()
    expect(noCar.type.value).toBe(3)
  })

  test('whose call got no answer may be on its way, so that no second one is offered', async () => {
    useStore().isKestoTaxi = true
    const { ordinaryTaxi } = await open()
    await pass(60)
    world.answers.createOrder = () => ({ code: 500 })
    await ordinaryTaxi.alsoCall()
    expect(ordinaryTaxi.isOffered.value).toBe(true)
    world.answers.createOrder = lost
    await ordinaryTaxi.alsoCall()
    expect(ordinaryTaxi.isOffered.value).toBe(false)
  })

  test.each([
    ['KESTO', true],
    ['FERRY', false],
  ])('without the home tab, and with the business %s, is offered: %s', async (businessCode, isOffered) => {
    world.answers.BusinessConfig = inTurn(lost, () => ({ data: [{ businessCode }] }))
    const { ordinaryTaxi } = await open()
    await pass(60)
    expect(ordinaryTaxi.isOffered.value).toBe(isOffered)
  })

  test('that was called before the page was closed is not offered again, and is followed when it has taken the ride', async () => {
    useStore().isKestoTaxi = true
    const { ordinaryTaxi } = await open()
    await pass(61)
    await ordinaryTaxi.alsoCall()
    close()
    const again = await open()
    await pass(60)
    expect([again.noCar.type.value, again.ordinaryTaxi.isOffered.value]).toEqual([0, false])
    close()
    world.answers[SEARCH] = () => ({ data: { ...CAR.data, orderType: 'KESTO', id: 'K7' } })
    await open({ status: 155 })
    expect(world.opened).toEqual([expect.stringContaining('orderNo=K7')])
  })

  test('that takes the ride while another page lies on top is shown at the return', async () => {
    const { page } = await open()
    world.top = {}
    page.hide()
    world.answers[SEARCH] = () => ({ data: { ...CAR.data, orderType: 'KESTO', id: 'K7' } })
    orders[1] = { status: 155 }
    await pass(60)
    expect(world.opened).toEqual([])
    world.top = page
    page.show()
    await pass(0)
    expect(world.opened).toEqual([expect.stringContaining('/itinerary/Index?orderNo=K7')])
  })
})

describe('with a car', () => {
  test('every new status of the dispatch loads the order, and its end stops the asking', async () => {
    world.answers[STATUS] = inTurn(says(7), says(7), says(9), REASSIGNED, says(2))
    orders[2] = driven(145, 2)
    const { info } = await open(driven(135))
    await pass(60)
    const lines = world.asked.flatMap((line) => /(?<=order\/)\d|(?<=Search\?orderId=)D\d/.exec(line) ?? [])
    // The last load comes half a minute later, to see whether the fare is paid.
    expect(lines.join(' ')).toBe('1 D1 D1 D1 1 D1 2 D2 2 2')
    expect(info.value?.carNumber).toBe('M-2')
  })

  test.each([
    ['the first answer tells of another car', [REASSIGNED, says(5)], 'M-2'],
    ['two cars give up in a row', [REASSIGNED, says(11, { newOrderId: 'D3', newLiveryOrderId: 3 })], 'M-3'],
  ])('the new plate shows when %s', async (_, answers, plate) => {
    world.answers[STATUS] = inTurn(...answers)
    Object.assign(orders, { 2: driven(130, 2), 3: driven(130, 3) })
    const { info } = await open(driven(135))
    await pass(10)
    expect(info.value?.carNumber).toBe(plate)
  })

  test('an order that was cancelled only to hand the ride on is never shown', async () => {
    world.answers[STATUS] = inTurn(REASSIGNED, says(5))
    world.answers[LOAD] = (address) => wait(1000).then(() => orderAt(address))
    orders[2] = driven(130, 2)
    const { info } = await open(driven(155))
    await pass(1.5)
    expect(info.value).toBeUndefined()
    await pass(1)
    expect(info.value?.carNumber).toBe('M-2')
  })

  test.each([
    { losses: 2, shown: ['orderReceived'] },
    { losses: 5, shown: ['orderReceivedCancel', 'orderReceived'] },
  ])(
    'a ride that was handed on finds its car after $losses lost answers of the dispatch',
    async ({ losses, shown }) => {
      world.answers[STATUS] = inTurn(...Array<Answer>(losses).fill(lost), REASSIGNED, says(5))
      orders[2] = driven(130, 2)
      const { panel } = await open(driven(155))
      const seen = new Set([panel.value])
      for (let second = 0; second < 90; second++) seen.add(await pass(1).then(() => panel.value))
      expect([...seen].filter(Boolean)).toEqual(shown)
    },
  )

  test.each([133, 'PAUSED', null])(
    'a ride in the state %s, which only a newer release knows, is asked for until it has a panel',
    async (status) => {
      world.answers[STATUS] = says(2)
      const { panel, page } = await open(driven(status as number))
      await pass(60)
      expect(panel.value).toBeUndefined()
      orders[1] = driven(140)
      await pass(30)
      expect(panel.value).toBe('orderOnward')
      orders[1] = driven(status as number)
      await pass(30)
      page.hide()
      await pass(30)
      world.asked = []
      await pass(120)
      expect([panel.value, asked(LOAD)]).toEqual([undefined, []])
    },
  )

  test('a fare that is booked late shows as paid by itself, and is not asked for under the cashier', async () => {
    world.answers[STATUS] = says(2)
    const { panel, page } = await open(driven(145))
    page.hide()
    await pass(30)
    world.asked = []
    await pass(120)
    expect(asked(LOAD)).toEqual([])
    page.show()
    await pass(1)
    orders[1] = driven(150)
    await pass(30)
    expect(panel.value).toBe('orderFinish')
  })

  test.each([
    ['the first answer is the end', [says(2)], [orderAt]],
    ['answers are lost', [says(7), lost, () => new Promise<object>(() => {}), says(2)], [orderAt]],
    ['the first answer comes only after a lost one', [lost, says(9)], [orderAt]],
    ['the first answer is slow', [() => wait(5000).then(says(9)), says(9)], [orderAt]],
    ['the load fails', [says(7), says(2)], [lost, () => ({ data: null }), orderAt]],
    ['the order lags behind', [says(7), says(2)], [() => ({ data: sampleOrder(driven(140)) }), orderAt]],
  ])('the fare shows though %s', async (_, answers: Answer[], loads: Answer[]) => {
    world.answers[STATUS] = inTurn(...answers)
    world.answers[LOAD] = inTurn(() => ({ data: sampleOrder(driven(140)) }), ...loads)
    const { panel } = await open(driven(145))
    await pass(40)
    expect([panel.value, loading.value]).toEqual(['orderUnpaid', null])
  })

  test.each([
    ['the first load is slow', [says(9)], [() => wait(5000).then(() => ({ data: sampleOrder(driven(135)) }))], 6],
    ['the order lags behind the news', [says(8), says(9)], [orderAt, () => ({ data: sampleOrder(driven(135)) })], 36],
  ])('the boarding shows though %s', async (_, answers: Answer[], loads: Answer[], seconds) => {
    world.answers[STATUS] = inTurn(...answers)
    world.answers[LOAD] = inTurn(...loads, orderAt)
    const { panel } = await open(driven(135))
    orders[1] = driven(140)
    await pass(seconds)
    expect(panel.value).toBe('orderOnward')
  })

  test('a late answer does not put the page back', async () => {
    const { info, order } = await open(driven(135))
    world.answers[LOAD] = inTurn(() => wait(5000).then(() => ({ data: sampleOrder(driven(135)) })), orderAt)
    void order.reload()
    await pass(1)
    orders[1] = driven(140)
    await order.reload()
    await pass(10)
    expect(info.value?.status).toBe(140)
  })

  test('the car stays where it was seen last while answers come without a position, and goes with its order', async () => {
    const seen = { lat: 22.19, lon: 113.55 }
    world.answers[STATUS] = inTurn(says(7, { gpsData: seen }), says(7), says(7, { gpsData: {} }), REASSIGNED, says(5))
    orders[2] = driven(130, 2)
    const { tracking } = await open(driven(135))
    const latitudes = []
    for (let question = 0; question < 4; question++) {
      latitudes.push(tracking.car.value?.position.latitude)
      await pass(5)
    }
    expect(latitudes).toEqual([22.19, 22.19, 22.19, undefined])
  })

  test('a driver on another trip has two roads, drawn once he is on his way', async () => {
    const gpsData = { lat: 22.19, lon: 113.55 }
    const busy = { gpsData, isPreOrder: 1, preOrderIsOver: 0, preLat: 22.2, preLon: 113.56 }
    world.answers[STATUS] = inTurn(says(5, busy), says(6, busy), says(6, busy), says(7, { ...busy, preOrderIsOver: 1 }))
    const { roads } = await open(driven(130))
    const seen = [roads.drawn.value.length]
    orders[1] = driven(135)
    for (const seconds of [5, 5]) seen.push(await pass(seconds).then(() => roads.drawn.value.length))
    expect([seen, asked('driving').length]).toEqual([[0, 2, 1], 3])
  })

  test.each([
    ['once while the car stands', 1, []],
    ['once while the car stands and the answer is slow', 1, [slow]],
    ['again after a lost answer', 2, [lost]],
    ['again after one that doesn’t come', 2, [() => new Promise<object>(() => {})]],
  ])('its road is asked for %s, and when it has moved', async (_, times, failures: Answer[]) => {
    world.answers.driving = inTurn(...failures, world.answers.driving!)
    let lat = 22.19
    world.answers[STATUS] = () => says(7, { gpsData: { lat, lon: 113.55 } })()
    const { roads } = await open(driven(135))
    await pass(60)
    expect([asked('driving').length, roads.all.value.length]).toEqual([times, 1])
    lat = 22.2
    await pass(5)
    expect(asked('driving')).toHaveLength(times + 1)
  })

  test('the road shows again after another car has taken the ride at the same place', async () => {
    const car = says(7, { gpsData: { lat: 22.19, lon: 113.55 } })
    world.answers[STATUS] = inTurn(car, REASSIGNED, car)
    orders[2] = driven(135, 2)
    const { roads } = await open(driven(135))
    await pass(20)
    expect(roads.all.value).toHaveLength(1)
  })
})

test('no mask lies over a ride that is in sight', async () => {
  const { page } = await open()
  world.answers[LOAD] = () => new Promise(() => {})
  page.hide()
  page.show()
  await pass(1)
  expect(loading.value).toBeNull()
})

test.each([[100], [135]])('in state %i the timers go on while the page is hidden, and end with it', async (status) => {
  const { page } = await open({ status })
  page.hide()
  world.asked = []
  await pass(10)
  expect(world.asked.length).toBeGreaterThan(1)
  close()
  close = () => {}
  await pass(0)
  expect(vi.getTimerCount()).toBe(0)
})
