import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useDelay } from './useDelay'

it('goes on after the time, and never when the page has gone', async () => {
  vi.useFakeTimers()
  const scope = effectScope()
  const delay = scope.run(useDelay)!
  const steps: string[] = []
  void delay(1500).then(() => steps.push('back'))
  void delay(2000).then(() => steps.push('too late'))
  await vi.advanceTimersByTimeAsync(1499)
  expect(steps).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  scope.stop()
  void delay(10).then(() => steps.push('asked too late'))
  await vi.advanceTimersByTimeAsync(5000)
  expect(steps).toEqual(['back'])
  vi.useRealTimers()
})
