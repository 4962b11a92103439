import { webAddress } from './webAddress'

export { webAddress }

const webAddresses = (list = '') => list.split(/[\s,]+/).map(webAddress)

/** Keys and addresses that differ from one installation to the next; each is an entry of the .env files. */
export const settings = {
  /** The origin of the back end's web pages, if it isn't the app's own. */
  backEndPages: webAddress(import.meta.env.VITE_BACK_END_PAGES_URL),
  /** The origin of the driver app's page that shows these pages in a frame. */
  driverHostOrigin: webAddress(import.meta.env.VITE_DRIVER_HOST_ORIGIN),
  /** The origins of companies whose web pages may know the passenger and ask the app for something. */
  partnerOrigins: webAddresses(import.meta.env.VITE_PARTNER_ORIGINS),
  /** The origins of Lunet's deal pages, in production and for tests. */
  lunetOrigins: webAddresses(import.meta.env.VITE_LUNET_ORIGINS),
  /** The host of addresses that open the App Store. */
  appStoreHost: import.meta.env.VITE_APP_STORE_HOST ?? '',
  /** The radio-call service's phone number, as passengers are to read it. */
  hotline: import.meta.env.VITE_HOTLINE ?? '',
  /** The operator's accounts at other companies. */
  miniProgramId: import.meta.env.VITE_MINI_PROGRAM_ID ?? '',
}

/** The operator's data on the about page. */
export const imprint = () => ({
  joinEmail: import.meta.env.VITE_JOIN_EMAIL ?? '',
  cooperationEmail: import.meta.env.VITE_COOPERATION_EMAIL ?? '',
  filingNumber: import.meta.env.VITE_FILING_NUMBER ?? '',
  filingUrl: webAddress(import.meta.env.VITE_FILING_URL),
})
