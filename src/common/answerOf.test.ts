/*
 * Pins down that `answerOf` lets an empty list through under code 200 but rejects with the whole
 * reply under 1002.
 */
import { expect, it } from 'vitest'
import { answerOf } from './answerOf'

it('takes "nothing to do" for no answer', async () => {
  await expect(answerOf(Promise.resolve({ code: 200, rows: [] }))).resolves.toEqual({ code: 200, rows: [] })
  await expect(answerOf(Promise.resolve({ code: 1002 }))).rejects.toEqual({ code: 1002 })
})
