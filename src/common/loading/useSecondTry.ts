import { type Ref, inject, onScopeDispose } from 'vue'
import { storedToken } from '@/common/token'
import { onNetworkChange } from '@/platform/network'
import { surfaceKey } from '@/shell/surface'
import { reloadQuietly } from '../reloadQuietly'
import { useDelay } from '../time/useDelay'

/** Milliseconds after which a load that has failed is made once more. */
const AGAIN = 3000

/**
 * For loads that nobody has tapped for. When one fails, the page stays as it was, without a word, and may lack what the
 * passenger has just done on another page. Call the function that this gives after each such load: if the load has failed,
 * `load` runs once more a little later, unless the page is covered by then or somebody else has signed in. After any
 * failure it also runs when the network returns.
 */
export function useSecondTry(hasFailed: Readonly<Ref<boolean>>, load: () => unknown) {
  const surface = inject(surfaceKey)!
  const delay = useDelay()
  const again = () => void (hasFailed.value && surface.visible.value && reloadQuietly(load))

  // Many pages load by themselves at that moment (`onShowOrChange`), so their turn comes first.
  onScopeDispose(onNetworkChange(({ isConnected }) => isConnected && void Promise.resolve().then(again)))

  return () => {
    if (!hasFailed.value) return
    const token = storedToken()
    void delay(AGAIN).then(() => token === storedToken() && again())
  }
}
