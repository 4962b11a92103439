import { webAddress } from './webAddress'

export { webAddress }

const webAddresses = (list = '') => list.split(/[\s,]+/).map(webAddress)

/** Keys and addresses that differ from one installation to the next; each is an entry of the .env files. */
export const settings = {
  /** In place of a back end on the app's own origin, for its web pages. */
  backEndPages: webAddress(import.meta.env.VITE_BACK_END_PAGES_URL),
  /** The page around the app's pages in a driver app that shows them in a frame. */
  driverHostOrigin: webAddress(import.meta.env.VITE_DRIVER_HOST_ORIGIN),
  /** Companies whose web pages may know the passenger and ask something of the app. */
  partnerOrigins: webAddresses(import.meta.env.VITE_PARTNER_ORIGINS),
  /** Of Lunet's own deal pages, in production and for tests. */
  lunetOrigins: webAddresses(import.meta.env.VITE_LUNET_ORIGINS),
  /** By what name map apps know this one. */
  mapSourceName: import.meta.env.VITE_MAP_SOURCE_NAME ?? '',
  /** Where the map apps can be had on Android. */
  mapDownloadPages: {
    amap: import.meta.env.VITE_AMAP_DOWNLOAD_URL ?? '',
    baidumap: import.meta.env.VITE_BAIDUMAP_DOWNLOAD_URL ?? '',
    qqmap: import.meta.env.VITE_QQMAP_DOWNLOAD_URL ?? '',
  },
  /** Of the addresses that open the App Store. */
  appStoreHost: import.meta.env.VITE_APP_STORE_HOST ?? '',
  /** The radio-call service's phone number, as passengers are to read it. */
  hotline: import.meta.env.VITE_HOTLINE ?? '',
  /** The operator's accounts at other companies. */
  miniProgramId: import.meta.env.VITE_MINI_PROGRAM_ID ?? '',
}

/** What the about page tells of the operator. */
export const imprint = () => ({
  joinEmail: import.meta.env.VITE_JOIN_EMAIL ?? '',
  cooperationEmail: import.meta.env.VITE_COOPERATION_EMAIL ?? '',
  filingNumber: import.meta.env.VITE_FILING_NUMBER ?? '',
  filingUrl: webAddress(import.meta.env.VITE_FILING_URL),
})
