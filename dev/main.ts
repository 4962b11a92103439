import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { loadTexts, setLocale } from '@/locale'
import { loadStorage } from '@/platform/storage'
import { startNavigation } from '@/shell/navigation'
import { Page, pageKey } from '@/shell/page'
// Brings the style of the spinner.
import '@/shell/PageScroller.vue'
import { findRoute } from '@/shell/routes'
import { surfaceKey } from '@/shell/surface'
import { useStore } from '@/store'
import Components from './Components.vue'
import '@/styles'

/** `?language=en&large=1&width=320` */
const query = new URLSearchParams(location.search)

await loadStorage()
await setLocale(query.get('language') ?? 'zh-Hant')
await loadTexts('start')

// All components stand on one page. When they open another one, only the address bar shows it.
const page = new Page('/pages/message/index', findRoute('/pages/message/index')!)
page.show()
startNavigation({ screens: async () => ({}), besideScreen: async () => {} })

const width = Number(query.get('width') ?? 390)
document.documentElement.style.setProperty('--phone', `${width}px`)
document.documentElement.style.setProperty('--rpx', `${width / 750}px`)

const app = createApp(Components)
app.use(createPinia()).provide(pageKey, page).provide(surfaceKey, page)
useStore().fontScale = query.has('large')
app.mount('#app')
