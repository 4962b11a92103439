import { watch } from 'vue'
import { goToServicePage } from '@/common/opening/customerService'
import { alert } from '@/common/showing/toast'
import { dial, dialable } from '@/platform/otherApps'
import { navigateBack, navigateTo, pageUrl, switchTab } from '@/shell/navigation'
import { homePath } from '@/shell/routes'
import type { RideInfo } from './states'

/** The steps that lead from a ride's page to other pages. */
export function actionsOf(info: () => RideInfo, isShare: boolean) {
  const goHome = () => switchTab(homePath)
  return {
    goHome,
    /** A shared trip was opened by a link from outside the app, so the way back leads home. */
    goBack: () => (isShare ? goHome() : navigateBack()),
    cancelWithReason: () => navigateTo(pageUrl('/pages/order/call/cancellationOrder', { id: info().id })),
    contactService: () => goToServicePage(false),
    async makePhone() {
      const phone = dialable(String(info().liveryInfo.driverPhone ?? ''))
      if (phone) await dial(phone).catch(() => {})
      else alert('暫無司機聯繫方式')
    },
    /** Opens the chat, and tells it when the ride ends or goes to another driver meanwhile. */
    async openChat() {
      const { telecallOrderNo: orderNo, status: orderStatus } = info()
      const chat = await navigateTo(pageUrl('/pagesPublic/pages/message/dialogue', { orderNo, orderStatus }))
      const { stop } = watch(info, (ride) => (chat.isClosed ? stop() : chat.channel.emit('ride', ride)))
    },
  }
}
