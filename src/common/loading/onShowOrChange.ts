import { onScopeDispose } from 'vue'
import { lookUps } from '@/common/api/call'
import { reloadQuietly } from '@/common/reloadQuietly'
import { patienceSoFar } from '@/common/slowLine'
import { wait } from '@/common/time/wait'
import { onNetworkChange } from '@/platform/network'
import { onShow, usePage } from '@/shell/lifecycle'

/** Milliseconds between two checks whether the answers have come. */
const SOON = 100
/** Milliseconds that a page waits for them at most, since one may never come. On a slow line it waits longer. */
const PATIENCE = 1000

/**
 * Loads quietly when a change has ended that was sent from a page which the passenger has left since. This page may have
 * loaded the old state meanwhile. It first waits for the answers that are on their way: a new load would drop them, and on
 * a slow line a page that is just opening would stay empty twice as long. A load that drops no earlier answer runs
 * `atOnce`.
 */
export function onLateChange(load: () => unknown, { atOnce = false } = {}) {
  const page = usePage()
  async function reload() {
    const latest = Date.now() + patienceSoFar(PATIENCE)
    while (!atOnce && lookUps > 0 && Date.now() < latest) await wait(SOON)
    if (page.visible.value) void reloadQuietly(load)
  }
  onScopeDispose(page.add('change', () => void (page.visible.value && reload())))
}

/**
 * For what others can change, and other pages: loads at every show, when the network returns, and after a late change.
 * The passenger has tapped to open the page, so the first load tells its failure. The later ones run quietly.
 *
 *     onShowOrChange(order.load)
 */
export function onShowOrChange(load: () => unknown) {
  const page = usePage()
  let isReturn = false
  onShow(() => {
    void (isReturn ? reloadQuietly(load) : load())
    isReturn = true
  })
  onLateChange(load)
  onScopeDispose(onNetworkChange(({ isConnected }) => isConnected && page.visible.value && void reloadQuietly(load)))
}
