import { expect, it, vi } from 'vitest'
import { type BankReport, bankPlugin } from '@/platform/payment'
import { PAY, openingOf } from './waysToPay'

const plugin = vi.hoisted(() => ({ hears: new Set<(report: BankReport) => void>(), back: () => {} }))
vi.mock('@/platform/payment', () => ({
  bankPlugin: {
    openPay: vi.fn(() => new Promise<void>((resolve) => (plugin.back = resolve))),
    onResult(hear: (report: BankReport) => void) {
      plugin.hears.add(hear)
      return () => plugin.hears.delete(hear)
    },
  },
}))

const report = (news: BankReport) => plugin.hears.forEach((hear) => hear(news))
const PAID = { result: '{"resultCode":2000}' }
const back = async () => {
  plugin.back()
  await Promise.resolve()
}

async function open() {
  const outcomes: string[] = []
  const open = await openingOf(PAY.boc, { payOrderString: {} } as Parameters<typeof openingOf>[1])
  void open!((outcome) => outcomes.push(outcome))
  return outcomes
}

it.each([
  ['before the return', [PAID, 'back'], ['taken']],
  ['after it', ['back', PAID, PAID], ['opened', 'taken']],
  ['that there is no app', [{ result: -2 }, 'back'], ['missing']],
  ['a failure', [{ result: '{"resultCode":0}' }, 'back'], ['opened']],
  ['nothing legible', ['back', { result: 'paid' }], ['opened']],
  ['on a contract', ['back', { ...PAID, type: 'singWithHold' }], ['opened']],
] as const)('hears a bank’s app report %s', async (_, events, outcomes) => {
  const heard = await open()
  for (const event of events) await (event === 'back' ? back() : report(event))
  expect(heard).toEqual(outcomes)
})

it('takes a report for the payment that was opened last', async () => {
  const first = await open()
  await back()
  const second = await open()
  report(PAID)
  expect([first, second]).toEqual([['opened'], ['taken']])
  expect(bankPlugin.openPay).toHaveBeenCalled()
})

it('opens no bank for a way to pay that it does not know', async () => {
  const data = { payOrderString: {}, guideUrl: 'https://bank' } as Parameters<typeof openingOf>[1]
  expect(await openingOf(6, data)).toBeUndefined()
})
