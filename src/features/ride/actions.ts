import { watch } from 'vue'
import { goToServicePage } from '@/common/util/customerService'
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
    contactService: () => goToServicePage(false),
    async makePhone() {
      const phone = dialable(String(info().liveryInfo.driverPhone ?? ''))
      if (phone) await dial(phone).catch(() => {})
    },
    /** While the passenger writes, the ride may end or be handed to another driver: the chat hears of it. */
    async openChat() {
      const { telecallOrderNo: orderNo, status: orderStatus } = info()
      const chat = await navigateTo(pageUrl('/pagesPublic/pages/message/dialogue', { orderNo, orderStatus }))
      const { stop } = watch(info, (ride) => (chat.isClosed ? stop() : chat.channel.emit('ride', ride)))
    },
  }
}
