import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { loadTexts } from '@/locale'
import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { redDots } from '@/shell/bars'
import { dialog, showDialog } from '@/shell/dialog'
import { useStore } from '.'

vi.mock('@/common/request', () => ({ request: vi.fn() }))
vi.mock('@/shell/dialog', async (original) => ({ ...(await original<object>()), showDialog: vi.fn() }))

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

  it('leaves nothing to the next one, while a guest’s rider stays for the sign-in', async () => {
    const rider = { passengerAreaCode: '00853', passengerPhone: '66005678', passengerName: '媽媽' }
    const store = useStore()
    store.updateVicariouCall(rider)
    await store.signIn('T1')
    expect(store.vicariouCall).toEqual(rider)

    const real = await vi.importActual<typeof import('@/shell/dialog')>('@/shell/dialog')
    const answers = Promise.all([real.showDialog({ content: 'open' }), real.showDialog({ content: 'waiting' })])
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
  const ME = { id: 1, name: '陳大文', phone: '66881234' }
  const OTHER = { id: 2, name: '李小明', phone: '66885678' }
  const query = { channelId: 'driverQvs', tCode: 'code' }

  function open(newcomer: object, isConfirmed = false) {
    vi.mocked(showDialog).mockResolvedValue({ confirm: isConfirmed, cancel: !isConfirmed })
    backEnd({
      exchangeH5Token: () => 'T2',
      getInfo: ({ header }) => ((header?.Authorization ?? getStorage('token')) === 'T2' ? newcomer : ME),
    })
  }

  function signedIn() {
    setStorage('token', 'T1')
    setStorage('userInfo', ME)
    return restart()
  }

  it('signs a guest in', async () => {
    open(OTHER)
    const store = useStore()
    await store.getThirdCodeToToken(query)
    expect([getStorage('token'), getStorage('userInfo'), store.isLogin, store.user]).toEqual(['T2', OTHER, true, OTHER])
    expect(showDialog).not.toHaveBeenCalled()
  })

  it.each([
    {
      name: 'another account takes over with consent',
      newcomer: OTHER,
      isConfirmed: true,
      isAsked: true,
      token: 'T2',
      user: OTHER,
    },
    { name: 'a refusal keeps the session', newcomer: OTHER, isConfirmed: false, isAsked: true, token: 'T1', user: ME },
    {
      name: 'the same account needs no question',
      newcomer: ME,
      isConfirmed: false,
      isAsked: false,
      token: 'T2',
      user: ME,
    },
  ])('$name', async ({ newcomer, isConfirmed, isAsked, token, user }) => {
    const store = signedIn()
    open(newcomer, isConfirmed)
    await store.getThirdCodeToToken(query)
    expect([getStorage('token'), getStorage('userInfo'), store.isLogin]).toEqual([token, user, true])
    expect(vi.mocked(showDialog).mock.calls).toHaveLength(isAsked ? 1 : 0)
  })

  it('names both passengers in the question, though the record of one is not on the phone yet', async () => {
    await loadTexts('start')
    const store = signedIn()
    removeStorage('userInfo')
    open(OTHER)
    await store.getThirdCodeToToken(query)
    expect(vi.mocked(showDialog).mock.lastCall![0].content).toMatch(/李小明 \(\*5678\).*陳大文 \(\*1234\)/)
  })

  it.each([{ channelId: 'quvano', tCode: 'code' }, { channelId: 'driverQvs' }, {}])(
    '%o changes nothing',
    async (other) => {
      open(OTHER)
      await useStore().getThirdCodeToToken(other as Record<string, string>)
      expect(request).not.toHaveBeenCalled()
    },
  )

  it('that is spent keeps the session', async () => {
    const store = signedIn()
    backEnd({})
    await store.getThirdCodeToToken(query)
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

it('driver-app mode stays on once a driver app has opened a page', () => {
  const store = useStore()
  store.updateDriverApp({ channelId: 'quvano' })
  expect(store.isDriverApp).toBe(false)
  store.updateDriverApp({ channelId: 'driverKesto', id: '7' })
  store.updateDriverApp({})
  expect([store.isDriverApp, store.driverAppData]).toEqual([true, { channelId: 'driverKesto', id: '7' }])
})
