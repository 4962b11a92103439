/** What a push message carries; a tap on it opens `path`. */
export type PushPayload = { title: string; content: string; path?: string; type?: string }

export type PermissionName = 'notification' | 'location' | 'camera' | 'album' | 'contacts'
export type Permission = 'authorized' | 'denied' | 'not determined' | 'config error'

/** The browser's phone as a person or a test has set it up. */
export type StandInState = {
  os: 'android' | 'ios' | 'harmonyos'
  osVersion: string
  /** As a phone reports it, for example "zh-Hant-MO". Empty: the browser's. */
  language: string
  online: boolean
  networkType: 'wifi' | 'cellular'
  /** Height in px of what the phone itself draws over the app's ends. */
  insets: { top: number; bottom: number }
  /** Height in px of the soft keyboard while a text is typed. */
  keyboardHeight: number
  /** GCJ-02. */
  position: { latitude: number; longitude: number }
  /** Milliseconds that the phone needs to find its position. */
  positionDelay: number
  permissions: Record<PermissionName, Permission>
  /** Other apps on the phone, by their names in `apps.ts`. */
  apps: string[]
  /** The number on the app's icon. */
  badge: number
  deviceId: string
  /** How the app is started next: by a tapped push message, or by a link. */
  launchPush: PushPayload | null
  launchLink: string
}

/** A change of the phone; what lies in a group and isn't named stays. */
export type Steering = Partial<Omit<StandInState, 'permissions' | 'insets'>> & {
  permissions?: Partial<StandInState['permissions']>
  insets?: Partial<StandInState['insets']>
}

/** What can happen to the phone while the app runs. */
export type StandInEvent =
  /** A push message arrives; with `tapped` the person has tapped it already. */
  | { push: PushPayload; tapped?: boolean }
  /** Another app opens a link of this one. */
  | { link: string }
  | { background: true }
  | { foreground: true }
  /** The back key of Android. */
  | { back: true }

export const newPhone: StandInState = {
  os: 'android',
  osVersion: '14',
  language: '',
  online: true,
  networkType: 'wifi',
  insets: { top: 0, bottom: 0 },
  keyboardHeight: 0,
  position: { latitude: 22.19068, longitude: 113.54511 },
  positionDelay: 0,
  permissions: {
    notification: 'not determined',
    location: 'authorized',
    camera: 'not determined',
    album: 'not determined',
    contacts: 'not determined',
  },
  apps: ['weixin', 'amap', 'maps', 'bocpay', 'icbc', 'taifung', 'alipay'],
  badge: 0,
  deviceId: '',
  launchPush: null,
  launchLink: '',
}

export function steered(phone: StandInState, change: Steering): StandInState {
  return {
    ...phone,
    ...change,
    permissions: { ...phone.permissions, ...change.permissions },
    insets: { ...phone.insets, ...change.insets },
  }
}
