import { beforeEach, expect, it, vi } from 'vitest'
import { device } from './device'
import { QuvanoPhone } from './native'
import { dial } from './otherApps'
import { placeCall } from './telephone'

vi.mock('./host', () => ({ isInstalled: true, isPlayed: false }))
vi.mock('./device', () => ({ device: vi.fn() }))
vi.mock('./otherApps', async (original) => ({ ...(await original<object>()), dial: vi.fn() }))
vi.mock('./native', () => ({ QuvanoPhone: { placeCall: vi.fn() } }))

beforeEach(() => void vi.resetAllMocks())

it.each([
  ['android', true, '+853 6628-0066', ['tel:+85366280066'], []],
  ['android', true, '*21*123#', ['tel:21123'], []],
  ['android', false, '66280066', ['tel:66280066'], ['66280066']],
  ['ios', true, '66280066', [], ['66280066']],
  ['android', true, '', [], []],
])('on %s (allowed: %s) "%s" rings %j and prompts for %j', async (os, isAllowed, phone, rung, prompted) => {
  vi.mocked(device).mockReturnValue({ os } as ReturnType<typeof device>)
  vi.mocked(QuvanoPhone.placeCall).mockImplementation(() => (isAllowed ? Promise.resolve() : Promise.reject()))
  await placeCall(phone)
  expect(vi.mocked(QuvanoPhone.placeCall).mock.calls.map(([{ url }]) => url)).toEqual(rung)
  expect(vi.mocked(dial).mock.calls.flat()).toEqual(prompted)
})
