import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { getStorage, setStorage } from '@/platform/storage'
import { redDots } from '@/shell/bars'
import { dialog, showDialog } from '@/shell/dialog'
import { type UserInfo, useStore } from '.'

vi.mock('@/common/request', async (original) => ({ ...(await original<object>()), request: vi.fn() }))

type Call = { url: string; query?: { businessType?: string }; header?: { Authorization?: string } }

/** Plays the back end by path; a missing path fails. */
function backEnd(answers: Record<string, (call: Call) => unknown>) {
  vi.mocked(request).mockImplementation(async (call) => {
    const answer = answers[call.url.split('/').at(-1)!]
    if (!answer) throw { code: 500 }
    return { code: 200, data: await answer(call as Call) }
  })
}

const restart = () => {
  setActivePinia(createPinia())
  return useStore()
}

beforeEach(() => {
  vi.resetAllMocks()
  restart()
})

describe('search histories', () => {
  const add = (history: unknown, maxSize?: number) =>
    useStore().updateHistory({ history, objType: 'flightHistory', operType: 0, maxSize })
  const flights = () => useStore().getHistory('flightHistory')

  it('keep the newest ten, each once, over a restart', () => {
    for (let flight = 1; flight <= 11; flight++) add(`NX${flight}`)
    add('NX5')
    expect(flights()).toEqual(['NX5', 'NX11', 'NX10', 'NX9', 'NX8', 'NX7', 'NX6', 'NX4', 'NX3', 'NX2'])
    restart()
    add({ no: 'NX1' })
    useStore().updateHistory({ history: { no: 'NX1' }, objType: 'flightHistory', operType: 1 })
    expect(flights()).toHaveLength(9)
    useStore().clearHistory({ objType: 'flightHistory' })
    restart()
    expect(flights()).toEqual([])
  })

  it('belong to the passenger who made them', () => {
    setStorage('userInfo', { phone: '66880001' })
    add('NX1')
    useStore().signOut()
    setStorage('flightHistory_66880002', '["NX8"]')
    setStorage('userInfo', { phone: '66880002' })
    expect(flights()).toEqual(['NX8'])
    add('NX9')
    expect(flights()).toEqual(['NX9', 'NX8'])
    setStorage('userInfo', { phone: '66880001' })
    expect(flights()).toEqual(['NX1'])
  })
})

describe('the configuration', () => {
  it('that the back end doesn’t have is an empty record', async () => {
    backEnd({ getConfig: () => null })
    expect(await useStore().getConfig()).toEqual({})
  })

  it('stored last time is served at once and replaced by the fresh one', async () => {
    let answer!: (config: object) => void
    backEnd({ getConfig: () => new Promise<object>((resolve) => (answer = resolve)) })
    setStorage('quvano_appConfig', { getOnThreshold: 3 })
    const store = useStore()
    expect(await store.getConfig()).toEqual({ getOnThreshold: 3 })
    answer({ getOnThreshold: 9 })
    await vi.waitFor(() => expect(store.config).toEqual({ getOnThreshold: 9 }))
    expect(getStorage('quvano_appConfig')).toEqual({ getOnThreshold: 9 })
  })

  it.each([
    { name: 'nothing stored', stored: undefined, force: false, isServed: false },
    { name: 'an empty record stored', stored: {}, force: false, isServed: false },
    { name: 'a stored copy', stored: { getOnThreshold: 3 }, force: false, isServed: true },
    { name: 'a stored copy, but a fresh one wanted', stored: { getOnThreshold: 3 }, force: true, isServed: false },
  ])('with $name and no network is had: $isServed', async ({ stored, force, isServed }) => {
    backEnd({})
    if (stored) setStorage('quvano_appConfig', stored)
    const config = useStore().getConfig(force)
    if (isServed) expect(await config).toEqual(stored)
    else await expect(config).rejects.toEqual({ code: 500 })
  })
})

