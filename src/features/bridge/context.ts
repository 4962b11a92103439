import { getSourceType } from '@/common/phone/otherApps'
import { storedToken, storedUser } from '@/common/token'
import type { AddressDetails } from '@/features/travel/records'
import { getLocaleLang } from '@/locale'
import { getStorage } from '@/platform/storage'
import { systemInfo } from '@/platform/system'
import { isOfBackEnd, isTrusted } from '../trust/trust'
import type { H5ContextQuery } from './address'

/** A page of the back end that expects the sign-in token as `Authorization`. */
const ZORB_PAGE = '/app/life/zorb/zorbPage'

/** The pick-up that the map pages store as JSON text. */
function storedSite() {
  try {
    return (JSON.parse(getStorage('mapAddress') || '{}') as Partial<AddressDetails>).result
  } catch {
    return undefined
  }
}

function place(): H5ContextQuery {
  const site = storedSite()
  if (!site) return {}
  const { adCode, location } = site
  return {
    ...(adCode && { adminCode: adCode }),
    ...(location?.lat && location.lng && { location: `${location.lng},${location.lat}` }),
  }
}

function passenger(): H5ContextQuery {
  const { id = '', phoneAreaCode = '', phone = '' } = storedUser() ?? {}
  return { userId: String(id), uPCode: phoneAreaCode, uPhone: phone }
}

function language(): H5ContextQuery {
  return { lang: getLocaleLang(), language: getLocaleLang() }
}

/** Whether a page expects the sign-in token as `Authorization`. */
const wantsAuthorization = (address: string) =>
  isOfBackEnd(address) || (isTrusted(address) && new URL(address).pathname.includes(ZORB_PAGE))

const externalUserId = () => String(storedUser()?.id ?? '')

/** The parameters that the web-view page adds to the address of the page it shows, in their order. */
export function pageContext(address: string, needsUser: boolean): H5ContextQuery {
  return {
    channelId: 'quvano',
    ...language(),
    ...place(),
    ...(wantsAuthorization(address) ? { Authorization: storedToken() } : needsUser && { token: storedToken() }),
    sourceType: String(getSourceType()),
    entApp: 'quvano',
    ...passenger(),
    timestamp: String(Date.now()),
    appVersion: systemInfo().appVersion,
    externalUserId: externalUserId(),
  }
}

/** The parameters for a web page that a tab shows. */
export function tabContext(address: string, needsUser: boolean): H5ContextQuery {
  return {
    channelId: 'quvano',
    ...language(),
    isOrder: '1',
    ...place(),
    ...(needsUser && { token: storedToken() }),
    ...(wantsAuthorization(address) && { Authorization: storedToken() }),
    sourceType: String(getSourceType()),
    ...passenger(),
    timestamp: String(Date.now()),
    externalUserId: externalUserId(),
  }
}
