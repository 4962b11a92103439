import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { inPage } from '../../../../tests/in-page'
import { useSuggestions } from './useSuggestions'

const asked = vi.hoisted(() => new Map<string, { answer: () => void; fail: () => void }>())
vi.mock('@/common/api/map', () => ({
  mapInputtips: ({ keywords }: { keywords: string }) =>
    new Promise((resolve, reject) => {
      const tips = [{ name: `${keywords}!`, location: '113,22' }]
      asked.set(keywords, { answer: () => resolve({ info: 'OK', tips }), fail: () => reject({}) })
    }),
}))

function open() {
  const { result, page, close } = inPage(useSuggestions)
  async function type(text: string, pause: number) {
    result.searchKey.value = text
    await vi.advanceTimersByTimeAsync(pause)
  }
  async function listAfter(keywords: string, end: 'answer' | 'fail') {
    asked.get(keywords)![end]()
    await vi.advanceTimersByTimeAsync(0)
    return result.places.record.value?.map(({ title }) => title)
  }
  return { type, listAfter, search: result.search, page, close }
}

beforeEach(() => {
  vi.useFakeTimers()
  asked.clear()
})
afterEach(() => vi.useRealTimers())

test('only the last text of a burst is searched, never one letter, and nothing once the page has gone', async () => {
  const { type, close } = open()
  await type('a', 2000)
  for (const text of ['ab', 'abc', 'abcd']) await type(text, 790)
  await type('abcd', 10)
  await type('abcde', 400)
  close()
  await vi.advanceTimersByTimeAsync(2000)
  expect([...asked.keys()]).toEqual(['abcd'])
})

test('the search key asks at once, and a text that is cleared in time is never asked for', async () => {
  const { type, search } = open()
  await type('ab', 100)
  search()
  await type('abc', 100)
  await type('', 2000)
  search()
  expect([...asked.keys()]).toEqual(['ab'])
})

test('a lost search is repeated when the page shows', async () => {
  const { type, listAfter, page } = open()
  await type('ab', 800)
  expect(await listAfter('ab', 'fail')).toBeUndefined()
  asked.clear()
  page.hide()
  await type('ab', 0)
  page.show()
  await type('ab', 0)
  expect(await listAfter('ab', 'answer')).toEqual(['ab!'])
})

test('neither a late answer nor a failure takes the list away', async () => {
  const { type, listAfter } = open()
  await type('ab', 800)
  await type('abc', 800)
  expect(await listAfter('abc', 'answer')).toEqual(['abc!'])
  expect(await listAfter('ab', 'answer')).toEqual(['abc!'])
  await type('abcd', 800)
  expect(await listAfter('abcd', 'fail')).toEqual(['abc!'])
})
