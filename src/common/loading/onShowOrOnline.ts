import { onScopeDispose } from 'vue'
import { onNetworkChange } from '@/platform/network'
import { usePage } from '@/shell/lifecycle'
import { onShowOrChange } from './onShowOrChange'

/**
 * Like `onShowOrChange`, and loads also when the network returns to a page in sight. Pages without a pull-down gesture
 * need it.
 */
export function onShowOrOnline(load: () => unknown) {
  const page = usePage()
  onShowOrChange(load)
  onScopeDispose(onNetworkChange(({ isConnected }) => isConnected && page.visible.value && void load()))
}
