import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { type RideOrderMessage, bizRideOrderMessageGetOrderMessage } from '@/common/api/chat'
import { inPage } from '../../../../../tests/in-page'
import { linesOf, previewOf } from './messages'
import { useMessages } from './useMessages'

vi.mock('@/common/api/chat')
vi.mock('@/common/api/pay', () => ({ configKey: () => Promise.reject({ code: 500 }) }))

const NOW = new Date('2026-03-10T10:12:00').getTime()
beforeEach(() => void vi.useFakeTimers({ now: NOW }))
afterEach(() => void vi.useRealTimers())

const message = (id: number, more: Partial<RideOrderMessage> = {}) =>
  ({ id, messageType: 0, receiverType: 2, isRead: 0, createTime: '2026-03-10 10:11:00', ...more }) as RideOrderMessage

it('tells the time at the start and after more than five minutes, with the date on other days', () => {
  const times = ['2026-03-09 23:59:00', '2026-03-10 10:00:00', '2026-03-10 10:05:00', '2026-03-10 10:10:01']
  const messages = times.map((createTime, id) => message(id, { createTime }))
  const labels = linesOf(messages, 0, NOW).map(({ dateText }) => dateText)
  expect(labels).toEqual(['2026-03-09 23:59', '10:00', undefined, '10:10'])
})

it('invents no time for a message without one', () => {
  const messages = [null, '2026-03-10 10:11:00'].map((createTime, id) => message(id, { createTime }))
  expect(linesOf(messages, 0, NOW).map(({ dateText }) => dateText)).toEqual(['', '10:11'])
})

it.each<[Partial<RideOrderMessage>, number, boolean]>([
  [{ createTime: '2026-03-10 10:10:01' }, 120, true],
  [{ createTime: '2026-03-10 10:10:00' }, 120, false],
  [{ messageType: 1 }, 120, true],
  [{ messageType: 2 }, 120, false],
  [{ receiverType: 1 }, 120, false],
  [{ createTime: '2026-03-10 10:12:30' }, 0, false],
  [{ createTime: null }, 120, false],
])('%j within %i s can be recalled: %s', (more, window, isRecallable) => {
  expect(linesOf([message(1, more)], window, NOW)[0]).toMatchObject({ isRecallable })
})

it('leaves expired pictures out of the preview, and tells two of one address apart', () => {
  const urls = ['a.png', '', 'a.png']
  const pictures = urls.map((messageFileUrl, id) => message(id, { messageType: 1, messageFileUrl }))
  const lines = linesOf([...pictures, message(9, { messageType: 3, messageFileUrl: 'film' })], 0, NOW)
  expect(previewOf(lines, lines[2]!)).toEqual({ urls: ['a.png', 'a.png'], current: 1 })
  expect(previewOf(lines, lines[1]!).current).toBe(-1)
})

const history = vi.mocked(bizRideOrderMessageGetOrderMessage)
const answers = (data: RideOrderMessage[] | null, delay = 0) =>
  history.mockImplementationOnce(() => new Promise((resolve) => setTimeout(resolve, delay, { code: 200, data })))

it('polls though the first load failed; an answer replaces, keeps or empties the list', async () => {
  history.mockReset().mockRejectedValueOnce({ code: 500 })
  const { result } = inPage(() => useMessages(ref('D1'), () => {}))
  const seen = []
  for (const data of [[message(1), message(2, { isRead: 1 })], null, []]) {
    answers(data)
    await vi.advanceTimersByTimeAsync(5010)
    seen.push([history.mock.lastCall![1], result.lines.value.length])
  }
  const held = { newestId: 2, messageCount: 2, isRead: 1 }
  expect(seen).toEqual([
    [{ messageCount: 0 }, 2],
    [held, 2],
    [held, 0],
  ])
})

it('never lets a slow answer bring back an older list', async () => {
  history.mockReset()
  answers([message(1), message(2)], 2000)
  answers([message(1)], 100)
  const { result } = inPage(() => useMessages(ref('D1'), () => {}))
  await vi.advanceTimersByTimeAsync(0)
  void result.reload()
  await vi.advanceTimersByTimeAsync(3000)
  expect(result.lines.value.map(({ id }) => id)).toEqual([1])
})

it('reads nothing on behalf of a passenger who left during a send', async () => {
  history.mockReset()
  answers([])
  const { result, close } = inPage(() => useMessages(ref('D1'), () => {}))
  await vi.advanceTimersByTimeAsync(10)
  close()
  await result.reload()
  expect(history).toHaveBeenCalledTimes(1)
})
