import { handleBackPath } from '@/common/opening/openPages'
import { useIndicator } from '@/common/sending/useIndicator'
import { success } from '@/common/showing/toast'
import { wait } from '@/common/time/wait'
import { isSignedIn, storedToken, storedUser } from '@/common/token'
import { t } from '@/locale'
import { getStorage } from '@/platform/storage'
import { currentPage, reLaunch } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { useStore } from '@/store'
import type { MayTakeOver } from '@/store/driverSignIn'
import { ownerOf } from '@/store/ownerOf'
import { endBinding } from './binding'

/** The storage key of the page to return to after the sign-in. The sign-in page writes it for the pages that follow. */
export const BACK_URL_KEY = 'qvs_loginBackUrl'

let newestSignIn = 0

/**
 * Call it before a sign-in is sent, and when another number is typed. The function that it returns tells whether the
 * sign-in still counts: no other one has begun or ended since, and nobody has signed out.
 */
export function beginSignIn(): () => boolean {
  const [mine, token] = [++newestSignIn, storedToken()]
  return () => mine === newestSignIn && token === storedToken()
}

/**
 * The last step of every sign-in: loads the passenger's record by the token, signs them in and goes back to the earlier
 * page. Without the record it fails and changes nothing, and the same token can be tried again. `mayTakeOver` is asked
 * before the account changes.
 */
export function useFinishSignIn(mayTakeOver: MayTakeOver = async () => true) {
  const store = useStore()
  const withIndicator = useIndicator()

  return async function finish(token: string): Promise<void> {
    // The WeChat or Apple account is bound to this number now, and must not get a second one.
    endBinding()
    const counts = beginSignIn()
    const owner = await withIndicator(() => ownerOf(token, { isQuiet: false }))
    if (!counts()) return
    const isWanted = isSignedIn(owner) || (await mayTakeOver(owner, storedUser()))
    if (!isWanted || !counts()) return
    await store.signIn(token, owner)
    success(t('login.tip.loginSuccess'))
    await wait(200)
    // A passenger who has gone back to another page in the meantime stays there. That page has loaded for a guest.
    if (!currentPage().path.startsWith('/pages/login/')) return currentPage().run('change')
    const backUrl = getStorage(BACK_URL_KEY)
    await (backUrl ? handleBackPath(backUrl) : reLaunch(homePath))
  }
}
