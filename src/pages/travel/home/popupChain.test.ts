import { expect, test } from 'vitest'
import type { AdvertRecord } from '@/common/api/advert'
import type { AppNotice, AppVersionUpdate, PlatformWithdrawal } from '@/common/api/notice'
import { type ChainNeeds, popupChain } from './popupChain'

const [PAST, FUTURE] = ['2020-01-01 00:00:00', '2099-01-01 00:00:00']
const update = (isMustUpdate: number): AppVersionUpdate => ({ appUrl: 'a', isMustUpdate })
const stop = (promptType: string, end = FUTURE): PlatformWithdrawal => ({
  promptType,
  promptContent: 'x',
  withdrawalBeginTime: PAST,
  withdrawalEndTime: end,
})
const notice = (id: number): AppNotice => ({ id, openInterval: 1, contentZhHant: '', contentZhHans: '', contentEn: '' })
const popup: AdvertRecord = { id: 1, pic: '', url: '', type: '2', bannerPosition: '0' }
const strip: AdvertRecord = { ...popup, type: '4', bannerPosition: '2' }

type Start = {
  update?: AppVersionUpdate
  push?: 'none' | 'system' | 'window'
  stop?: PlatformWithdrawal
  notices?: AppNotice[]
  hidden?: { id: number; time: number }[]
  adverts?: AdvertRecord[]
  isLogin?: boolean
  isCovered?: boolean
  /** The calls that the back end refuses. */
  refused?: keyof ChainNeeds
}

/**
 * Makes a chain of windows for this start. `seen` gets the names of all windows and questions that open, in their
 * order.
 */
function chainOf(start: Start) {
  const seen: string[] = []
  const stored = { times: start.hidden as unknown }
  const show = (name: string) => async () => void seen.push(name)
  const needs: ChainNeeds = {
    adverts: () => start.adverts ?? [],
    isLogin: () => start.isLogin ?? false,
    isCovered: () => start.isCovered ?? false,
    askUpdate: async () => start.update ?? null,
    pushQuestion: () => start.push ?? 'none',
    askSystem: show('system question'),
    registerPush: () => {},
    askPlatformStop: async () => start.stop ?? null,
    askNotices: async () => start.notices ?? [],
    noticeTimes: { read: () => stored.times, write: (times) => void (stored.times = times) },
    showUpdate: show('upgrade'),
    showPushQuestion: show('push'),
    showStop: show('withdrawal'),
    showNotices: async (list) => void seen.push('notice', ...list.map(({ id }) => `N${id}`)),
    showAdverts: show('adverts'),
    showCoupons: show('coupons'),
  }
  if (start.refused) Object.assign(needs, { [start.refused]: () => Promise.reject({ code: 500 }) })
  return { chain: popupChain(needs), seen, stored }
}

/** Closes each window that opens, until none does. */
async function run(start: Start) {
  const { chain, seen, stored } = chainOf(start)
  await chain.start()
  for (let closed = 0; closed < seen.length; closed++) await chain.closed(seen[closed]!)
  return { seen: seen.join(', '), stored }
}

const soon = Date.now() + 86_400_000
const two = {
  notices: [notice(1), notice(2)],
  hidden: [
    { id: 1, time: 5 },
    { id: 2, time: soon },
    { id: 9, time: soon },
  ],
}

test.each<[string, Start, string]>([
  ['nothing to tell', {}, ''],
  ['a passenger who is known', { isLogin: true, adverts: [strip] }, 'coupons'],
  ['popup adverts, which stand in for the coupons', { isLogin: true, adverts: [popup] }, 'adverts'],
  [
    'everything',
    { update: update(0), push: 'window', stop: stop('1,2'), ...two, adverts: [popup, strip] },
    'upgrade, push, withdrawal, notice, N1, adverts',
  ],
  ['a phone that asks itself', { push: 'system', notices: [notice(3)] }, 'system question, notice, N3'],
  ['a notice that only has a bar', { stop: stop('2'), notices: [notice(3)] }, 'notice, N3'],
  [
    'a stop that nobody is told of',
    { stop: { ...stop(''), promptType: null as unknown as string }, notices: [notice(3)] },
    'notice, N3',
  ],
  ['a notice whose time is over', { stop: stop('1,2', PAST), adverts: [popup] }, 'adverts'],
  ['another page on top', { isCovered: true, update: update(0), notices: [notice(3)], adverts: [popup] }, ''],
  ['a refused update', { refused: 'askUpdate', adverts: [popup] }, ''],
  ['refused notices', { push: 'window', refused: 'askNotices', adverts: [popup] }, 'push'],
])('with %s', async (_case, start, windows) => {
  expect((await run(start)).seen).toBe(windows)
})

test('only hidings that go on are kept', async () => {
  expect((await run(two)).stored.times).toEqual([{ id: 2, time: soon }])
})

test('nothing leads past an update that must be answered', async () => {
  const { chain, seen } = chainOf({ update: update(1), notices: [notice(1)] })
  await chain.start()
  await chain.closed('withdrawal')
  expect(seen).toEqual(['upgrade'])
})

test('a notice that is closed before the start leads nowhere, and each window comes once', async () => {
  const { chain, seen } = chainOf({ notices: [notice(3)] })
  await chain.closed('withdrawal')
  expect(seen).toEqual([])
  await Promise.all([chain.start(), chain.start()])
  expect(seen).toEqual(['notice', 'N3'])
})

test('a reminder that is closed later asks for news again', async () => {
  const { chain, seen } = chainOf({ adverts: [popup] })
  await chain.start()
  await chain.closed('withdrawal')
  await chain.closed('couponModel')
  expect(seen).toEqual(['adverts', 'adverts'])
})
