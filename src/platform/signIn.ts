import { isInstalled } from './host'

export type SignInProvider = 'weixin' | 'apple'
/** WeChat gives a one-time code, Apple a token. */
export type Identity = { code?: string; identityToken?: string }

async function phone() {
  if (!isInstalled) return import('./stand-in/signIn')
  const { QuvanoPhone } = await import('./native')
  return {
    providers: async () => (await QuvanoPhone.signInProviders()).providers,
    signIn: (provider: SignInProvider) => QuvanoPhone.signIn({ provider }),
    signOut: (provider: SignInProvider) => QuvanoPhone.signOut({ provider }),
  }
}

/** The sign-in services of this phone. */
export const signInProviders = async (): Promise<SignInProvider[]> => (await phone()).providers()

/** Asks for authorisation only. Fails when the person cancels. */
export const signInWith = async (provider: SignInProvider): Promise<Identity> => (await phone()).signIn(provider)

/** Fails when the phone has no such service. */
export async function signOutOf(provider: SignInProvider): Promise<void> {
  if (!(await signInProviders()).includes(provider)) throw new Error(`logout:fail no ${provider}`)
  await (await phone()).signOut(provider)
}
