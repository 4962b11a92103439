import type { Device } from '../device'

type System = Pick<Device, 'os' | 'osVersion'>

/** The back ends know only phones, so a computer counts as an Android phone without a version. */
export function systemOf(userAgent: string): System {
  const apple = /(?:iPhone|CPU) OS ([\d_]+)/.exec(userAgent)
  if (apple) return { os: 'ios', osVersion: apple[1]!.replaceAll('_', '.') }
  const harmony = /OpenHarmony ([\d.]+)/.exec(userAgent)
  if (harmony) return { os: 'harmonyos', osVersion: harmony[1]! }
  return { os: 'android', osVersion: /Android ([\d.]+)/.exec(userAgent)?.[1] ?? '' }
}

export const newDeviceId = (): string =>
  [...crypto.getRandomValues(new Uint8Array(8))].map((byte) => byte.toString(16).padStart(2, '0')).join('')
