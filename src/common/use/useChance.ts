import { onScopeDispose, watch } from 'vue'
import { onNetworkChange } from '@/platform/network'
import { usePage } from '@/shell/page'

/** Calls `retry` when the page shows or the network returns, so that lost data are asked for again. */
export function useChance(retry: () => unknown) {
  const { visible } = usePage()
  watch(visible, (isVisible) => isVisible && retry())
  onScopeDispose(onNetworkChange(({ isConnected }) => isConnected && visible.value && retry()))
}
