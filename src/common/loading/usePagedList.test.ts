import { afterEach, describe, expect, it, vi } from 'vitest'
import { isInBackground } from '@/common/request'
import { inPage } from '../../../tests/in-page'
import { usePagedList } from './usePagedList'

type Query = { pageNum: number; pageSize: number }
type Answer = { rows: string[]; total: number }

/** A back end that answers when the test says so. */
function list() {
  const calls: (Query & { isQuiet: boolean; answer: (answer: Answer) => Promise<void>; fail: () => Promise<void> })[] =
    []
  const settled = () => new Promise<void>((resolve) => setTimeout(resolve))
  const load = (query: Query) =>
    new Promise<Answer>((resolve, reject) =>
      calls.push({
        ...query,
        isQuiet: isInBackground(),
        answer: (answer) => (resolve(answer), settled()),
        fail: () => (reject({ code: 500 }), settled()),
      }),
    )
  return { calls, ...inPage(() => usePagedList(load, { pageSize: 2 })) }
}

afterEach(() => void vi.useRealTimers())

describe('a paged list', () => {
  it('comes page by page, one load at a time, and says when it is complete', async () => {
    const { calls, result, page } = list()
    void result.refresh()
    expect(result.status.value).toBe('loading')
    await calls[0]!.answer({ rows: ['a', 'b'], total: 3 })
    expect(result.status.value).toBe('loadmore')

    page.run('reachBottom')
    page.run('reachBottom')
    expect(calls.map((call) => call.pageNum)).toEqual([1, 2])
    await calls[1]!.answer({ rows: ['c'], total: 3 })
    expect(result.rows.value).toEqual(['a', 'b', 'c'])
    expect(result.status.value).toBe('nomore')
    page.run('reachBottom')
    expect(calls).toHaveLength(2)
  })

  it('asks for the same page again after a failure', async () => {
    const { calls, result } = list()
    void result.refresh()
    await calls[0]!.answer({ rows: ['a', 'b'], total: 4 })
    void result.loadMore()
    await calls[1]!.fail()
    expect(result.status.value).toBe('loadmore')
    void result.loadMore()
    expect(calls[2]!.pageNum).toBe(2)
  })

  it.each(['answer', 'fail'] as const)('loads its pages anew behind them, and the next follows an %s', async (end) => {
    const { calls, result, page } = list()
    void result.reload()
    await calls[0]!.answer({ rows: ['a', 'b'], total: 6 })
    void result.loadMore()
    await calls[1]!.answer({ rows: ['c', 'd'], total: 6 })

    void result.reload()
    page.run('reachBottom')
    expect(result.rows.value).toEqual(['a', 'b', 'c', 'd'])
    expect(calls.slice(2)).toMatchObject([{ pageNum: 1, pageSize: 4 }])
    await calls[2]![end]({ rows: ['b', 'c', 'd', 'e'], total: 5 })
    expect(result.rows.value.join('')).toBe(end === 'answer' ? 'bcde' : 'abcd')
    expect(calls.slice(3)).toMatchObject([{ pageNum: 3, pageSize: 2 }])
    expect(calls.map(({ isQuiet }) => isQuiet)).toEqual([false, false, true, false])
  })

  it('renews its rows a little later if they didn’t come at a return', async () => {
    const { calls, result } = list()
    void result.reload()
    await calls[0]!.answer({ rows: ['a', 'b'], total: 2 })
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    void result.reload()
    void calls[1]!.fail()
    await vi.advanceTimersByTimeAsync(5000)
    void calls[2]!.answer({ rows: ['new', 'a'], total: 2 })
    await vi.advanceTimersByTimeAsync(0)
    expect(result.rows.value).toEqual(['new', 'a'])
    expect(calls[2]!.isQuiet).toBe(true)
  })

  it('lets another filter’s rows linger until the first page has come or failed', async () => {
    const { calls, result } = list()
    void result.refresh()
    await calls[0]!.answer({ rows: ['a', 'b'], total: 4 })
    void result.refresh({ isOther: true, lingers: true })
    expect(result.rows.value).toEqual(['a', 'b'])
    void result.refresh()
    await calls[2]!.fail()
    expect([result.rows.value, result.hasFailed.value]).toEqual([[], true])
    void result.loadMore()
    expect(calls[3]!.pageNum).toBe(1)
  })

  it('is empty by the back end’s word alone', async () => {
    const { calls, result } = list()
    expect(result.state.value).toBe('waiting')
    void result.refresh()
    await calls[0]!.fail()
    expect(result.state.value).toBe('failed')
    void result.retry()
    expect(result.state.value).toBe('waiting')
    await calls[1]!.answer({ rows: [], total: 0 })
    expect(result.state.value).toBe('empty')
    void result.refresh()
    expect(result.state.value).toBe('empty')
    await calls[2]!.fail()
    expect(result.state.value).toBe('failed')
    void result.retry()
    await calls[3]!.answer({ rows: ['a'], total: 1 })
    void result.refresh()
    await calls[4]!.fail()
    expect(result.state.value).toBe('here')
    void result.refresh()
    await calls[5]!.answer({ rows: [], total: 0 })
    void result.reload()
    expect(result.state.value).toBe('waiting')
  })

  it('takes no rows that were on their way when it was cleared', async () => {
    const { calls, result } = list()
    void result.refresh()
    result.clear()
    await calls[0]!.answer({ rows: ['a'], total: 1 })
    expect([result.rows.value, result.status.value]).toEqual([[], 'loadmore'])
  })

  it('drops what another tab asked for', async () => {
    const { calls, result } = list()
    void result.refresh()
    await calls[0]!.answer({ rows: ['old 1', 'old 2'], total: 9 })
    const outdated = result.loadMore()
    void result.refresh({ isOther: true })
    expect([result.rows.value, result.total.value, result.isLoaded.value]).toEqual([[], 0, false])
    await calls[1]!.answer({ rows: ['old 3'], total: 9 })
    // A button may wait for this promise, so it must end.
    await outdated
    expect(result.status.value).toBe('loading')
    await calls[2]!.answer({ rows: [], total: 0 })
    expect(result.rows.value).toEqual([])
    expect(result.status.value).toBe('nomore')
  })

  it.each(['answer', 'fail'] as const)(
    'ends the pull-down indicator on %s and keeps the rows until then',
    async (end) => {
      const { calls, result, page } = list()
      void result.refresh()
      await calls[0]!.answer({ rows: ['a'], total: 1 })
      page.isRefreshing.value = true
      page.run('pullDownRefresh')
      expect(result.rows.value).toEqual(['a'])
      expect(page.isRefreshing.value).toBe(true)
      await calls[1]![end]({ rows: ['b'], total: 1 })
      expect(page.isRefreshing.value).toBe(false)
      expect(result.rows.value).toEqual([end === 'answer' ? 'b' : 'a'])
    },
  )

  it('shows a fault of ours to the log instead of an empty list', async () => {
    const { result } = inPage(() => usePagedList(vi.fn().mockRejectedValue(new TypeError('x is undefined'))))
    await expect(result.refresh()).rejects.toThrow(TypeError)
  })
})
