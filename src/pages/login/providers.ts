import type { SignInProvider } from '@/platform/signIn'

type Phone = { platform: string; osVersion: string }

/** The iOS version with which Apple's sign-in came. */
const APPLE_SINCE = 13

export const isSwitched = ({ platform, osVersion }: Phone) => platform === 'ios' && osVersion !== ''

/**
 * The sign-in services that a phone offers. `answer` is the server's switch for iOS, or undefined until it is known.
 */
export function offeredProviders(phone: Phone, answer?: string): SignInProvider[] {
  if (!isSwitched(phone) || answer === undefined) return ['weixin']
  if (answer !== '1') return []
  return parseInt(phone.osVersion) >= APPLE_SINCE ? ['weixin', 'apple'] : ['weixin']
}
