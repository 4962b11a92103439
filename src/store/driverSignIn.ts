import { type UserInfo, exchangeH5Token } from '@/common/api/customer'
import { request } from '@/common/request'
import { storedToken, storedUser } from '@/common/token'
import { inTime } from '@/common/use/inTime'
import type { SignIn } from './signIn'

/** Asks whether the driver may sign in, perhaps in place of the passenger who is signed in now. */
export type MayTakeOver = (newcomer: UserInfo, current?: UserInfo) => Promise<boolean>

/** Fails for a token that signs nobody in, and leads nobody to the sign-in. */
export async function ownerOf(token: string) {
  const header = { Authorization: token }
  const ask = () => request<UserInfo>({ url: '/app/customer/getInfo', header, custom: { notShowErr: true } })
  return (await inTime(ask, { isQuiet: true })).data
}

/**
 * Signs in with the one-time code that a driver app passed on. Whatever fails leaves the session as it was, and the page
 * waits for it no longer than for any side question; only the passenger may take their time.
 */
export async function signInByCode(code: string, mayTakeOver: MayTakeOver, signIn: SignIn['signIn']): Promise<void> {
  try {
    const { data: token } = await inTime(() => exchangeH5Token({ code }))
    const newcomer = await ownerOf(token)
    // Somebody may have signed in meanwhile.
    const current = storedToken() ? (storedUser() ?? (await ownerOf(storedToken()))) : undefined
    const isSamePassenger = String(current?.id) === String(newcomer.id)
    if (isSamePassenger || (await mayTakeOver(newcomer, current))) await signIn(token, isSamePassenger, newcomer)
  } catch {
    // The request layer has said what went wrong.
  }
}
