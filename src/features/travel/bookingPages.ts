import { TAB } from '@/features/ride/kinds'
import { type Opened, type QueryValue, pageUrl, readOwnRecord } from '@/shell/address'
import { type AddressDetails, type Booking, type Place, type SiteResult, noSite } from './records'

/** The pages of a booking. */
export const BOOKING_PAGES = {
  home: '/pages/travel/index',
  taxiMap: '/pages/travel/macao',
  search: '/pages/travel/siteSelect/siteSelect',
  point: '/pagesPublic/pages/travel/commitPoint',
  bookAhead: '/pagesTravel/pages/travel/bookService',
  plan: '/pagesTravel/pages/travel/linePlan',
  confirmCar: '/pages/travel/confirmCar/momentCar',
  rider: '/pages/travel/confirmCar/vicariousCall',
  phonebook: '/pages/travel/confirmCar/phonebook',
  flight: '/pages/travel/pickUp/flightInfo',
} as const

const MAPS: string[] = [BOOKING_PAGES.home, BOOKING_PAGES.taxiMap]
const PAGES_AFTER_MAP = Object.values<string>(BOOKING_PAGES).filter((path) => !MAPS.includes(path))

/** The number of booking pages after the map on top of the stack, which is given oldest first. */
export const bookingPagesOn = (stack: readonly string[]): number =>
  stack.length - 1 - stack.findLastIndex((path) => !PAGES_AFTER_MAP.includes(path))

/** A route may come with or without its leading slash. */
const names = (route: string, path: string) => route.includes(path.slice(1))

/**
 * Whether a route is a page with the taxi map. A ride begins there, and goes on by itself once both its places are
 * chosen.
 */
export const isMapPage = (route: string) => names(route, BOOKING_PAGES.home) || names(route, BOOKING_PAGES.taxiMap)

/**
 * Whether the search hands a drop-off on to the next page. Opened for any other page, it gives the drop-off back as an
 * answer.
 */
export const searchHandsOn = (pRoute: string) => isMapPage(pRoute) || names(pRoute, BOOKING_PAGES.search)

/** Whether a page gets a point from the map back, whatever the configuration says by now. These pages hold a ride. */
export const takesPointBack = (route: string) =>
  [BOOKING_PAGES.plan, BOOKING_PAGES.bookAhead, BOOKING_PAGES.confirmCar].some((path) => names(route, path))

/** The page that follows once a ride has its drop-off. */
export const pageAfterDropOff = (tabIndex: number) =>
  tabIndex === TAB.booked ? BOOKING_PAGES.bookAhead : BOOKING_PAGES.plan

/**
 * The number of pages that close on the way back to the topmost page of a route; one if the stack has none. The stack
 * is given oldest first.
 */
export function stepsBackTo(route: string, stack: readonly string[]): number {
  const place = stack.slice(0, -1).findLastIndex((path) => path.includes(route))
  return place < 0 ? 1 : stack.length - 1 - place
}

export const noCarFlag = (value: unknown): number => Number(value) || 0

function isPlace(place: Partial<Place> | null | undefined): place is Place {
  const isDegrees = (value: unknown, most: number) =>
    ['string', 'number'].includes(typeof value) && String(value).trim() !== '' && Math.abs(Number(value)) <= most
  return isDegrees(place?.lat, 90) && isDegrees(place?.lng, 180)
}

/** Reads a place such as "113.55,22.19", with the longitude first. */
export function readPlace(text: unknown): Place | undefined {
  const [lng, lat] = typeof text === 'string' ? text.split(',') : []
  const place = { lng, lat }
  return isPlace(place) ? place : undefined
}

/** Whether a taxi can be sent to a place: it has a name and a position. */
export const isSite = (site: Partial<SiteResult> | null | undefined): site is SiteResult =>
  typeof site?.title === 'string' && site.title !== '' && isPlace(site.location)

/**
 * The booking that a page was opened with. Without a usable pick-up it has the empty place, so ask `isSite` before
 * ordering.
 */
export function readBooking(page: Opened, defaultTab: number = TAB.now): Booking {
  const { query } = page
  const details = readOwnRecord<AddressDetails>(page, 'addressDetails')
  const tab = query.appointment ? Number(query.appointment) : NaN
  return {
    tabIndex: Object.values<number>(TAB).includes(tab) ? tab : defaultTab,
    addressDetails: { ...details, result: isSite(details?.result) ? details.result : noSite() },
    pageFrom: query.pageFrom ?? '',
    kestoNoCarJumpFlag: noCarFlag(query.kestoNoCarJumpFlag),
  }
}

/** The address of the next page, with the booking in its query. */
export function bookingUrl(path: string, booking: Booking, more: Record<string, QueryValue> = {}): string {
  return pageUrl(path, {
    appointment: booking.tabIndex,
    addressDetails: JSON.stringify(booking.addressDetails),
    pageFrom: booking.pageFrom,
    kestoNoCarJumpFlag: noCarFlag(booking.kestoNoCarJumpFlag),
    ...more,
  })
}

export function withDropOff(details: AddressDetails, { title, location, scope }: SiteResult): AddressDetails {
  return { ...details, toAddress: title, toLat: location.lat, toLon: location.lng, scope }
}

/** The drop-off of a ride, or the empty place if it has none. */
export function dropOffOf({ toAddress: title = '', toLat: lat = '', toLon: lng = '', scope }: AddressDetails) {
  const site: SiteResult = { ...noSite(), title, address: title, scope: scope ?? true, location: { lat, lng } }
  return isSite(site) ? site : noSite()
}

/** The address of the page that follows the choice of a drop-off. */
export function urlAfterDropOff(booking: Booking, dropOff: SiteResult): string {
  const addressDetails = withDropOff(booking.addressDetails, dropOff)
  return bookingUrl(pageAfterDropOff(booking.tabIndex), { ...booking, addressDetails })
}
