import { expect, test, vi } from 'vitest'
import { request } from '@/common/request'
import { getStorage } from '@/platform/storage'
import { getJoinUsList } from './settings'

vi.mock('@/common/request', () => ({ request: vi.fn() }))

test('a join-us list that comes as null is an empty one', async () => {
  vi.mocked(request).mockResolvedValue({ code: 200, rows: null })
  await getJoinUsList()
  expect(getStorage('mine_joinUsList')).toBe('[]')
})
