import { onLateChange } from '@/common/loading/onShowOrChange'
import { signInUrl } from '@/common/opening/openPages'
import { reloadQuietly } from '@/common/reloadQuietly'
import { onShow, usePage } from '@/shell/lifecycle'
import { navigateTo } from '@/shell/navigation'
import { useStore } from '@/store'

/**
 * Runs `load` at every show, and after a late sign-in, if a passenger is signed in. A guest first signs in over the page
 * and comes back to it. A refused call would also lead to the sign-in, but close the page, and the link would be lost.
 */
export function useSignInFirst(load: () => unknown = () => {}) {
  const { path } = usePage()
  const store = useStore()
  let [hasAsked, hasLoaded] = [false, false]

  const signIn = () => navigateTo(signInUrl(path))

  function arrive() {
    if (store.isLogin) {
      void (hasLoaded ? reloadQuietly(load) : load())
      hasLoaded = true
      return
    }
    // The sign-in opens by itself only once. Otherwise a guest who comes back from there could never leave.
    if (!hasAsked) void signIn()
    hasAsked = true
  }

  onShow(arrive)
  onLateChange(arrive)

  /** Wraps the step of a button. For a guest the button opens the sign-in instead. */
  const signedIn = (step: () => unknown) => () => void (store.isLogin ? step() : signIn())

  return { signedIn }
}
