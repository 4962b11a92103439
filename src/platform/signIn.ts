import { isPlayed } from './host'
import { hasPlugin, pluginFor } from './unavailable'

export type SignInProvider = 'weixin' | 'apple'
/** WeChat gives a one-time code, Apple a token. */
export type Identity = { code?: string; identityToken?: string }

/** The sign-in services of this phone. */
export async function signInProviders(): Promise<SignInProvider[]> {
  if (isPlayed) return (await import('./stand-in/signIn')).providers()
  return hasPlugin() ? (await (await pluginFor('weixin')).QuvanoPhone.signInProviders()).providers : []
}

/** Asks for authorisation only. Fails when the person cancels. */
export async function signInWith(provider: SignInProvider): Promise<Identity> {
  if (isPlayed) return (await import('./stand-in/signIn')).signIn(provider)
  return (await pluginFor(provider)).QuvanoPhone.signIn({ provider })
}

/** Fails when the phone has no such service. */
export async function signOutOf(provider: SignInProvider): Promise<void> {
  if (!(await signInProviders()).includes(provider)) throw new Error(`${provider} can't sign anybody out here`)
  if (!isPlayed) await (await pluginFor(provider)).QuvanoPhone.signOut({ provider })
}
