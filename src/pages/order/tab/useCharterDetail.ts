import { goWebview } from '@/common/opening/openPages'
import { onHide, usePage } from '@/shell/lifecycle'
import { type OpeningRequest, charterDetailUrl } from './tabs'

const DELAY = 2000

/** After the cashier the page of a car charter opens over the tab, unless the passenger has already left the tab. */
export function useCharterDetail() {
  const page = usePage()
  let timer: ReturnType<typeof setTimeout> | undefined
  onHide(() => clearTimeout(timer))

  return function handlePayBackToDetail(request: OpeningRequest) {
    clearTimeout(timer)
    const url = charterDetailUrl(request)
    if (url && page.visible.value) timer = setTimeout(() => void goWebview(url, true), DELAY)
  }
}
