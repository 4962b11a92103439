import { beforeEach, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { phoneFetch } from '@/platform/network'
import { showToast } from '@/shell/toast'
import { orDone } from './orDone'

vi.mock('@/platform/network', () => ({ phoneFetch: vi.fn() }))
vi.mock('@/shell/toast', () => ({ showToast: vi.fn() }))
vi.mock('@/common/phone/pushId', () => ({ getCid: async () => '' }))

const REFUSED = { code: 500, msg: '系統繁忙' }
const lost = new Response(null, { status: 504 })

beforeEach(() => void vi.clearAllMocks())

it.each([
  { name: 'a good answer', answer: Response.json({ code: 200 }), isDone: async () => false, told: [] },
  { name: 'a lost answer to what was done', answer: lost, isDone: async () => true, told: [] },
  { name: 'a lost answer to what wasn’t', answer: lost, isDone: async () => false, told: ['系統錯誤'] },
  { name: 'a lost answer, and none to the look', answer: lost, isDone: () => Promise.reject({}), told: ['系統錯誤'] },
  { name: 'a refusal', answer: Response.json(REFUSED), isDone: async () => false, told: ['系統繁忙'] },
])('after $name tells $told', async ({ answer, isDone, told }) => {
  vi.mocked(phoneFetch).mockResolvedValue(answer)
  const outcome = await orDone(() => request({ url: '/app/send', method: 'POST' }), isDone).then(
    () => 'done',
    () => 'failed',
  )
  expect(outcome).toBe(told.length > 0 ? 'failed' : 'done')
  expect(vi.mocked(showToast).mock.calls.map(([{ title }]) => title)).toEqual(told)
})
