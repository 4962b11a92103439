import { getStorage, removeStorage, setStorage } from '@/platform/storage'
import { type Opened, readOwnRecord } from '@/shell/address'
import type { Page } from '@/shell/lifecycle'
import { navigateBack, navigateTo, pageUrl, pages } from '@/shell/navigation'
import type { VicariousPassenger } from '@/store'
import { BOOKING_PAGES, isSite, stepsBackTo } from './bookingPages'
import { afterWaiting } from './places/pickupRules'
import type { AddressDetails, Aim, Booking, SiteResult } from './records'

/*
 * The records that the booking pages leave for each other.
 *
 * record           written by                          read by                    removed by
 * ride             whoever opens a choosing page       search, confirmation       (a part of their address)
 * commitPointData  the confirmation, before its back   the page that shows next   its reader
 * isPointBack      search and confirmation, at unload  the map pages              its reader
 * addressUpdate    the search, before its back         its opener                 (a message)
 * vicariousChange  the rider form, before its back     its opener                 (a message)
 */

export type ChosenPlace = { aim: Aim; site: SiteResult }
export type RiderChange = { vicarious: VicariousPassenger; type?: undefined } | { vicarious: null; type: 'cancel' }

/**
 * The ride that a choosing page belongs to, as it is now. The page's address names it, since another tab may plan another
 * ride.
 */
export function readRide(page: Opened): Booking | undefined {
  const ride = readOwnRecord<Booking>(page, 'ride') as Booking | undefined
  if (!ride?.waitsSince) return ride
  const result = afterWaiting(ride.addressDetails.result, ride.waitsSince)
  return { ...ride, addressDetails: { ...ride.addressDetails, result } }
}

/** Opens the address search over a page. `onAnswer` isn't called for a place that was chosen on the search's map. */
export async function openSearch(from: Page, aim: Aim, booking: Booking, onAnswer: (site: SiteResult) => void) {
  if (!from.visible.value) return
  const ride = { ...booking, waitsSince: Date.now() }
  const { channel } = await navigateTo(pageUrl(BOOKING_PAGES.search, { aimType: aim, pRoute: from.path, ride }))
  channel.on<{ address: AddressDetails }>('addressUpdate', ({ address }) => onAnswer(address.result))
}

export function answerSearch(search: Page, chosen: ChosenPlace) {
  // After a reload of the browser the page below isn't loaded yet and can't hear a message, so the answer is stored.
  if (pages().at(-2)?.state.value !== 'standing') return answerPoint(chosen, '')
  search.opener.emit('addressUpdate', { address: { result: chosen.site } })
  return navigateBack()
}

/** Opens the confirmation page for the booking's pick-up, which stands at a point of a pick-up-limit area. */
export async function openPoints(from: Page, booking: Booking) {
  if (!from.visible.value) return
  const { adCode } = booking.addressDetails.result
  await navigateTo(pageUrl(BOOKING_PAGES.point, { adCode, aimType: 'start', pRoute: from.path, ride: booking }))
}

export function answerPoint({ aim, site }: ChosenPlace, pRoute: string) {
  setStorage('commitPointData', { ...site, aimType: aim })
  const stack = pages().map(({ path }) => path)
  return navigateBack(stepsBackTo(pRoute, stack))
}

/** Called when a page shows: takes the answer of the confirmation page, which is given once. */
export function takeCommitPoint(): ChosenPlace | undefined {
  const record = getStorage<(SiteResult & { aimType: Aim }) | null>('commitPointData')
  if (record === undefined) return undefined
  removeStorage('commitPointData')
  const { aimType, ...site } = record ?? { aimType: 'start' }
  return isSite(site) ? { aim: aimType, site } : undefined
}

export const markPointBack = () => setStorage('isPointBack', '1')

/** Whether a choosing page has closed since the last question. */
export function takePointBack(): boolean {
  const wasOpen = getStorage('isPointBack') === '1'
  removeStorage('isPointBack')
  return wasOpen
}

/**
 * Whether a path lies directly below. Search and confirmation go back to each other only then, since one that lies
 * further down belongs to another place.
 */
export const liesBelow = (path: string) => pages().at(-2)?.path === path

/** Opens the form for calling a taxi for somebody else. The form itself writes the store's `vicariouCall`. */
export async function openRiderForm(from: Page, onChange: (change: RiderChange) => void) {
  if (!from.visible.value) return
  const { channel } = await navigateTo(BOOKING_PAGES.rider)
  channel.on('vicariousChange', onChange)
}
