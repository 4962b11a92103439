/*
 * Lets a caller put the world back to its start and list, add or clear the faults that later calls
 * meet.
 */
import type { Family } from '../index'
import { type Fault, faultList } from '../faults'
import { ok } from '../reply'
import { resetWorld } from '../world'

/** What the steering page and the tests ask of the sandbox itself. */
const control: Family = (api) => {
  api.post('/sandbox/reset', (context) => {
    resetWorld()
    return ok(context)
  })
  api.get('/sandbox/faults', (context) => ok(context, faultList()))
  api.post('/sandbox/faults', async (context) => {
    faultList().push(await context.req.json<Fault>())
    return ok(context)
  })
  api.delete('/sandbox/faults', (context) => {
    // Empties the array in place, because `faultList` hands out the list itself and has no setter.
    faultList().length = 0
    return ok(context)
  })
}

export default control