describe('map keys', () => {
  const keys = (...names: string[]) => names.map((keyValue) => ({ keyValue }))
  const lists = { CALL_LBS: keys('L1', 'L2'), CALL_SEARCH: keys('S1', 'S2', 'S3') }
  const lend = (lent: Partial<typeof lists>) =>
    backEnd({ list: ({ query }) => lent[query!.businessType as 'CALL_LBS'] ?? [] })

  it('start with the first of each list at launch, and follow the chosen one', async () => {
    lend(lists)
    setStorage('quvanoMapKey', { mapLBSkey: 'L2', mapSearchKey: 'S3' })
    const store = useStore()
    await store.getAMapSKDAction()
    expect(getStorage('quvanoMapKey')).toEqual({ mapLBSkey: 'L1', mapSearchKey: 'S1' })
    setStorage('quvanoMapKey', { mapLBSkey: 'L1', mapSearchKey: 'S2' })
    expect(await store.getAMapSKDAction('mapSearchKey')).toEqual({ keyValue: 'S2' })
    setStorage('quvanoMapKey', { mapSearchKey: 'gone' })
    expect(await store.getAMapSKDAction('mapSearchKey')).toEqual({ keyValue: 'S1' })
  })

  it('are fetched when first needed, and nothing changes while one kind is missing at launch', async () => {
    lend({ CALL_LBS: lists.CALL_LBS })
    const store = useStore()
    expect(await store.getAMapSKDAction()).toEqual({ mapLBSkey: [], mapSearchKey: [] })
    expect(store.AMapSDKList).toEqual({ mapLBSkey: null, mapSearchKey: null })
    expect(await store.getAMapSKDAction('mapLBSkey')).toEqual({ keyValue: 'L1' })
    expect(await store.getAMapSKDAction('mapSearchKey')).toBeUndefined()
    expect(store.AMapSDKList).toEqual({ mapLBSkey: lists.CALL_LBS, mapSearchKey: [] })
  })

  it('never fail', async () => {
    backEnd({})
    expect(await useStore().getAMapSKDAction()).toEqual({ mapLBSkey: [], mapSearchKey: [] })
    expect(await useStore().getAMapSKDAction('mapLBSkey')).toBeUndefined()
  })
})

describe('the passenger', () => {
  it('of an old answer is not taken for the one who has signed in since', async () => {
    setStorage('token', 'T1')
    const store = restart()
    backEnd({ getInfo: () => (setStorage('token', 'T2'), { id: 1 }) })
    expect(await store.getUser()).toEqual({})
    expect(store.user).toBeNull()
  })

  it('keeps a change that was saved while an older answer was on its way', async () => {
    setStorage('token', 'T1')
    const store = restart()
    const changed = { id: 1, name: 'new' } as UserInfo
    backEnd({ getInfo: () => (store.updateUser(changed), { id: 1, name: 'old' }) })
    expect([await store.getUser(), store.user]).toEqual([changed, changed])
  })

  it('leaves nothing to the next one, while a guest’s rider stays for the sign-in', async () => {
    const rider = { passengerAreaCode: '00853', passengerPhone: '66005678', passengerName: '媽媽' }
    const store = useStore()
    store.updateVicariouCall(rider)
    await store.signIn('T1', { id: 1 } as UserInfo)
    expect(store.vicariouCall).toEqual(rider)

    const answers = Promise.all([showDialog({ content: 'open' }), showDialog({ content: 'waiting' })])
    await vi.waitUntil(() => dialog.value)
    redDots.add(2)
    setStorage('updateOrderReload', { passengerPhone: rider.passengerPhone })
    store.signOut()
    expect((await answers).map(({ confirm }) => confirm)).toEqual([false, false])
    expect([store.vicariouCall, redDots.size, dialog.value]).toEqual([null, 0, null])
    expect(getStorage('updateOrderReload')).toBeUndefined()
  })

  it('is an empty record for a guest', async () => {
    expect(await useStore().getUser(true)).toEqual({})
    expect(request).not.toHaveBeenCalled()
  })
})

