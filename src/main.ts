import './styles'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { wait } from '@/common/time/wait'
import { storedToken, storedUser } from '@/common/token'
import { loadTexts } from '@/locale'
import LaunchScreen from '@/pages/index/index.vue'
import { onNetworkChange } from '@/platform/network'
import { startPhone } from '@/platform/start'
import { removeStorage } from '@/platform/storage'
import AppFrame from '@/shell/AppFrame.vue'
import { keepTrying, tryAgain } from '@/shell/late'
import { startNavigation } from '@/shell/navigation'
import { useStore } from '@/store'
import { TILL_SIGN_OUT } from '@/store/tillSignOut'
import { startApp } from './app'
import { screensWith } from './screens'

/** Milliseconds after which the taxi map has loaded on most networks. */
const SETTLING = 10_000

/**
 * Signs out a token without its passenger's record, or a record without its token. Earlier releases could store only the
 * token, and a full storage may keep only one of the two. If neither is there, the storage may just be unreadable today.
 */
function dropHalfSignIn() {
  if (!storedToken() !== !storedUser()?.id) TILL_SIGN_OUT.forEach(removeStorage)
}

async function start() {
  await startPhone()
  dropHalfSignIn()
  onNetworkChange(({ isConnected }) => isConnected && tryAgain())
  await keepTrying(() => loadTexts('start'))
  const app = createApp(AppFrame).use(createPinia())
  document.documentElement.classList.toggle('large', useStore().getFontScale)
  startApp()
  startNavigation({ entry: LaunchScreen, screens: screensWith, besideScreen: loadTexts })
  app.mount('#app')
  await wait(SETTLING)
  // The classes that no screen uses today.
  await keepTrying(() => import('./styles/spare.css'), { canWait: () => true })
}

void start()
