import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { clearLaunchArgument, launchArgument, onAppHide, onAppShow } from '@/platform/app'
import { notify, setBadge } from '@/platform/notifications'
import { takeLaunchPush, onPush } from '@/platform/push'
import * as shell from '@/shell/navigation'

vi.mock('@/common/request', () => ({
  request: vi.fn(),
  requestNeeds: {},
  inBackground: (_: unknown, call: () => unknown) => call(),
}))
vi.mock('@/platform/app')
vi.mock('@/platform/notifications')
vi.mock('@/platform/push')
vi.mock('@/shell/navigation', async () => ({
  ...Object.fromEntries(['navigateTo', 'switchTab', 'reLaunch', 'currentPage'].map((name) => [name, vi.fn()])),
  pageUrl: (await import('@/shell/address')).pageUrl,
}))

const HOME = '/pages/travel/index'
const openers = ['reLaunch', 'switchTab', 'navigateTo'] as const
const moves = () =>
  openers.flatMap((name) => vi.mocked(shell[name]).mock.calls.map(([address]) => `${name} ${address}`))
async function pass(milliseconds: number) {
  await vi.advanceTimersByTimeAsync(milliseconds)
  await vi.dynamicImportSettled()
}

/** Starts the app anew: what the listener modules remember is forgotten. */
async function start({ isSignedIn = false, link = '', push = null as ReturnType<typeof takeLaunchPush> } = {}) {
  vi.resetModules()
  setActivePinia(createPinia())
  const { setStorage } = await import('@/platform/storage')
  if (isSignedIn) setStorage('token', 'T1')
  vi.mocked(launchArgument).mockReturnValue(link)
  vi.mocked(takeLaunchPush).mockReturnValue(push)
  const { startApp } = await import('./app')
  startApp()
  const come = vi.mocked(onAppShow).mock.lastCall![0]
  const go = vi.mocked(onAppHide).mock.lastCall![0]
  await vi.dynamicImportSettled()
  await pass(0)
  return { come, go, store: (await import('@/store')).useStore() }
}

beforeEach(() => {
  vi.resetAllMocks()
  vi.useFakeTimers()
  vi.mocked(request).mockResolvedValue({ code: 200, data: {} })
  vi.mocked(shell.currentPage).mockReturnValue({ path: HOME } as ReturnType<typeof shell.currentPage>)
})
afterEach(() => void vi.useRealTimers())

describe('a link that opens the app', () => {
  it.each([
    {
      link: 'quvano://goodDetails?id=5&name=A%26B',
      isSignedIn: true,
      move: 'navigateTo /pages/life/purchase/detail?id=5&name=A%26B',
    },
    {
      link: 'quvano://boothDetails?boothId=7',
      isSignedIn: true,
      move: 'navigateTo /pages/life/purchase/boothList?boothId=7',
    },
    { link: 'quvano://somethingNew?id=5', isSignedIn: true, move: `switchTab ${HOME}` },
    { link: 'quvano://toString', isSignedIn: true, move: `switchTab ${HOME}` },
    { link: 'quvano://goodDetails?id=5', isSignedIn: false },
    { link: 'quvano://somethingNew', isSignedIn: false },
    { link: 'quvano://', isSignedIn: true },
    {
      link: 'quvano://pages/order/paymentOrder?orderId=9&tCode=c',
      isSignedIn: false,
      move: 'navigateTo /pages/order/paymentOrder?orderId=9&tCode=c',
    },
    { link: 'quvano://pages/order/history?orderId=9', isSignedIn: false },
  ])('$link, signed in $isSignedIn: $move', async ({ link, isSignedIn, move }) => {
    await start({ isSignedIn, link })
    await pass(999)
    expect(moves()).toEqual([])
    await pass(1)
    expect(moves()).toEqual(move ? [move] : [])
  })

  it('opens one page, also when the app is left and shown again at once', async () => {
    const { come, go } = await start({ isSignedIn: true })
    go()
    come()
    await pass(500)
    go()
    vi.mocked(launchArgument).mockReturnValue('quvano://goodDetails?id=5')
    come()
    await pass(5000)
    expect(moves()).toHaveLength(1)
    expect(clearLaunchArgument).toHaveBeenCalledTimes(2)
  })
})

describe('push messages', () => {
  const WEB = { title: 'Rain', content: 'Taxis are scarce', path: 'https://a.mo/rain?a=1', type: 'webview' }
  const webPage = 'navigateTo /pages/webview/webview?url=https%3A%2F%2Fa.mo%2Frain%3Fa%3D1'

  it('are heard once, from the first show of a signed-in passenger', async () => {
    const { come, store } = await start()
    come()
    await pass(0)
    expect(onPush).not.toHaveBeenCalled()
    store.updateLogin(true)
    for (let show = 0; show < 10; show++) {
      come()
      await pass(0)
    }
    await vi.dynamicImportSettled()
    await pass(0)
    expect(onPush).toHaveBeenCalledTimes(1)
    expect(setBadge).toHaveBeenLastCalledWith(0)
    vi.mocked(onPush).mock.lastCall![0]({ type: 'receive', payload: WEB })
    expect(notify).toHaveBeenCalledWith({ title: 'Rain', content: 'Taxis are scarce', payload: WEB })
  })
  it.each([
    {
      name: 'a web page, from deep in the app',
      current: '/pages/order/history',
      payload: WEB,
      moves: [`reLaunch ${HOME}`, webPage],
    },
    { name: 'a web page, from the home tab', current: HOME, payload: WEB, moves: [webPage] },
    {
      name: 'a page, from the launch screen',
      current: '/pages/index/index',
      payload: { ...WEB, type: '', path: '/pages/order/history?type=1' },
      moves: ['navigateTo /pages/order/history?type=1'],
    },
    { name: 'nothing', current: HOME, payload: { ...WEB, path: '' }, moves: [] },
  ])('that are tapped open $name', async ({ current, payload, moves: expected }) => {
    vi.mocked(shell.currentPage).mockReturnValue({ path: current } as ReturnType<typeof shell.currentPage>)
    const { store } = await start({ isSignedIn: true, push: payload })
    expect(store.isPush).toBe(true)
    await pass(799)
    expect(moves()).not.toContain(webPage)
    await pass(1)
    expect(moves()).toEqual(expected)
  })

  it('that open a tab hand their query to it', async () => {
    const { store } = await start({
      isSignedIn: true,
      push: { ...WEB, type: 'tabbar', path: '/pages/order/index?type=2&businessCode=CALL' },
    })
    expect(store.orderOpenListType).toEqual({ type: '2', businessCode: 'CALL' })
    await pass(800)
    expect(moves()).toEqual(['switchTab /pages/order/index'])
  })

  it('that a guest has tapped only open the app', async () => {
    const { come, go, store } = await start({ push: WEB })
    expect(store.isPush).toBe(true)
    go()
    store.updateLogin(true)
    come()
    await pass(5000)
    expect(moves()).toEqual([])
  })
})
