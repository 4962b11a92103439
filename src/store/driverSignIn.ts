import { exchangeH5Token } from '@/common/api/customer'
import type { UserInfo } from '@/common/api/passenger'
import { inTime } from '@/common/loading/inTime'
import { LONGEST_WAIT } from '@/common/slowLine'
import { isSignedIn, storedUser } from '@/common/token'
import { ownerOf } from './ownerOf'
import type { SignIn } from './signIn'

/** Asks whether the driver may sign in, perhaps in place of the passenger who is signed in now. */
export type MayTakeOver = (newcomer: UserInfo, current?: UserInfo) => Promise<boolean>

/**
 * Signs in with the one-time code that a driver app passed on. Whatever fails leaves the session as it was. The code
 * can't be sent a second time, so its answer may take as long as on a slow line.
 */
export async function signInByCode(code: string, mayTakeOver: MayTakeOver, signIn: SignIn['signIn']): Promise<void> {
  try {
    const { data: token } = await inTime(() => exchangeH5Token({ code }), { patience: LONGEST_WAIT })
    const newcomer = await ownerOf(token)
    // Somebody may have signed in meanwhile.
    if (isSignedIn(newcomer) || (await mayTakeOver(newcomer, storedUser()))) await signIn(token, newcomer)
  } catch {
    // The request layer has reported the failure.
  }
}
