/*
 * Lets the steering page and tests reset the world, move the clock and manage the faults that
 * calls run into. It holds no state itself: each call goes to the module that owns it.
 */
import type { Calls } from '../business'
import { clockState, setClock } from '../clock'
import { type Fault, faultList } from '../faults'
import { ok } from '../reply'
import { resetWorld } from '../world'

/** The calls by which the steering page and the tests control the sandbox itself. */
export const control: Calls = (api) => {
  api.post('/sandbox/reset', (context) => {
    resetWorld()
    return ok(context)
  })
  api.get('/sandbox/clock', (context) => ok(context, clockState()))
  api.put('/sandbox/clock', async (context) => {
    setClock(await context.req.json())
    return ok(context)
  })
  api.get('/sandbox/faults', (context) => ok(context, faultList()))
  api.post('/sandbox/faults', async (context) => {
    faultList().push(await context.req.json<Fault>())
    return ok(context)
  })
  api.delete('/sandbox/faults', (context) => {
    // Empties the array in place, as the call above adds to that same array; a new array here
    // wouldn't reach its owner.
    faultList().length = 0
    return ok(context)
  })
}
