import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'com.quvano.passenger',
  appName: 'Quvano',
  webDir: 'dist',
  appendUserAgent: 'quvano',
}

export default config
