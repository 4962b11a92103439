import type { Identity, SignInProvider } from '../signIn'
import { standIn } from '../standIn'
import { ask, inOtherApp, say } from './dialog'
import { canOpen } from './otherApps'

export async function providers(): Promise<SignInProvider[]> {
  const all: SignInProvider[] = []
  if (canOpen('weixin:')) all.push('weixin')
  if (standIn().os === 'ios') all.push('apple')
  return all
}

/** The same person stands behind all sign-ins of one phone. */
export async function signIn(provider: SignInProvider): Promise<Identity> {
  const title =
    provider === 'apple'
      ? say('使用 Apple 登入 Quvano', 'Sign in to Quvano with Apple')
      : say('微信 · 允許 Quvano 登入', 'WeChat · Let Quvano sign you in')
  const choices = { allow: say('允許', 'Allow'), cancel: say('取消', 'Cancel') }
  const { choice } = await inOtherApp(() => ask({ title, choices, cancel: 'cancel' }))
  if (choice === 'cancel') throw new Error('The person has cancelled')
  const credential = `${provider}-${standIn().deviceId}`
  return provider === 'apple' ? { identityToken: credential } : { code: credential }
}
