import { expect, it, vi } from 'vitest'
import { andReload } from './andReload'

it('loads the true state after a step, also after a failed one, without waiting for it', async () => {
  const reload = vi.fn(() => new Promise(() => {}))
  await expect(andReload(Promise.resolve('done'), reload)).resolves.toBe('done')
  await expect(andReload(Promise.reject({ errMsg: 'request:fail timeout' }), reload)).rejects.toHaveProperty('errMsg')
  expect(reload).toHaveBeenCalledTimes(2)
})
