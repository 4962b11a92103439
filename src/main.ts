import './styles/index.css'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { loadTexts } from '@/locale'
import LaunchScreen from '@/pages/index/index.vue'
import { isInstalled } from '@/platform/host'
import { onNetworkChange } from '@/platform/network'
import { startPhone } from '@/platform/start'
import AppFrame from '@/shell/AppFrame.vue'
import { keepTrying, tryAgain } from '@/shell/late'
import { startNavigation } from '@/shell/navigation'
import { startApp } from './app'
import { screensWith } from './screens'

async function start() {
  await startPhone()
  onNetworkChange(({ isConnected }) => isConnected && tryAgain())
  await keepTrying(() => loadTexts('start'))
  document.documentElement.classList.toggle('installed', isInstalled)
  const app = createApp(AppFrame).use(createPinia())
  startApp()
  startNavigation({ entry: LaunchScreen, screens: screensWith, besideScreen: loadTexts })
  app.mount('#app')
}

void start()
