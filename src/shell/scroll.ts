import { currentPage } from './navigation'

type Target = { top?: number; selector?: string; duration?: number }

/** The number of frames that a smooth scroll may need to begin. */
const STILL_PICTURES = 6

async function cameToRest(scroller: HTMLElement, offset: number) {
  for (let still = 0; still < STILL_PICTURES && Math.abs(scroller.scrollTop - offset) >= 1;) {
    const before = scroller.scrollTop
    await new Promise(requestAnimationFrame)
    still = scroller.scrollTop === before ? still + 1 : 0
  }
}

/** Scrolls the page to an offset in px or to an element in it. Resolves on arrival, or where the page has stopped. */
export async function pageScrollTo({ top = 0, selector, duration = 300 }: Target): Promise<void> {
  const { scroller } = currentPage()
  if (!scroller) return
  const element = selector ? scroller.querySelector(selector) : null
  const offset = element
    ? scroller.scrollTop + element.getBoundingClientRect().top - scroller.getBoundingClientRect().top
    : top
  scroller.scrollTo({ top: offset, behavior: duration > 0 ? 'smooth' : 'instant' })
  await cameToRest(scroller, offset)
}

export function startPullDownRefresh(): void {
  const page = currentPage()
  // Without the page's component nothing would end the indicator.
  if (page.isRefreshing.value || !page.component.value) return
  page.isRefreshing.value = true
  page.run('pullDownRefresh')
}
