import type { Value } from '@/common/api/call'
import type { CustomerAddress } from '@/common/api/customer'
import type { TrafficHub } from '@/common/api/dispatch'
import type { MapTip } from '@/common/api/map'
import { isSite, readPlace } from '@/features/travel/bookingPages'
import type { Aim, SiteResult } from '@/features/travel/records'

export const MACAU = '820000'

/** Makes an entry. The history compares entries as text, so the order of the fields matters. */
function createResultItem(address: string, title: string, lng: Value, lat: Value, adCode: Value): SiteResult {
  return { address, title, adCode: String(adCode), scope: true, location: { lng, lat } }
}

/** For a booking all of Macau is one region. */
export function inBookingRegion(site: SiteResult): SiteResult {
  const adCode = String(site.adCode)
  return { ...site, adCode: adCode.startsWith('82') ? MACAU : adCode }
}

/** The map service sends an empty list for a text that it doesn't know. */
const known = (text: unknown) => (typeof text === 'string' ? text : '')

/** The places among the suggestions. Suggestions without a position are categories and bus lines. */
export function pioChange(tips: readonly MapTip[] | null | undefined): SiteResult[] {
  return (tips ?? []).filter(Boolean).flatMap(({ address, name, location, adcode }) => {
    const place = readPlace(location)
    return place && known(name)
      ? createResultItem(known(address), name, place.lng, place.lat, known(adcode) || MACAU)
      : []
  })
}

export const siteOfSaved = ({ address, lon, lat, adCode }: CustomerAddress) =>
  createResultItem(address, address, lon, lat, adCode ?? MACAU)

export const siteOfHub = ({ name, longitude, latitude }: TrafficHub) =>
  createResultItem(name, name, longitude, latitude, '820004')

/** The places of some rows. Empty rows, and those without a name or a position, are left out. */
export const sitesOf = <Row>(rows: readonly Row[] | null | undefined, siteOf: (row: Row) => SiteResult) =>
  (rows ?? []).filter(Boolean).map(siteOf).filter(isSite)

export function aimOf({ aimType, type }: { aimType?: string; type?: string }): Aim {
  if (aimType) return aimType === 'end' ? 'end' : 'start'
  return type && type !== 'go' ? 'end' : 'start'
}

/** Splits a title into pieces, and marks those that equal the keyword. */
export function markKeyword(title: string, keyword = ''): { text: string; isMarked: boolean }[] {
  const between = keyword ? title.split(keyword) : [title]
  return between
    .flatMap((text, index) => [
      { text: index > 0 ? keyword : '', isMarked: true },
      { text, isMarked: false },
    ])
    .filter(({ text }) => text)
}
