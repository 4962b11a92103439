import { nextTick, shallowRef } from 'vue'
import { type UserInfo, getInfo } from '@/common/api/passenger'
import { isSignedIn, storedToken } from '@/common/token'
import { removeStorage, setStorage } from '@/platform/storage'
import { actionSheet } from '@/shell/actionSheet'
import { redDots } from '@/shell/bars'
import { withdrawDialogs } from '@/shell/dialog'
import { keep } from './keep'
import type { PageNotes } from './pageNotes'
import { TILL_SIGN_OUT } from './tillSignOut'

/** The signed-in passenger, and the data that belong to the sign-in. */
export function useSignIn(notes: PageNotes) {
  const user = shallowRef<UserInfo | null>(null)
  const isLogin = shallowRef(storedToken() !== '')
  const updateUser = keep(user)
  const updateLogin = keep(isLogin)

  async function getUser(force = false): Promise<Partial<UserInfo>> {
    if (user.value && !force) return user.value
    if (!isLogin.value) return {}
    const [token, before] = [storedToken(), user.value]
    const { data } = await getInfo()
    // If somebody else has signed in meanwhile, the answer isn't theirs. If the profile was changed meanwhile, the
    // answer is old.
    if (storedToken() !== token || user.value !== before) return user.value ?? {}
    updateUser(data)
    return data
  }

  /** Forgets the passenger. A guest's entries stay for the sign-in. */
  function signOut() {
    if (!isLogin.value) return
    TILL_SIGN_OUT.forEach(removeStorage)
    notes.vicariouCall.value = null
    notes.invitationInfo.value = null
    notes.couponDetail.value = {}
    notes.thirdAction.value = { isChange: false, data: null }
    redDots.clear()
    withdrawDialogs()
    actionSheet.value?.answer(-1)
    updateLogin(false)
    updateUser(null)
  }

  /**
   * The last step of every sign-in. It stores the token and the passenger's record together, since no taxi can be
   * called without the record.
   */
  async function signIn(token: string, owner: UserInfo) {
    // The same passenger keeps their data. If it is another one, the pages first drop the earlier passenger's.
    if (!isSignedIn(owner)) {
      signOut()
      await nextTick()
    }
    setStorage('userInfo', owner)
    setStorage('token', token)
    updateUser(owner)
    updateLogin(true)
  }

  return {
    user,
    isLogin,
    updateUser,
    updateLogin,
    getUser,
    setLogin: async (isSignedIn: boolean) => updateLogin(isSignedIn),
    signIn,
    signOut,
  }
}

export type SignIn = ReturnType<typeof useSignIn>
