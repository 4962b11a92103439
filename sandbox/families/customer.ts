/*
 * Answers getInfo with the passenger that `forPassenger` hands to `ok`.
 */
import type { Family } from '../index'
import { forPassenger } from '../passengers'
import { ok } from '../reply'

const family: Family = (api) => {
  api.get('/prod-api/app/customer/getInfo', forPassenger(ok))
}

export default family
