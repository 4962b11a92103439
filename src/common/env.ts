import { systemInfo } from '@/platform/system'
import { webAddress } from './webAddress'

/**
 * The operator's own back ends and web sites. They get the sign-in token, and their pages are trusted. A setting that is
 * empty means that this installation lacks the host.
 */
export const ownHosts = {
  tolvik_admin_url: import.meta.env.VITE_TOLVIK_ADMIN_URL,
  tolvik_url: import.meta.env.VITE_TOLVIK_URL,
  tolvik_h5_url: webAddress(import.meta.env.VITE_TOLVIK_H5_URL),
  tolvik_doc_url: webAddress(import.meta.env.VITE_TOLVIK_DOC_URL),
  /** The operator's own relay to AMap's web service. */
  amap_url: import.meta.env.VITE_AMAP_URL,
  kesto_url: webAddress(import.meta.env.VITE_KESTO_URL),
  travel_url: webAddress(import.meta.env.VITE_TRAVEL_URL),
  member_url: webAddress(import.meta.env.VITE_MEMBER_URL),
}
/** Hosts of other companies are added here. They never get the token. */
const hosts = {
  ...ownHosts,
  tencent_url: import.meta.env.VITE_TENCENT_URL,
}

export type HostKey = keyof typeof hosts

export const env = {
  /** True if the personal tab makes no requests for points. */
  isH5PageSet: false,
  /** True if the home tab shows its list of deals. */
  isTravelLife: true,
}

const DEVICE_FIELDS = [
  'deviceId',
  'deviceBrand',
  'deviceModel',
  'deviceType',
  'osName',
  'osVersion',
  'osLanguage',
  'appWgtVersion',
  'browserName',
  'browserVersion',
  'appVersion',
  'appVersionCode',
  'appLanguage',
  'brand',
  'system',
] as const

export type CommonHeader = Record<(typeof DEVICE_FIELDS)[number] | 'Source-Type', string | number>

/** The phone's data for the headers of each request. Filled when a function of this module is first used. */
const commonHeader = {} as CommonHeader

export function getCommonHeader(): CommonHeader {
  if (commonHeader['Source-Type']) return commonHeader
  const system = systemInfo()
  for (const field of DEVICE_FIELDS) commonHeader[field] = system[field] ?? ''
  commonHeader['Source-Type'] = system.platform === 'android' ? 1 : 2
  return commonHeader
}

export function getBaseUrl(hostKey: HostKey = 'tolvik_admin_url'): string | undefined {
  getCommonHeader()
  return hosts[hostKey] || undefined
}
