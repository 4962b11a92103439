import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { isInBackground } from '@/common/request'
import { wait } from '@/common/time/wait'
import type { NetworkStatus } from '@/platform/network'
import { inPage } from '../../../tests/in-page'
import { useExtra } from './useExtra'

const network = vi.hoisted((): { changes: (status: NetworkStatus) => void } => ({ changes: () => {} }))
vi.mock('@/platform/network', () => ({
  onNetworkChange(listener: typeof network.changes) {
    network.changes = listener
    return () => {}
  },
}))

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const lost = () => Promise.reject({ code: 500, msg: '系統繁忙' })
const silent = () => new Promise<never>(() => {})
const nothing = async () => null
const data = async () => 'data'
const late = (seconds: number) => () => wait(1000 * seconds).then(() => 'late')

type Step = 'hide' | 'show' | 'close' | 'network' | 'forbid' | 'allow'
type Case = {
  answers: (() => Promise<string | null>)[]
  /** By the second in which they happen. */
  steps?: Record<number, Step>
  asked: number[]
  state: string
  record?: string
}

it.each<[string, Case]>([
  ['come once', { answers: [data], steps: { 3: 'hide', 5: 'show', 7: 'network' }, asked: [0], state: 'here' }],
  ['do not exist', { answers: [nothing], steps: { 3: 'hide', 5: 'show' }, asked: [0], state: 'empty' }],
  ['fail, and come after pauses', { answers: [lost, lost, data], asked: [0, 2, 6], state: 'here' }],
  ['never come', { answers: [], asked: [0, 2, 6, 14], state: 'failed' }],
  ['hang', { answers: [silent, data], asked: [0, 12], state: 'here' }],
  ['need twelve seconds', { answers: [late(12), late(12)], asked: [0, 12], state: 'here', record: 'late' }],
  [
    'hang until the page shows again',
    { answers: [silent, data], steps: { 3: 'hide', 5: 'show' }, asked: [0, 5], state: 'here' },
  ],
  [
    'hang until the network returns',
    { answers: [silent, data], steps: { 4: 'network' }, asked: [0, 4], state: 'here' },
  ],
  [
    'fail before the page is covered',
    { answers: [lost], steps: { 1: 'hide', 8: 'network' }, asked: [0], state: 'failed' },
  ],
  ['fail before the page closes', { answers: [lost], steps: { 1: 'close' }, asked: [0], state: 'failed' }],
  [
    'come to a covered page',
    { answers: [late(5)], steps: { 1: 'hide', 8: 'show' }, asked: [0], state: 'here', record: 'late' },
  ],
  ['come twice', { answers: [late(8), data], steps: { 4: 'network' }, asked: [0, 4], state: 'here' }],
  [
    'fail late, after a newer request',
    {
      answers: [() => wait(5000).then(lost), late(9)],
      steps: { 4: 'network' },
      asked: [0, 4],
      state: 'here',
      record: 'late',
    },
  ],
  [
    'must wait',
    { answers: [data], steps: { 0: 'forbid', 3: 'hide', 4: 'show', 9: 'allow' }, asked: [9], state: 'here' },
  ],
])(
  'data that %s are asked for until they have come',
  async (_, { answers, steps = {}, asked, state, record = 'data' }) => {
    const coming = [...answers]
    const askedAt: number[] = []
    const mayAsk = ref(steps[0] !== 'forbid')
    const begin = Date.now()
    let isQuiet = true
    const { result, page, close } = inPage(() =>
      useExtra(() => {
        isQuiet &&= isInBackground()
        askedAt.push((Date.now() - begin) / 1000)
        return (coming.shift() ?? lost)()
      }, mayAsk),
    )
    const take: Record<Step, () => void> = {
      hide: () => page.hide(),
      show: () => page.show(),
      close,
      network: () => network.changes({ isConnected: true, networkType: 'wifi' }),
      forbid: () => {},
      allow: () => void (mayAsk.value = true),
    }
    for (let second = 0; second < 26; second++) {
      if (steps[second]) take[steps[second]!]()
      await vi.advanceTimersByTimeAsync(1000)
    }
    expect(askedAt).toEqual(asked)
    expect(isQuiet).toBe(true)
    expect(result.state.value).toBe(state)
    expect(result.record.value).toBe(state === 'here' ? record : undefined)
    if (state === 'failed') expect(result.refusal.value).toBe('系統繁忙')
    close()
  },
)
