import { signInUrl } from '@/common/util/openPages'
import { onShow, usePage } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { useStore } from '@/store'

/**
 * Runs `load` at every show of a passenger who is signed in. A guest signs in over the page and comes back to it:
 * a refused call would lead to the sign-in too, but close the page, and the link would be lost.
 */
export function useSignInFirst(load: () => unknown) {
  const { path } = usePage()
  const store = useStore()
  let hasAsked = false

  const signIn = () => navigateTo(signInUrl(path))

  onShow(() => {
    if (store.isLogin) return void load()
    // Only once, or whoever comes back from there could never leave.
    if (!hasAsked) void signIn()
    hasAsked = true
  })

  /** For a button: a guest's tap opens the sign-in in place of its step. */
  const signedIn = (step: () => unknown) => () => void (store.isLogin ? step() : signIn())

  return { signedIn }
}
