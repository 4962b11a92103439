import { storedToken } from '@/common/token'
import { useIndicator } from '@/common/use/useIndicator'
import { handleBackPath } from '@/common/util/openPages'
import { success } from '@/common/util/toast'
import { wait } from '@/common/util/wait'
import { t } from '@/locale'
import { getStorage } from '@/platform/storage'
import { currentPage, reLaunch } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { useStore } from '@/store'
import { ownerOf } from '@/store/ownerOf'
import { endBinding } from './binding'

/** Where to go once signed in; the sign-in page keeps it here for the pages that follow. */
export const BACK_URL_KEY = 'qvs_loginBackUrl'

let newestSignIn = 0

/**
 * To be called before a sign-in is sent, and when another number is typed. Tells later whether the sign-in still counts:
 * no other has begun or ended since, and nobody has signed out.
 */
export function beginSignIn(): () => boolean {
  const [mine, token] = [++newestSignIn, storedToken()]
  return () => mine === newestSignIn && token === storedToken()
}

/**
 * What ends every successful sign-in: loads the record of the token's passenger, signs them in and goes back to where
 * they were. Fails without the record; then nothing has changed, and the same token may be tried again.
 */
export function useFinishSignIn() {
  const store = useStore()
  const withIndicator = useIndicator()

  return async function finish(token: string): Promise<void> {
    // The WeChat or Apple account has its number now, and must not get a second one.
    endBinding()
    const counts = beginSignIn()
    const owner = await withIndicator(() => ownerOf(token, { isQuiet: false }))
    if (!counts()) return
    await store.signIn(token, owner)
    success(t('login.tip.loginSuccess'))
    await wait(200)
    // Who has gone back to another page in the meantime stays there.
    if (!currentPage().path.startsWith('/pages/login/')) return
    const backUrl = getStorage(BACK_URL_KEY)
    await (backUrl ? handleBackPath(backUrl) : reLaunch(homePath))
  }
}
