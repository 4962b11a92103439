import { afterEach, expect, it, vi } from 'vitest'
import { inPage } from '../../../../tests/in-page'
import { usePlaceSearch } from './usePlaceSearch'

const asked = vi.hoisted(() => new Map<string, (info: string) => void>())
vi.mock('@/common/api/map', () => ({
  mapInputtips: ({ keywords }: { keywords: string }) =>
    new Promise((resolve) => {
      const tips = [
        { name: keywords, location: '113,22' },
        { name: 'a bus line', location: [] },
      ]
      asked.set(keywords, (info) => resolve({ info, tips }))
    }),
}))

afterEach(() => vi.useRealTimers())

it('searches in the pauses, and keeps its places against an older answer, a refusal and an empty field', async () => {
  vi.useFakeTimers()
  const { searchKey, searchList } = inPage(usePlaceSearch).result
  async function type(text: string, pause = 500) {
    searchKey.value = text
    await vi.advanceTimersByTimeAsync(pause)
  }

  await type('a', 490)
  await type('ab')
  await type('abc')
  asked.get('abc')!('OK')
  asked.get('ab')!('OK')
  await type('abc', 0)
  await type('x')
  asked.get('x')!('BUSY')
  await type('x', 0)
  await type('')
  expect([...asked.keys()]).toEqual(['ab', 'abc', 'x'])
  expect(searchList.value?.map(({ title }) => title)).toEqual(['abc'])
})
