import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { inPage } from '../../../../tests/in-page'
import { useConversations } from './useConversations'

const { list, total, unreadInfo, del } = vi.hoisted(() => ({
  list: vi.fn(),
  total: vi.fn(),
  unreadInfo: vi.fn(),
  del: vi.fn(),
}))
vi.mock('@/common/api/chat', () => ({
  bizRideOrderMessageList: list,
  bizRideOrderMessageGetUnReadCount: total,
  bizRideOrderMessageUnreadInfo: unreadInfo,
  bizRideOrderMessageDel: del,
}))

const A = { id: 1, batchNo: 'A', driverName: '陳師傅', orderStatus: 135, unreadCount: 2, messageTw: '舊' }
const B = { id: 2, batchNo: 'B', driverName: '何師傅', orderStatus: 150, unreadCount: 1, messageTw: '多謝' }

beforeEach(() => {
  vi.useFakeTimers()
  list.mockReset().mockResolvedValue({ rows: [A, B], total: 2 })
  total.mockReset().mockResolvedValue({ data: 3 })
  unreadInfo.mockReset().mockResolvedValue({ data: null })
})
afterEach(() => vi.useRealTimers())

async function open() {
  const { result: chat, page } = inPage(useConversations)
  await chat.reload()
  return { chat, page }
}

it('merges a polled message into its row, asks for the total again, and stops when hidden', async () => {
  const { chat, page } = await open()
  const lastUnReadMessage = { id: 9, batchNo: 'A', messageTw: '新', driverName: null, orderStatus: null }
  unreadInfo.mockResolvedValue({ data: { unReadCount: 4, lastUnReadMessage } })
  total.mockResolvedValue({ data: 5 })
  await vi.advanceTimersByTimeAsync(5000)
  expect(chat.rows.value).toEqual([{ ...A, id: 9, messageTw: '新', unreadCount: 4 }, B])
  expect(chat.unReadChatNum.value).toBe(5)

  page.hide()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(unreadInfo.mock.calls).toEqual([['A']])
})

it('asks for an empty list again until somebody has written', async () => {
  list.mockResolvedValueOnce({ rows: null, total: 0 }).mockRejectedValueOnce({ code: 500 })
  total.mockResolvedValueOnce({ data: 0 })
  const { chat } = await open()
  await vi.advanceTimersByTimeAsync(15_000)
  expect([list.mock.calls.length, chat.rows.value, chat.unReadChatNum.value]).toEqual([3, [A, B], 3])
})

it.each([
  { left: [B], isDone: true },
  { left: [A, B], isDone: false },
])(
  'the answer to a deletion is lost: it has failed only if the conversation is still there',
  async ({ left, isDone }) => {
    const { chat } = await open()
    del.mockRejectedValue({ errMsg: 'request:fail 502', statusCode: 502 })
    list.mockResolvedValue({ rows: left, total: left.length })
    const removing = chat.remove(chat.rows.value[0]!).then(
      () => true,
      () => false,
    )
    expect(await removing).toBe(isDone)
    expect(chat.rows.value).toEqual(left)
  },
)

it('shows no conversation twice: not after a failed reload, and not when a new one has moved the pages', async () => {
  const pageOf = (...names: string[]) => ({ rows: names.map((batchNo) => ({ batchNo })), total: 25 })
  list.mockResolvedValueOnce(pageOf('A', 'B')).mockResolvedValueOnce(pageOf('B', 'C'))
  list.mockRejectedValueOnce({ code: 500 }).mockResolvedValueOnce(pageOf('D'))
  const { chat } = await open()
  for (const step of [chat.pages.loadMore, chat.reload, chat.pages.loadMore]) await step()
  expect(list.mock.calls.map(([{ pageNum }]) => pageNum)).toEqual([1, 2, 1, 3])
  expect(chat.rows.value.map(({ batchNo }) => batchNo).join('')).toBe('ABCD')
})
