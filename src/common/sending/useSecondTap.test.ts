import { afterEach, expect, test, vi } from 'vitest'
import { inPage } from '../../../tests/in-page'
import { useSecondTap } from './useSecondTap'

afterEach(() => void vi.useRealTimers())

test.each([
  { what: 'a finger in the same place', isSecond: true },
  { what: 'a finger that has slipped', x: 20, isSecond: true },
  { what: 'a finger on another button', x: 80, isSecond: false },
  { what: 'a finger a moment later', after: 450, isSecond: false },
  { what: 'a finger on a page that has come since', after: 450, comesLate: true, isSecond: true },
  { what: 'a mouse’s double click', pointerType: 'mouse', detail: 2, isSecond: true },
  { what: 'a mouse on another button', pointerType: 'mouse', isSecond: false },
  { what: 'the keyboard', detail: 0, isSecond: false },
])(
  '$what: the second half of a double tap: $isSecond',
  ({ x = 0, after = 150, comesLate, pointerType = 'touch', detail = 1, isSecond }) => {
    vi.useFakeTimers()
    const { result, page, close } = inPage(useSecondTap)
    vi.advanceTimersByTime(1000)
    function tap(click: MouseEventInit) {
      if (click.detail) document.dispatchEvent(new PointerEvent('pointerdown', { pointerType, ...click }))
      document.dispatchEvent(new MouseEvent('click', click))
    }
    tap({ detail: 1, clientX: 0, clientY: 0 })
    expect(result()).toBe(false)
    vi.advanceTimersByTime(after)
    if (comesLate) {
      page.hide()
      page.show()
    }
    tap({ detail, clientX: x, clientY: 0 })
    expect(result()).toBe(isSecond)
    close()
  },
)
