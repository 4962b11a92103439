import { storedToken } from '@/common/token'
import { handleBackPath } from '@/common/util/openPages'
import { hideLoading, showLoading, success } from '@/common/util/toast'
import { wait } from '@/common/util/wait'
import { t } from '@/locale'
import { getStorage, setStorage } from '@/platform/storage'
import { currentPage, reLaunch } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import { useStore } from '@/store'
import { endBinding } from './binding'

/** Where to go once signed in; the sign-in page keeps it here for the pages that follow. */
export const BACK_URL_KEY = 'qvs_loginBackUrl'

/** The token is here, but the passenger's record couldn't be loaded yet. */
export const isHalfSignedIn = () => Boolean(storedToken() && !getStorage('userInfo'))

let newestSignIn = 0

/** To be called before a sign-in is sent. Tells later whether it still counts: no other has begun or ended since. */
export function beginSignIn(): () => boolean {
  const [mine, token] = [++newestSignIn, storedToken()]
  return () => mine === newestSignIn && token === storedToken()
}

/** What ends every successful sign-in. */
export function useFinishSignIn() {
  const store = useStore()

  /** Loads the passenger's record and goes back to where the passenger was. Fails when the record can't be had; then call it again. */
  async function goOn() {
    const counts = beginSignIn()
    showLoading()
    const user = await store.getUser(true).finally(() => (counts() || !store.isLogin) && hideLoading())
    if (!counts()) return
    setStorage('userInfo', user)
    await wait(200)
    // Who has gone back to another page in the meantime stays there.
    if (!currentPage().path.startsWith('/pages/login/')) return
    const backUrl = getStorage(BACK_URL_KEY)
    await (backUrl ? handleBackPath(backUrl) : reLaunch(homePath))
  }

  async function finish(token: string) {
    success(t('login.tip.loginSuccess'))
    // Nothing of an earlier passenger may stay beside the new token.
    store.signOut()
    endBinding()
    setStorage('token', token)
    await store.setLogin(true)
    await goOn()
  }

  return { finish, goOn }
}
