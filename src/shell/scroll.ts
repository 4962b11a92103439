import { currentPage, livingPages } from './navigation'

type Target = { top?: number; selector?: string; duration?: number }

/** Scrolls the page to an offset in px or to an element in it. */
export function pageScrollTo({ top = 0, selector, duration = 300 }: Target): void {
  const { scroller } = currentPage()
  if (!scroller) return
  const element = selector ? scroller.querySelector(selector) : null
  const offset = element
    ? scroller.scrollTop + element.getBoundingClientRect().top - scroller.getBoundingClientRect().top
    : top
  scroller.scrollTo({ top: offset, behavior: duration > 0 ? 'smooth' : 'instant' })
}

export function startPullDownRefresh(): void {
  const page = currentPage()
  // Without its component nobody would end the indicator.
  if (page.isRefreshing.value || !page.component.value) return
  page.isRefreshing.value = true
  page.run('pullDownRefresh')
}

/** The answer may come when another page lies on top: every indicator ends. */
export function stopPullDownRefresh(): void {
  for (const page of livingPages) page.isRefreshing.value = false
}
