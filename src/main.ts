import './styles/index.css'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { loadTexts } from '@/locale'
import LaunchScreen from '@/pages/index/index.vue'
import { isInstalled } from '@/platform/host'
import { startPhone } from '@/platform/start'
import AppFrame from '@/shell/AppFrame.vue'
import { startNavigation } from '@/shell/navigation'
import { startApp } from './app'

/** A screen's file is its route; what belongs to one screen alone lies beside it under a capital letter. */
const screens = import.meta.glob(['./pages*/**/[a-z]*.vue', './pages/order/charteredBus/ToBeSubmitted.vue', '!./pages/index/index.vue'])

async function start() {
  await startPhone()
  await loadTexts('start')
  document.documentElement.classList.toggle('installed', isInstalled)
  const app = createApp(AppFrame).use(createPinia())
  startApp()
  startNavigation({
    screens: { ...screens, './pages/index/index.vue': async () => ({ default: LaunchScreen }) },
    beforePage: () => loadTexts('rest'),
  })
  app.mount('#app')
}

void start()
