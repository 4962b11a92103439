import { onScopeDispose } from 'vue'
import { onNetworkChange } from '@/platform/network'
import { onShow, usePage } from '@/shell/lifecycle'

/** Loads at every show, and when the network returns to a page in sight. Pages without a pull-down gesture need it. */
export function onShowOrOnline(load: () => unknown) {
  const page = usePage()
  onShow(() => void load())
  onScopeDispose(onNetworkChange(({ isConnected }) => isConnected && page.visible.value && void load()))
}
