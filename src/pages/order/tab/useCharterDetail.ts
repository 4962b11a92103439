import { goWebview } from '@/common/util/openPages'
import { onHide, usePage } from '@/shell/lifecycle'
import { type OpeningRequest, charterDetailUrl } from './tabs'

const DELAY = 2000

/** After the cashier a car charter's detail follows the tab, unless the passenger has left the tab by then. */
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
