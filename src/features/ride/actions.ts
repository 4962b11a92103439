import { getBaseUrl } from '@/common/env'
import { goWebview } from '@/common/util/openPages'
import { locale } from '@/locale'
import { dial, dialable } from '@/platform/otherApps'
import { navigateBack, navigateTo, pageUrl, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import type { RideInfo } from './states'

/** Where a ride's page leads. */
export function actionsOf(info: () => RideInfo, isShare: boolean) {
  const goHome = () => switchTab(homePath)
  return {
    goHome,
    /** Whoever follows a shared trip came from outside the app. */
    goBack: () => (isShare ? goHome() : navigateBack()),
    cancelWithReason: () => navigateTo(pageUrl('/pages/order/call/cancellationOrder', { id: info().id })),
    contactService: () =>
      goWebview(pageUrl(`${getBaseUrl('tolvik_h5_url')}/customerService`, { language: locale.value, openType: '' })),
    async makePhone() {
      const phone = dialable(String(info().liveryInfo.driverPhone ?? ''))
      if (phone) await dial(phone).catch(() => {})
    },
    openChat() {
      const { telecallOrderNo: orderNo, status: orderStatus } = info()
      return navigateTo(pageUrl('/pagesPublic/pages/message/dialogue', { orderNo, orderStatus }))
    },
  }
}
