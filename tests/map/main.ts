import { createApp } from 'vue'
import { loadTexts, setLocale } from '@/locale'
import type { MapHandle } from '@/map/types'
import { startPhone } from '@/platform/start'
import AppFrame from '@/shell/AppFrame.vue'
import { navigateBack, navigateTo, startNavigation } from '@/shell/navigation'
import { log } from './log'
import MapPage from './MapPage.vue'
import OtherPage from './OtherPage.vue'
import '@/styles'

const town = { log, navigateBack, navigateTo, setLocale }
declare global {
  interface Window {
    town: typeof town & { map: MapHandle }
  }
}
window.town = Object.assign(window.town ?? {}, town)

await startPhone()
await loadTexts('start')
const screens = {
  './pages/travel/index.vue': async () => ({ default: MapPage }),
  './pages/order/history.vue': async () => ({ default: OtherPage }),
}
startNavigation({ screens: async () => screens, besideScreen: async () => {} })
createApp(AppFrame).mount('#app')
