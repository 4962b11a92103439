import type { LiveryOrderRequest } from '../../src/common/api/taxi'
import type { Complaint } from './checks'
import type { Place } from './plan'
import { type Locating, type Point, MINUTE, isFound, metresBetween, rulesOut } from './positions'
import { PAGES } from './sight'

/** Metres between a place and the address by which the map service names it, or the fixed point nearby. */
const NEARBY = 250
const CHOICE_HOLDS = 10 * MINUTE

const isNear = (one: Point, other: Point) => metresBetween(one, other) < NEARBY

type Choice = { place: Place; at: number }

/** Knows where the passenger is, has been and wants to be fetched, and so where the taxi must come to. */
export class Whereabouts {
  private trail: { place: Place; until: number }[] = []
  /** The pick-ups that the passenger has chosen on each map, and on the pages after it. */
  private choices: Record<string, Choice | undefined> = {}
  private otherChoices: typeof this.choices = {}
  private path = ''
  private openedAt = 0
  private rideEndedAt = 0
  private map = ''
  /** The places that a ride for later may begin at, once its booking page has shown one. */
  private shown?: Place[]
  /** Whether the phone has known its position exactly at a show of the booking page. Until then the pick-up follows it. */
  private isSettled = false
  isLater = false
  private locating: Locating = {}

  constructor(private readonly now: () => number) {}

  get here(): Place {
    return this.trail[0]!.place
  }

  /** Whether the passenger wants to be fetched at a place. */
  wants(place: Place) {
    return isNear(this.choices[this.map]?.place ?? this.here, place)
  }

  /** The passenger is at another place, or the phone finds its position in another way. */
  move(place: Place, locating: Locating) {
    this.locating = locating
    if (this.trail[0]) this.trail[0].until = this.now()
    this.trail.unshift({ place, until: Infinity })
  }

  /** The passenger has typed a pick-up, on a map or on a page of the booking. */
  choose(place: Place) {
    this.choices[this.map] = { place, at: this.now() }
    this.shown = undefined
  }

  /**
   * The passenger has got off, or the taxi has fetched somebody else. Nothing counts any more of what was known before.
   */
  endRide() {
    this.choices = {}
    this.otherChoices = {}
    this.shown = undefined
    this.rideEndedAt = this.now()
  }

  /** The passenger turns to the browser's other tab, which knows other choices. */
  changeTab() {
    ;[this.choices, this.otherChoices] = [this.otherChoices, this.choices]
    this.path = ''
  }

  /** The app has started anew. The home tab then begins where the phone is. */
  startAnew() {
    if (this.path === PAGES.map) this.choices[this.path] = undefined
  }

  /** The places where the phone may be, by all that it has said. */
  private get seen(): Place[] {
    const since = Math.max(this.rideEndedAt, this.now() - (isFound(this.locating) ? MINUTE : 10 * MINUTE))
    const places = this.trail.filter(({ until }) => until >= since).map(({ place }) => place)
    return places.filter((place) => !rulesOut(this.locating, this.here, place))
  }

  /** Called when a page comes to the front, also with the whole app. */
  show(path: string) {
    const isMap = path === PAGES.map || path === PAGES.secondMap
    if (isMap) {
      // The second map begins with the pin of the home tab.
      if (path === PAGES.secondMap && this.path === PAGES.map) this.choices[path] = this.choices[this.path]
      const choice = this.choices[path]
      if (choice && this.now() - choice.at >= CHOICE_HOLDS) this.choices[path] = undefined
      this.map = path
      this.shown = undefined
    }
    // The app checks a pick-up that has waited in the search like the phone's.
    if (path !== this.path) this.openedAt = this.now()
    else if (path === PAGES.search && this.now() - this.openedAt >= CHOICE_HOLDS) this.choices[this.map] = undefined
    const isBooking = path === PAGES.ahead || path === PAGES.car || path === PAGES.plan
    if (this.isLater && isBooking) {
      const isFoundNow = isFound(this.locating)
      this.isSettled &&= this.shown !== undefined
      if (!this.isSettled || !isFoundNow) this.shown = [...(this.shown ?? []), ...this.seen]
      this.isSettled ||= isFoundNow
    }
    this.path = path
  }

  complaintAbout({ address, lat, lon }: LiveryOrderRequest): Complaint {
    const choice = this.choices[this.map]
    const wanted = choice ? [choice.place] : (this.shown ?? this.seen)
    const ordered = { latitude: Number(lat), longitude: Number(lon) }
    if (wanted.some((place) => isNear(place, ordered))) return
    const names = wanted.map(({ name }) => name).join(' or ')
    return {
      rule: 'whereabouts',
      about: `the passenger waits at ${names}, the taxi goes to ${address} (${lat}, ${lon})`,
    }
  }

  /**
   * Judges the question whether the passenger is at a pick-up. If nobody answers what has become of the last taxi, it may
   * have come after the passenger's choice.
   */
  complaintAboutQuestion(pickup: Place, isUnheard: boolean): Complaint {
    const choice = this.choices[this.map]
    if (!isUnheard && choice && isNear(choice.place, pickup))
      return { rule: 'questions', about: `the passenger has chosen ${pickup.name}` }
    if (isFound(this.locating) && isNear(this.here, pickup))
      return { rule: 'questions', about: `the phone is found at ${pickup.name}` }
  }
}
