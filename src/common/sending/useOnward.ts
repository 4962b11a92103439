import { until } from '@vueuse/core'
import { type Page, usePage } from '@/shell/lifecycle'
import { currentPage, livingPages, navigateTo, reLaunch, redirectTo, switchTab } from '@/shell/navigation'

/**
 * Opens the next page at the end of a step that takes time. If the passenger has left the page by then, nothing
 * happens.
 *
 *     const onward = useOnward()
 *     const { data } = await submitRequest(request)
 *     await onward.redirectTo(pageUrl(REQUEST, data))
 *
 * From an order `wayOn` of `ordersOf` leads on: passengers who have left must find it too.
 */
export function useOnward() {
  const page = usePage()
  const isHere = () => currentPage() === page
  const fromHere = (go: (address: string) => Promise<Page>) => async (address: string) =>
    isHere() ? go(address) : undefined

  /**
   * Waits while another page covers this one, for example after a push message was opened. Ends also when this page is
   * closed from there.
   */
  const untilUncovered = () => until(() => isHere() || !livingPages.includes(page)).toBe(true)

  return {
    isHere,
    untilUncovered,
    navigateTo: fromHere(navigateTo),
    redirectTo: fromHere(redirectTo),
    switchTab: fromHere(switchTab),
    reLaunch: fromHere(reLaunch),
  }
}
