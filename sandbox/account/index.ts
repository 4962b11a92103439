import type { Business } from '../business'
import { addressCalls, saveWork } from './addresses'
import { bindingCalls } from './bindings'
import { closingCalls } from './closing'
import { joinUsCalls } from './joinUs'
import { logCalls } from './logs'
import { profileCalls } from './profile'
import { shareCalls, shareList } from './shares'
import { signInCalls } from './signIn'

export default {
  title: 'Account',
  calls: [signInCalls, profileCalls, bindingCalls, closingCalls, addressCalls, shareCalls, joinUsCalls, logCalls],
  buttons: [saveWork],
  lists: [shareList],
} satisfies Business
