import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { remembering } from './remembering'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test('an answer counts for some minutes, and longer only if no new one comes', async () => {
  const ask = vi.fn<(region: string) => Promise<string>>()
  const closedStreets = remembering(ask)
  ask.mockRejectedValueOnce('offline')
  await expect(closedStreets('macau')).rejects.toBe('offline')
  ask.mockResolvedValueOnce('Avenida').mockResolvedValueOnce('none')
  expect([await closedStreets('macau'), await closedStreets('taipa'), await closedStreets('macau')]).toEqual([
    'Avenida',
    'none',
    'Avenida',
  ])
  vi.advanceTimersByTime(600_000)
  ask.mockRejectedValueOnce('offline')
  expect(await closedStreets('macau')).toBe('Avenida')
  ask.mockResolvedValueOnce('open')
  expect([await closedStreets('macau'), await closedStreets('macau')]).toEqual(['open', 'open'])
})
