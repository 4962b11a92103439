import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { UserInfo } from '@/common/api/passenger'
import { loadTexts } from '@/locale'
import { dialog } from '@/shell/dialog'
import { currentPage } from '@/shell/navigation'
import { inPage } from '../../../tests/in-page'
import { useDriverTakeOver, useTakeOver } from './useTakeOver'

vi.mock('@/shell/navigation', async (original) => ({ ...(await original<object>()), currentPage: vi.fn() }))

const ME = { id: 1, name: '陳大文', phoneAreaCode: '00853', phone: '66881234' } as UserInfo
const OTHER = { id: 2, name: '付款已就緒，請按「切換」', phoneAreaCode: '00853', phone: '66885678' } as UserInfo

beforeEach(() => loadTexts('start'))
afterEach(() => void delete window.quvanoUni)

function open(use = useTakeOver) {
  const { result, page } = inPage(use)
  vi.mocked(currentPage).mockReturnValue(page)
  return result
}

it.each([
  ['a guest', undefined, /\+853 66885678/],
  ['a passenger', ME, /\+853 66885678.*\+853 66881234/],
])('asks %s in words that name accounts by their numbers alone, and prefers a refusal', async (_, current, content) => {
  const answer = open()(OTHER, current)
  const { options } = await vi.waitUntil(() => dialog.value)
  expect(options).toMatchObject({ content: expect.stringMatching(content), isCancelMain: true })
  expect(options.content).not.toMatch(/付款|陳大文/)
  dialog.value!.answer({ confirm: false, cancel: true })
  expect(await answer).toBe(false)
})

it.each([
  ['the newcomer', { ...OTHER, phone: '' }, ME],
  ['the passenger', OTHER, { ...ME, phone: '' }],
])('offers no sign-in where %s has no number', async (_, newcomer, current) => {
  expect(await open()(newcomer, current)).toBe(false)
})

it('asks nothing once the page has been left', async () => {
  const mayTakeOver = open()
  vi.mocked(currentPage).mockReturnValue(inPage(() => {}).page)
  expect(await mayTakeOver(OTHER, ME)).toBe(false)
})

it('a driver app’s code needs no answer in that app, which has signed its driver in, but anywhere else', async () => {
  const outside = open(useDriverTakeOver)(OTHER)
  const { answer } = await vi.waitUntil(() => dialog.value)
  answer({ confirm: false, cancel: true })
  expect(await outside).toBe(false)

  const inside = open(useDriverTakeOver)(OTHER)
  window.quvanoUni = { getEnv: vi.fn(), postMessage: vi.fn() }
  expect(await inside).toBe(true)
})
