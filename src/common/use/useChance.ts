import { onScopeDispose, watch } from 'vue'
import { onNetworkChange } from '@/platform/network'
import { usePage } from '@/shell/page'

/** The page shows, or the network returns: `retry` may ask again for what was lost. */
export function useChance(retry: () => unknown) {
  const { visible } = usePage()
  watch(visible, (isVisible) => isVisible && retry())
  onScopeDispose(onNetworkChange(({ isConnected }) => isConnected && visible.value && retry()))
}
