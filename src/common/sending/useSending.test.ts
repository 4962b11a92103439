import { describe, expect, it, vi } from 'vitest'
import { request } from '@/common/request'
import { phoneFetch } from '@/platform/network'
import { inPage } from '../../../tests/in-page'
import { useSending } from './useSending'

vi.mock('@/platform/network', () => ({ phoneFetch: vi.fn() }))

function held() {
  const steps: { resolve: () => void; reject: (reason: unknown) => void }[] = []
  const step = vi.fn<(order: string) => Promise<void>>(
    () => new Promise((resolve, reject) => steps.push({ resolve, reject })),
  )
  return { steps, step }
}

describe('a button that sends', () => {
  it('sends once, however often it is tapped', async () => {
    const { steps, step } = held()
    const { result } = inPage(() => useSending(step))
    const first = result.send('a')
    await result.send('b')
    expect(step.mock.calls).toEqual([['a']])
    expect(result.isSending.value).toBe(true)
    steps[0]!.resolve()
    await first
    expect(result.isSending.value).toBe(false)
  })

  it('is free again after a refusal, and hides no fault of ours', async () => {
    const { steps, step } = held()
    const { result } = inPage(() => useSending(step))
    const refused = result.send('a')
    steps[0]!.reject({ code: 500, msg: 'sold out' })
    await refused
    const broken = result.send('b')
    steps[1]!.reject(new TypeError('x is undefined'))
    await expect(broken).rejects.toThrow(TypeError)
    expect(result.isSending.value).toBe(false)
  })

  it('is free at the return from the app that it handed over to, and an old step frees nothing that was sent since', async () => {
    const { steps, step } = held()
    const { result, page } = inPage(() => {
      const sending = useSending((order: string): Promise<void> => sending.handOver(step(order)))
      return sending
    })
    const old = result.send('a')
    page.hide()
    page.show()
    expect(result.isSending.value).toBe(false)
    void result.send('b')
    steps[0]!.resolve()
    await old
    expect(result.isSending.value).toBe(true)
  })

  it('stays locked over an app switch while its request is on its way', async () => {
    let answer!: (response: Response) => void
    vi.mocked(phoneFetch).mockReturnValue(new Promise((resolve) => (answer = resolve)))
    const order = vi.fn(() => request({ url: '/app/order/cancel' }))
    const { result, page } = inPage(() => useSending(order))
    const sent = result.send()
    page.hide()
    page.show()
    await result.send()
    expect(order).toHaveBeenCalledOnce()
    await vi.waitFor(() => expect(phoneFetch).toHaveBeenCalled())
    answer(new Response('{"code":200}'))
    await sent
    expect(result.isSending.value).toBe(false)
  })
})
