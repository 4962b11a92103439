import { type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import type { MiniProgram } from './otherApps'
import type { BankOperation, BankReport, Payment } from './payment'
import type { ScanOptions, ScanResult } from './scanner'
import type { Card } from './share'
import type { Identity, SignInProvider } from './signIn'

/**
 * What no public plugin offers. The Android and iOS projects bring a plugin named "QuvanoPhone" with these methods;
 * a method rejects when the phone can't do it or the person cancels. Import it only where the app is installed.
 */
type QuvanoPhonePlugin = {
  /** Android: the app's page or its notification page in the system settings. */
  openSettings(options: { screen: 'app' | 'notification' }): Promise<{ opened: boolean }>
  /** Android: opens an address in the app of that package. */
  openIn(options: { url: string; androidPackage: string }): Promise<{ completed: boolean }>
  /** Ends the app's process. */
  quit(): Promise<void>
  /** The number on the app's icon; 0 takes it away. */
  setBadge(options: { count: number }): Promise<void>

  scan(options: ScanOptions): Promise<ScanResult>
  /** Puts a picture into the photo album. */
  savePicture(options: { base64: string }): Promise<void>

  /** WeChat; the picture comes as base64. */
  share(options: Omit<Card, 'imageUrl'> & { picture?: string }): Promise<void>
  launchMiniProgram(program: MiniProgram): Promise<void>
  signInProviders(): Promise<{ providers: SignInProvider[] }>
  /** Asks for authorisation only, no profile. */
  signIn(options: { provider: SignInProvider }): Promise<Identity>
  signOut(options: { provider: SignInProvider }): Promise<void>

  /** The wallet's payment sheet. */
  requestPayment(payment: Payment): Promise<{ errMsg: string }>
  /** One call of the banks' plugin; resolves when the person is back from the bank's app. */
  callBank(options: { operation: BankOperation; params: object }): Promise<void>
  addListener(eventName: 'payResult', listener: (report: BankReport) => void): Promise<PluginListenerHandle>
}

export const QuvanoPhone = registerPlugin<QuvanoPhonePlugin>('QuvanoPhone')
