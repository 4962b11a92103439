import { type PermissionState, type PluginListenerHandle, registerPlugin } from '@capacitor/core'
import type { Contact } from './contacts'
import type { MiniProgram } from './otherApps'
import type { BankOperation, BankReport, Payment } from './payment'
import type { ScanOptions, ScanResult } from './scanner'
import type { Card } from './share'
import type { Identity, SignInProvider } from './signIn'

/** A web page in a view of its own. It lies behind the app's screen, which is clear there. Lengths in px. */
export type ChildPage = {
  id: string
  url: string
  x: number
  y: number
  width: number
  height: number
  isVisible: boolean
  /** If false, touches go to the parts of the app that lie over the page. */
  takesTouches: boolean
  /** The last word of the view's user agent. */
  userAgentWord: string
  /** Only pages of these origins may use the camera and the position. */
  trustedOrigins: string[]
}

/**
 * `origin` is what the phone itself reports for the view's main frame. Messages of frames inside the page are ignored.
 */
export type ChildPageMessage = { id: string; origin: string; data: unknown }

/**
 * The facilities that no public plugin offers. The operator may add a plugin named "QuvanoPhone" with these methods to
 * the projects; a method rejects when the phone can't do it or the person cancels. Reach it by `pluginFor`, or after
 * `hasPlugin`.
 */
type QuvanoPhonePlugin = {
  /** Android: the app's page or its notification page in the system settings. */
  openSettings(options: { screen: 'app' | 'notification' }): Promise<{ opened: boolean }>
  /** Android: opens an address in the app of that package. */
  openIn(options: { url: string; androidPackage: string }): Promise<{ completed: boolean }>
  /** Android: starts the intent android.intent.action.CALL, after asking for the permission to do so. */
  placeCall(options: { url: string }): Promise<void>
  /** Ends the app's process. */
  quit(): Promise<void>
  /** The number on the app's icon; 0 takes it away. */
  setBadge(options: { count: number }): Promise<void>

  scan(options: ScanOptions): Promise<ScanResult>
  /** Puts a picture into the photo album. */
  savePicture(options: { base64: string }): Promise<void>

  /** The phone may ask the person only if `ask` is true. */
  contactsPermission(options: { ask: boolean }): Promise<{ state: PermissionState | 'limited' }>
  /** Every entry of the phone's own address book, with nothing but its name and numbers. */
  findContacts(): Promise<{ contacts: Contact[] }>

  /** WeChat; the picture comes as base64. */
  share(options: Omit<Card, 'imageUrl'> & { picture?: string }): Promise<void>
  launchMiniProgram(program: MiniProgram): Promise<void>
  signInProviders(): Promise<{ providers: SignInProvider[] }>
  /** Asks for authorisation only, no profile. */
  signIn(options: { provider: SignInProvider }): Promise<Identity>
  signOut(options: { provider: SignInProvider }): Promise<void>

  /** The wallet's payment sheet. `errMsg` ends with "ok" or, when the person has closed it without paying, with "fail cancel". */
  requestPayment(payment: Payment): Promise<{ errMsg: string }>
  /** One call of the banks' plugin; resolves when the person is back from the bank's app. */
  callBank(options: { operation: BankOperation; params: object }): Promise<void>
  addListener(eventName: 'payResult', listener: (report: BankReport) => void): Promise<PluginListenerHandle>

  /** Every page in the view finds an object `quvanoUni`, whose `postMessage({ data })` comes back as a `pageMessage`. */
  openPage(page: ChildPage): Promise<void>
  placePage(page: Pick<ChildPage, 'id'> & Partial<ChildPage>): Promise<void>
  runInPage(options: { id: string; script: string }): Promise<void>
  closePage(options: { id: string }): Promise<void>
  addListener(eventName: 'pageMessage', listener: (message: ChildPageMessage) => void): Promise<PluginListenerHandle>
  addListener(
    eventName: 'pageState',
    listener: (change: { id: string; state: 'shown' | 'failed' }) => void,
  ): Promise<PluginListenerHandle>
}

export const QuvanoPhone = registerPlugin<QuvanoPhonePlugin>('QuvanoPhone')
