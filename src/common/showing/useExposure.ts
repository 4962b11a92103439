import { type Ref, watch } from 'vue'
import { onPageScroll, onReady, onUnload, usePage } from '@/shell/lifecycle'
import { ScrollObserver } from './ScrollObserver'

type Watched = {
  header: Readonly<Ref<{ coveredHeight: () => number } | null>>
  type: () => Parameters<typeof ScrollObserver.on>[2]
  /** The first rows may come long after the page. */
  isLoaded: Ref<boolean>
}

/** Reports the cards that the passenger has looked at below a list's sticky header. */
export function useExposure({ header, type, isLoaded }: Watched) {
  const page = usePage()

  function track() {
    // All pages share one tracker, so a covered page must not take it over.
    if (!page.visible.value || !header.value) return
    ScrollObserver.setRelativeRectMargins({ top: -header.value.coveredHeight(), bottom: 0 })
    ScrollObserver.on(page, '.purchase-item', type())
  }

  onReady(track)
  onPageScroll(track)
  watch([type, isLoaded], track, { flush: 'post' })
  onUnload(ScrollObserver.off)
}
