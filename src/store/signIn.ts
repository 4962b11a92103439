import { nextTick, shallowRef } from 'vue'
import { type UserInfo, getInfo } from '@/common/api/passenger'
import { storedToken, storedUser } from '@/common/token'
import { removeStorage, setStorage } from '@/platform/storage'
import { actionSheet } from '@/shell/actionSheet'
import { redDots } from '@/shell/bars'
import { withdrawDialogs } from '@/shell/dialog'
import { TILL_SIGN_OUT } from './belongings'
import { keep } from './keep'
import type { PageNotes } from './pageNotes'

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

  function dropBelongings() {
    TILL_SIGN_OUT.forEach(removeStorage)
    notes.vicariouCall.value = null
    notes.invitationInfo.value = null
    notes.couponDetail.value = {}
    notes.thirdAction.value = { isChange: false, data: null }
    redDots.clear()
    withdrawDialogs()
    actionSheet.value?.answer(-1)
  }

  /** Forgets the passenger. What a guest has entered stays for the sign-in. */
  function signOut() {
    if (isLogin.value) dropBelongings()
    removeStorage('token')
    removeStorage('userInfo')
    updateLogin(false)
    updateUser(null)
  }

  /**
   * The last step of every sign-in. It stores the token and the passenger's record together, since no taxi can be
   * called without the record.
   */
  async function signIn(token: string, owner: UserInfo) {
    // The same passenger keeps their data. If it is another one, the pages first drop the earlier passenger's.
    if (String(storedUser()?.id) !== String(owner.id)) {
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
