import { type Ref, inject } from 'vue'
import { storedToken } from '@/common/token'
import { surfaceKey } from '@/shell/surface'
import { reloadQuietly } from '../reloadQuietly'
import { useDelay } from '../time/useDelay'

/** Milliseconds after which a load that has failed is made once more. */
const AGAIN = 3000

/**
 * For loads that nobody has tapped for. When one fails, the page stays as it was, without a word, and may lack what the
 * passenger has just done on another page. Call the function that this gives after each such load: if the load has failed,
 * `load` runs once more a little later, unless the page is covered by then or somebody else has signed in.
 */
export function useSecondTry(hasFailed: Readonly<Ref<boolean>>, load: () => unknown) {
  const surface = inject(surfaceKey)!
  const delay = useDelay()

  return () => {
    if (!hasFailed.value) return
    const token = storedToken()
    void delay(AGAIN).then(() => {
      if (hasFailed.value && surface.visible.value && token === storedToken()) void reloadQuietly(load)
    })
  }
}
