import { onScopeDispose } from 'vue'
import { reloadQuietly } from '@/common/sending/reload'
import { onShow, usePage } from '@/shell/lifecycle'

/**
 * Loads quietly when a change has ended that was sent from a page which the passenger has left since. This page may have
 * loaded the old state meanwhile.
 */
export function onLateChange(load: () => unknown) {
  const page = usePage()
  onScopeDispose(page.add('change', () => void (page.visible.value && reloadQuietly(load))))
}

/**
 * For what others can change, and other pages: loads at every show, and after a late change.
 *
 *     onShowOrChange(order.load)
 */
export function onShowOrChange(load: () => unknown) {
  onShow(() => void load())
  onLateChange(load)
}
