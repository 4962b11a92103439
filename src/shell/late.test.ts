import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { keepTrying, lateComponent, tryAgain } from './late'
import { Page, pageKey } from './page'
import { routes } from './routes'

const MINUTE = 60_000
let load = vi.fn()

async function triesIn(milliseconds: number): Promise<number> {
  load.mockClear()
  await vi.advanceTimersByTimeAsync(milliseconds)
  return load.mock.calls.length
}

beforeEach(() => {
  vi.useFakeTimers()
  // One of its own for each test, since the tries never end.
  load = vi.fn(() => Promise.reject<never>())
})
afterEach(() => void vi.useRealTimers())

test('a lost file that nobody waits for is tried a few times, and then once at each chance', async () => {
  void keepTrying(load, { canWait: () => true })
  const tries = [load.mock.calls.length + (await triesIn(MINUTE)), await triesIn(60 * MINUTE)]
  for (let chance = 0; chance < 2; chance++) {
    tryAgain()
    tries.push(await triesIn(60 * MINUTE))
  }
  expect(tries).toEqual([5, 0, 1, 1])
})

test('a lost part of a page is tried for as long as a page that has drawn it is in sight', async () => {
  const part = lateComponent(load)
  function draw() {
    const page = new Page(routes[0]!.path, routes[0]!)
    createApp(part).provide(pageKey, page).mount(document.createElement('div'))
    page.show()
    return page
  }
  const first = draw()
  await triesIn(MINUTE)
  const tries = [await triesIn(5 * MINUTE)]
  first.hide()
  await triesIn(MINUTE)
  tries.push(await triesIn(5 * MINUTE))
  const second = draw()
  tryAgain()
  tries.push(await triesIn(5 * MINUTE))
  second.close()
  first.show()
  tries.push(await triesIn(5 * MINUTE))
  expect(tries).toEqual([10, 0, 11, 10])
})