describe("a driver app's one-time code", () => {
  const ME = { id: 1, phone: '66881234' }
  const OTHER = { id: 2, phone: '66885678' }
  const query = { channelId: 'driverQvs', tCode: 'code' }
  const mayTakeOver = vi.fn()

  function open(newcomer: object, duringExchange = () => {}) {
    backEnd({
      exchangeH5Token: () => (duringExchange(), 'T2'),
      getInfo: ({ header }) => ((header?.Authorization ?? getStorage('token')) === 'T2' ? newcomer : ME),
    })
  }

  function signInHere() {
    setStorage('token', 'T1')
    setStorage('userInfo', ME)
  }

  it.each([
    { who: 'a guest who agrees', isGuest: true, newcomer: OTHER, agrees: true, asked: [[OTHER, undefined]] },
    { who: 'a guest who refuses', isGuest: true, newcomer: OTHER, agrees: false, asked: [[OTHER, undefined]] },
    { who: 'a passenger who agrees', isGuest: false, newcomer: OTHER, agrees: true, asked: [[OTHER, ME]] },
    { who: 'a passenger who refuses', isGuest: false, newcomer: OTHER, agrees: false, asked: [[OTHER, ME]] },
    { who: 'its own passenger', isGuest: false, newcomer: ME, agrees: undefined, asked: [] },
  ])('opened by $who', async ({ isGuest, newcomer, agrees, asked }) => {
    if (!isGuest) signInHere()
    const store = restart()
    open(newcomer)
    mayTakeOver.mockResolvedValue(agrees)
    await store.getThirdCodeToToken(query, mayTakeOver)
    expect(mayTakeOver.mock.calls).toEqual(asked)
    const [token, user] = agrees === false ? (isGuest ? [] : ['T1', ME]) : ['T2', newcomer]
    expect([getStorage('token'), getStorage('userInfo'), store.isLogin]).toEqual([token, user, token !== undefined])
  })

  it('asks whoever has signed in while it was exchanged', async () => {
    open(OTHER, signInHere)
    await useStore().getThirdCodeToToken(query, mayTakeOver)
    expect(mayTakeOver).toHaveBeenCalledExactlyOnceWith(OTHER, ME)
    expect(getStorage('token')).toBe('T1')
  })

  it.each([{ channelId: 'quvano', tCode: 'code' }, { channelId: 'driverQvs' }, {}])(
    '%o changes nothing',
    async (other) => {
      open(OTHER)
      await useStore().getThirdCodeToToken(other as Record<string, string>, mayTakeOver)
      expect(request).not.toHaveBeenCalled()
    },
  )

  it('that is spent keeps the session', async () => {
    signInHere()
    const store = restart()
    backEnd({})
    await store.getThirdCodeToToken(query, mayTakeOver)
    expect([getStorage('token'), store.isLogin]).toEqual(['T1', true])
  })
})

it('a year without holidays is an empty list, each time it is asked for', async () => {
  backEnd({ list: () => null })
  expect([await useStore().getHoliday(), await useStore().getHoliday()]).toEqual([[], []])
})

it('large letters outlast a restart', () => {
  useStore().updateFontScale(true)
  expect(restart().getFontScale).toBe(true)
  useStore().updateFontScale(false)
  expect(useStore().getFontScale).toBe(false)
})

it('driver-app mode needs a driver app around the page, whose bridge may come late, and then stays on', async () => {
  const store = useStore()
  const query = { channelId: 'driverKesto', id: '7' }
  await store.updateDriverApp(query)
  expect([store.isDriverApp, store.driverAppData]).toEqual([false, null])

  const judged = store.updateDriverApp(query)
  window.quvanoUni = { getEnv: vi.fn(), postMessage: vi.fn() }
  await judged
  await store.updateDriverApp({ channelId: 'quvano' })
  delete window.quvanoUni
  expect([store.isDriverApp, store.driverAppData]).toEqual([true, query])
})
