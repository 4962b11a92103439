/*
 * Bundles the calls and the settings switches for browsing deals into one part of a `Business`.
 * Each switch pairs the choices it offers with the config values they stand for.
 */
import type { Business } from '../business'
import { configSwitch } from '../config/settings'
import { boothCalls } from './booths'
import { listCalls, sessionSwitch } from './lists'

const tab = configSwitch('deal.tab', 'The deal tab shows', {
  'the app’s own list': { businessLifeAddress: '' },
  'the partner’s page': { businessLifeAddress: 'http://partner.localhost/deals' },
})

/**
 * The values 1 to 4 are the layouts that `getBoothList` accepts as `boothType`, so they must stay
 * in step with the slots in the booths' table.
 */
const booths = configSwitch('deal.booths', 'Booths stand as', {
  'a banner': { 'life.booth.config': '1' },
  'a large strip': { 'life.booth.config': '2' },
  'a small strip': { 'life.booth.config': '3' },
  'four tiles': { 'life.booth.config': '4' },
  nothing: { 'life.booth.config': '' },
})

const sold = configSwitch('deal.sold', 'Sold counts show', {
  'in full': { 'life.sold.show.config': '1' },
  rounded: { 'life.sold.show.config': '2' },
})

/** The calls of the deal tab, the search and the booths. */
export const browsing = {
  calls: [listCalls, boothCalls],
  switches: [tab, booths, sold, sessionSwitch],
} satisfies Partial<Business>
