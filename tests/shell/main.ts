import { createApp } from 'vue'
import { loadTexts } from '@/locale'
import { startPhone } from '@/platform/start'
import { showActionSheet } from '@/shell/actionSheet'
import AppFrame from '@/shell/AppFrame.vue'
import { endWayForward } from '@/shell/browserSteps'
import { emitAppEvent } from '@/shell/events'
import { showLoading } from '@/shell/loading'
import * as navigation from '@/shell/navigation'
import { showToast } from '@/shell/toast'
import { popupWindow } from '@/shell/windows'
import { log } from './log'
import Rows from './screens/Rows.vue'
import Sheet from './screens/Sheet.vue'
import Stubborn from './screens/Stubborn.vue'
import Window from './screens/Window.vue'
import '@/styles'

const late = () => new Promise<{ default: typeof Rows }>((resolve) => setTimeout(() => resolve({ default: Rows }), 400))
const network = { isLost: true }

/** Pages of the tests, under addresses of the route table. */
const screens: Record<string, () => Promise<unknown>> = {
  './pages/travel/index.vue': async () => ({ default: Rows }),
  './pages/order/index.vue': async () => ({ default: Rows }),
  './pages/order/orderList.vue': async () => ({ default: Rows }),
  './pages/order/history.vue': async () => ({ default: Rows }),
  './pages/life/purchase/detail.vue': async () => ({ default: Rows }),
  './pages/order/call/callDetails.vue': async () => ({ default: Stubborn }),
  './pages/outside/userInfo.vue': async () => ({ default: Sheet }),
  './pages/personal/setting/index.vue': late,
  './pages/personal/setting/about.vue': () =>
    network.isLost ? Promise.reject(new Error('lost')) : Promise.resolve({ default: Rows }),
  './pages/travel/subWindow/noticePopup.vue': async () => ({ default: Window }),
  './pages/travel/subWindow/pushPopup.vue': async () => ({ default: Window }),
}

const shell = {
  ...navigation,
  endWayForward,
  popupWindow,
  emitAppEvent,
  showActionSheet,
  showLoading,
  showToast,
  network,
  log,
}
declare global {
  interface Window {
    shell: typeof shell
  }
}
window.shell = shell

await startPhone()
await loadTexts('start')
navigation.startNavigation({ screens: async () => screens, besideScreen: async () => {} })
createApp(AppFrame).mount('#app')
