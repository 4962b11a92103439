import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { anchorPointSave } from '@/common/api/purchase'
import { ANCHOR_POINT_TYPE, ScrollObserver } from './ScrollObserver'

vi.mock('@/common/api/purchase', () => ({ anchorPointSave: vi.fn() }))

const sent = vi.mocked(anchorPointSave).mock
/** The visible part of each card, by its id. */
let shares: Record<string, number> = {}

beforeEach(() => {
  vi.useFakeTimers()
  sent.calls.length = 0
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(readonly tell: (entries: object[]) => void) {}
      observe = (target: Element) =>
        void setTimeout(() =>
          this.tell([{ target, isIntersecting: shares[target.id]! > 0, intersectionRatio: shares[target.id] }]),
        )
      disconnect() {}
    },
  )
})
afterEach(() => {
  ScrollObserver.off()
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

function pageWith(seen: Record<string, number>) {
  shares = { ...shares, ...seen }
  const scroller = document.createElement('div')
  scroller.innerHTML = Object.keys(seen)
    .map((id) => `<p class="card" id="${id}"></p>`)
    .join('')
  return { scroller }
}
const look = (page: { scroller: HTMLElement }) => ScrollObserver.on(page, '.card', ANCHOR_POINT_TYPE.groupSale)

test('cards half in sight are reported once the list has been still for two seconds', async () => {
  const page = pageWith({ a: 0.6, b: 0.5, c: 0.4, d: 0 })
  for (let scrolled = 0; scrolled < 10; scrolled++) {
    look(page)
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(sent.calls).toEqual([])
  await vi.advanceTimersByTimeAsync(10_000)
  expect(sent.calls).toEqual([[[{ anchorPointType: 'GROUP_SALE', saleGoodsIds: ['a', 'b'] }]]])
})

test('nothing is reported of a list without cards in sight, of a page that closed, or that another one took over', async () => {
  look(pageWith({ a: 0.3 }))
  await vi.advanceTimersByTimeAsync(5000)
  look(pageWith({ b: 1 }))
  await vi.advanceTimersByTimeAsync(1900)
  ScrollObserver.off()
  await vi.advanceTimersByTimeAsync(5000)
  expect(sent.calls).toEqual([])
  look(pageWith({ c: 1 }))
  await vi.advanceTimersByTimeAsync(1000)
  look(pageWith({ d: 1 }))
  await vi.advanceTimersByTimeAsync(5000)
  expect(sent.calls).toMatchObject([[[{ saleGoodsIds: ['d'] }]]])
})
