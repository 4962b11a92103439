/** The data of a push message. A tap on the message opens `path`. */
export type PushPayload = { title: string; content: string; path?: string; type?: string }

export type PermissionName = 'notification' | 'location' | 'camera' | 'album' | 'contacts'
export type Permission = 'authorized' | 'denied' | 'not determined' | 'config error'

/** The state of the stand-in phone, as a person or a test has set it up. */
export type StandInState = {
  os: 'android' | 'ios' | 'harmonyos'
  osVersion: string
  /** The phone's language, for example "zh-Hant-MO". If empty, the browser's. */
  language: string
  online: boolean
  networkType: 'wifi' | 'cellular'
  /** Height in px of the phone's own bars over the app's upper and lower end. */
  insets: { top: number; bottom: number }
  /** Height in px of the soft keyboard while a text is typed. */
  keyboardHeight: number
  /** The position in GCJ-02. Without `accuracy`, in metres, it is a good one. */
  position: { latitude: number; longitude: number; accuracy?: number }
  /** Milliseconds that the phone needs to find its position. */
  positionDelay: number
  permissions: Record<PermissionName, Permission>
  /** The other apps on the phone, by their names in `apps.ts`. */
  apps: string[]
  /** The number on the app's icon. */
  badge: number
  deviceId: string
  /** The push message or link that starts the app next time. */
  launchPush: PushPayload | null
  launchLink: string
}

/** A change of the phone's state. Fields that aren't named stay, also within a group. */
export type Steering = Partial<Omit<StandInState, 'permissions' | 'insets'>> & {
  permissions?: Partial<StandInState['permissions']>
  insets?: Partial<StandInState['insets']>
}

/** An event on the phone while the app runs. */
export type StandInEvent =
  /** A push message arrives. If `tapped` is true, the person has tapped it already. */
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
