import { expect, it, onTestFinished, vi } from 'vitest'
import { alert } from '@/common/showing/toast'
import { setStorage } from '@/platform/storage'
import { inPage } from '../../../../tests/in-page'
import { useOrderChange } from './useOrderChange'

vi.mock('@/common/showing/toast')

const done = Promise.resolve({ code: 200 })
const settled = () => new Promise((resolve) => setTimeout(resolve))

/** A form of order 7. Its request ends when the test says so. */
function openForm() {
  const answers: ((answer: Promise<{ code: number }>) => void)[] = []
  const send = () => new Promise<{ code: number }>((resolve) => answers.push(resolve))
  const form = inPage(() => useOrderChange({ form: () => ({ orderId: 7 }), send, success: () => 'done' }))
  onTestFinished(form.close)
  return { answers, submit: form.result.submit, close: form.close }
}

it('holds the order until the request of a page that was left has ended, and tells it to nobody else', async () => {
  setStorage('userInfo', { id: 1 })
  const [left, next] = [openForm(), openForm()]
  left.submit()
  left.close()
  next.submit()
  expect(next.answers).toHaveLength(0)
  await settled()
  vi.mocked(alert).mockClear()

  setStorage('userInfo', { id: 2 })
  left.answers[0]!(done)
  await settled()
  expect(alert).not.toHaveBeenCalled()

  next.submit()
  next.answers[0]!(Promise.reject({ errMsg: 'request:fail timeout' }))
  await settled()
  next.submit()
  next.answers[1]!(done)
  await settled()
  expect(alert).toHaveBeenLastCalledWith('done')
})
