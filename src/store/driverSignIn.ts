import { exchangeH5Token } from '@/common/api/customer'
import type { UserInfo } from '@/common/api/passenger'
import { inTime } from '@/common/loading/inTime'
import { isSignedIn, storedUser } from '@/common/token'
import { ownerOf } from './ownerOf'
import type { SignIn } from './signIn'

/** Asks whether the driver may sign in, perhaps in place of the passenger who is signed in now. */
export type MayTakeOver = (newcomer: UserInfo, current?: UserInfo) => Promise<boolean>

/**
 * Signs in with the one-time code that a driver app passed on. Whatever fails leaves the session as it was, and the page
 * waits for it no longer than for any side question; only the passenger may take their time.
 */
export async function signInByCode(code: string, mayTakeOver: MayTakeOver, signIn: SignIn['signIn']): Promise<void> {
  try {
    const { data: token } = await inTime(() => exchangeH5Token({ code }))
    const newcomer = await ownerOf(token)
    // Somebody may have signed in meanwhile.
    if (isSignedIn(newcomer) || (await mayTakeOver(newcomer, storedUser()))) await signIn(token, newcomer)
  } catch {
    // The request layer has reported the failure.
  }
}
