import { beforeAll, expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { inPage } from '../../../../tests/in-page'
import { usePanel } from './usePanel'

beforeAll(() =>
  vi.stubGlobal(
    'ResizeObserver',
    class {
      observe() {}
      disconnect() {}
    },
  ),
)

type Finger = { identifier: number; clientX: number; clientY: number }
const finger = (identifier: number, clientY: number): Finger => ({ identifier, clientX: 100, clientY })

test('the panel goes with the finger that came first, and comes to rest when that one leaves', () => {
  const stage = document.createElement('div')
  const { result } = inPage(() => usePanel(shallowRef(stage), shallowRef(document.createElement('div'))))
  const { mapHeight, panelEvents } = result
  const feel = (name: 'touchstart' | 'touchmove' | 'touchend', touches: Finger[], changedTouches: Finger[]) =>
    panelEvents[name]({ touches, changedTouches } as unknown as TouchEvent)
  const rest = mapHeight.value

  const [first, second] = [finger(0, 400), finger(1, 300)]
  feel('touchstart', [first], [first])
  feel('touchmove', [finger(0, 440)], [finger(0, 440)])
  expect(mapHeight.value).toBe(rest + 40)
  feel('touchstart', [finger(0, 440), second], [second])
  feel('touchmove', [finger(0, 440), finger(1, 200)], [finger(1, 200)])
  feel('touchend', [finger(0, 440)], [finger(1, 200)])
  expect(mapHeight.value).toBe(rest + 40)
  feel('touchend', [], [finger(0, 440)])
  expect(mapHeight.value).toBe(rest)
})
