import { existsSync, readFileSync } from 'node:fs'
import type { CapacitorConfig } from '@capacitor/cli'
import { PUSH_ACCOUNT, STATUS_ICON } from './build/phones/needs.ts'
import { releaseFolder } from './build/releaseFolder.ts'

const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8'))
/** Without an account the push plugin ends an Android app as soon as it is asked for the phone's id. */
const withoutPush = Object.keys(dependencies).filter((name) => name !== '@capacitor/push-notifications')

const config: CapacitorConfig = {
  appId: 'com.quvano.passenger',
  appName: 'Quvano',
  webDir: releaseFolder('phone'),
  appendUserAgent: 'quvano',
  android: {
    path: releaseFolder('android'),
    ...(!existsSync(PUSH_ACCOUNT) && { includePlugins: withoutPush }),
  },
  ios: { path: releaseFolder('ios') },
  plugins: {
    // `fetch` goes by the phone's own HTTP: the back ends needn't answer a web view's CORS questions.
    CapacitorHttp: { enabled: true },
    LocalNotifications: { smallIcon: STATUS_ICON },
    // The app draws under the phone's bars, whose letters stay dark: it has no dark look.
    SystemBars: { insetsHandling: 'native', initialViewportFitValueHint: 'cover', style: 'LIGHT' },
  },
}

export default config
