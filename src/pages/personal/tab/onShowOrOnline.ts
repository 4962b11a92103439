import { onScopeDispose } from 'vue'
import { onNetworkChange } from '@/platform/network'
import { onShow, usePage } from '@/shell/lifecycle'

/** The tab can't be pulled down: it loads at every show, and when the network returns while it is in sight. */
export function onShowOrOnline(load: () => unknown) {
  const page = usePage()
  onShow(() => void load())
  onScopeDispose(onNetworkChange(({ isConnected }) => isConnected && page.visible.value && void load()))
}
