import type { Business, Calls } from '../business'
import { forPassenger } from '../passengers'
import { ok } from '../reply'
import { addressCalls, saveWork } from './addresses'
import { fixed } from './fixed'
import { shareCalls, shareList } from './shares'
import { signInCalls } from './signIn'

const customer: Calls = (api) => {
  api.get('/prod-api/app/customer/getInfo', forPassenger(ok))
}

export default {
  title: 'Account',
  calls: [signInCalls, customer, addressCalls, shareCalls],
  buttons: [saveWork],
  lists: [shareList],
  fixed,
} satisfies Business
