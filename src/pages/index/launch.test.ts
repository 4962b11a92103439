import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { AdvertRecord } from '@/common/api/advert'
import { launchFlow, newLaunch } from './launch'

const advert = (id: number): AdvertRecord => ({ id, pic: '', url: '', type: '1', bannerPosition: '0' })

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

type Answer = AdvertRecord[] | Error | Promise<AdvertRecord[]>

/** A phone on which the launch screen has opened. Each request gets the next answer. */
async function open(answers: Answer[], phone: { hasConsent?: boolean; isPushed?: boolean; isOffline?: boolean } = {}) {
  const { hasConsent = true, isPushed = false, isOffline = false } = phone
  const launch = newLaunch()
  const goHome = vi.fn()
  const adverts = vi.fn(async () => {
    const answer = answers.shift()
    if (!answer || answer instanceof Error) throw answer
    return answer
  })
  const connected = new Set<() => void>()
  const flow = launchFlow(launch, {
    hasConsent,
    guidesToNetwork: isOffline,
    isOffline: async () => isOffline,
    onConnected: (listener) => (connected.add(listener), () => connected.delete(listener)),
    adverts,
    goHome,
  })
  const wait = (milliseconds: number) => vi.advanceTimersByTimeAsync(milliseconds)
  const connect = () => [...connected].forEach((tell) => tell())
  flow.start(isPushed)
  flow.show()
  await wait(0)
  return { launch, flow, goHome, adverts, connect, wait }
}

test.each([
  [
    'a tapped push message, even before the consent',
    [],
    { isPushed: true, hasConsent: false },
    { home: 1, requests: 0, second: 5 },
  ],
  ['no advert', [[]], {}, { home: 1, requests: 1, second: 5 }],
  ['a failed request', [new Error()], {}, { home: 1, requests: 1, second: 5 }],
  ['adverts', [[advert(1), advert(2)]], {}, { home: 0, requests: 1, second: 3, slide: 1 }],
  ['no advert while the consent is asked', [[]], { hasConsent: false }, { home: 0, requests: 1, second: 5 }],
  ['an advert behind the consent', [[advert(1)]], { hasConsent: false }, { home: 0, requests: 1, second: 5, slide: 1 }],
  ['no network on iOS', [], { isOffline: true }, { home: 0, requests: 0, second: 5 }],
])('%s', async (_, answers, phone, expected) => {
  const { launch, goHome, adverts, wait } = await open(answers, phone)
  await wait(2500)
  expect({
    home: goHome.mock.calls.length,
    requests: adverts.mock.calls.length,
    second: launch.second,
    slide: launch.slide?.id,
  }).toEqual({ slide: undefined, ...expected })
})

test('nobody skips the advert while the consent is owed', async () => {
  const { flow, goHome } = await open([[advert(1)]], { hasConsent: false })
  flow.leave()
  expect(goHome).not.toHaveBeenCalled()
})

test('the countdown stands while the screen is covered and goes on from where it was', async () => {
  const { launch, flow, goHome, wait } = await open([[advert(1)]])
  await wait(2300)
  flow.hide()
  await wait(30_000)
  expect(launch.second).toBe(3)
  flow.show()
  await wait(2999)
  expect([launch.second, goHome.mock.calls.length]).toEqual([1, 0])
  await wait(1)
  expect(goHome).toHaveBeenCalledOnce()
})

test('after the consent the second answer counts, and a late first one changes nothing', async () => {
  let answerFirst: (list: AdvertRecord[]) => void = () => {}
  const { launch, flow, goHome, wait } = await open(
    [new Promise<AdvertRecord[]>((resolve) => (answerFirst = resolve)), [advert(2)]],
    { hasConsent: false },
  )
  flow.agree()
  await wait(0)
  answerFirst([])
  await wait(4999)
  expect([launch.slide?.id, launch.second, goHome.mock.calls.length]).toEqual([2, 1, 0])
  await wait(1)
  expect(goHome).toHaveBeenCalledOnce()
})

test('a connection that returns while the settings are open counts at the return', async () => {
  const { launch, flow, adverts, connect, wait } = await open([[advert(1)]], { isOffline: true })
  expect(launch.popup.network).toBe(true)
  flow.hide()
  connect()
  await wait(60_000)
  expect(adverts).not.toHaveBeenCalled()
  flow.show()
  await wait(0)
  expect([launch.popup.network, launch.slide?.id]).toEqual([false, 1])
})

test('who comes back still offline gets home after the countdown; a later connection does nothing', async () => {
  const { flow, goHome, adverts, connect, wait } = await open([[advert(1)]], { isOffline: true })
  flow.hide()
  flow.show()
  await wait(5000)
  connect()
  await wait(10_000)
  expect([goHome.mock.calls.length, adverts.mock.calls.length]).toEqual([1, 0])
})

test('a list that comes while the screen is covered counts at the next show, after the skip it does nothing', async () => {
  let answer: (list: AdvertRecord[]) => void = () => {}
  const late = () => new Promise<AdvertRecord[]>((resolve) => (answer = resolve))
  const covered = await open([late()])
  covered.flow.hide()
  answer([])
  await covered.wait(1000)
  expect(covered.goHome).not.toHaveBeenCalled()
  covered.flow.show()
  expect(covered.goHome).toHaveBeenCalledOnce()

  const skipped = await open([late()])
  skipped.flow.leave()
  answer([advert(1)])
  await skipped.wait(10_000)
  expect([skipped.goHome.mock.calls.length, skipped.launch.second]).toEqual([1, 5])
})
