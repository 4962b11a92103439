import { diceOf } from './dice'
import { type Place, SECOND, places } from './plan'
import { LOCATINGS, type Locating } from './positions'
import { PAGES } from './sight'

/** Where the passenger may be: far enough from each other that a taxi for one is no use at another. */
const SPOTS = ['議事亭前地', '大三巴牌坊', '紅街市', '鏡湖醫院', '觀音堂', '澳門旅遊塔', '媽閣廟', '祐漢公園']
const GOALS = ['官也街', '關閘廣場', '黑沙海灘']
const spot = (name: string) => places.find((place) => place.name === name)!

/** Milliseconds that the back ends need for any answer, and those that the name of a place needs besides. */
export type Network = { answers: number; names: number }
const ANSWERS = [0, 200, 200, 700, 1500]
const NAMES = [0, 0, 7 * SECOND, 20 * SECOND]

/** On the way the phone is mostly found, since the passenger is in the street. */
const ON_THE_WAY: Locating[] = [{}, {}, {}, {}, ...LOCATINGS]

/** The events that come between while a page of the booking is open. */
export type Event =
  | { kind: 'reload' }
  /** The passenger goes on in the browser's other tab, on its map. */
  | { kind: 'other tab' }
  | { kind: 'journey'; minutes: number; to: Place; locating: Locating }

/** A ride, and how much of it the app can follow. */
export type Ride = {
  /** Minutes from the call to the end of the ride. */
  length: number
  /** Where the passenger has left the app while the taxi comes. */
  app: 'on the ride’s page' | 'on the map' | 'closed'
  /** No car is found, so the passenger calls an ordinary taxi too. That one comes. */
  isOrdinary: boolean
  /** From then on the back end gives no answer about the order. */
  isUnheard: boolean
}

/** A taxi that the passenger wants. */
export type Errand = {
  /** Minutes since the last ride. Without any, the passenger is still where that ride ended. */
  idle: number
  from: Place
  locating: Locating
  network: Network
  goal: Place
  /** On the second taxi map, not on the home tab. */
  isOnSecondMap: boolean
  isLater: boolean
  /** The pick-up that the passenger types, if the phone's place isn't wanted. */
  typed?: Place
  /** The taxi is for somebody else, and the passenger stays. */
  isForOther: boolean
  /** The back end refuses the first order. */
  isRefused: boolean
  ride: Ride
  /** The event on a page, by the page's path. */
  eventOn: (path: string) => Event | undefined
}

/** A day with several taxis, all decided by the seed. */
export function dayOf(seed: number) {
  const dice = diceOf(seed)
  const firstGoal = dice.between('goal', 0, GOALS.length - 1)

  function rideOf(nth: number, isLater: boolean, isOrdinary: boolean): Ride {
    const ask = (question: string) => `${question} ${nth}`
    const apps = ['on the ride’s page', 'on the ride’s page', 'on the map', 'closed'] as const
    const app = isLater || isOrdinary ? apps[0] : dice.oneOf(ask('app'), apps)
    return {
      length: dice.oneOf(ask('length'), isOrdinary ? [2, 4] : [2, 4, 6, 20]),
      app,
      isOrdinary,
      isUnheard: app !== apps[0] && dice.happens(ask('unheard'), 0.25),
    }
  }

  function errandOf(nth: number): Errand {
    const ask = (question: string) => `${question} ${nth}`
    const isLater = dice.happens(ask('later'), 0.3)
    // A passenger who takes whatever comes is in a hurry, so that little happens before and during that ride.
    const isOrdinary = !isLater && dice.happens(ask('ordinary taxi'), 0.3)
    // After a long journey the time that was chosen for a later ride would have gone by.
    const lengths = isLater ? [2, 5] : [2, 5, 8, 15, 45]
    const anySpot = (question: string) => spot(dice.oneOf(ask(question), SPOTS))
    const locating = (question: string) => dice.oneOf(ask(question), LOCATINGS)
    return {
      idle: nth === 0 ? 11 : dice.oneOf(ask('idle'), [0, 2, 2, 5, 30]),
      from: anySpot('from'),
      locating: locating('position'),
      network: { answers: dice.oneOf(ask('answers'), ANSWERS), names: dice.oneOf(ask('names'), NAMES) },
      // Each time another one, since the passenger may still be at the last.
      goal: spot(GOALS[(firstGoal + nth) % GOALS.length]!),
      isOnSecondMap: dice.happens(ask('second map'), 0.4),
      isLater,
      typed: dice.happens(ask('typed'), isOrdinary ? 0.8 : 0.5) ? anySpot('typed place') : undefined,
      isForOther: dice.happens(ask('other'), 0.2),
      isRefused: dice.happens(ask('refused'), 0.25),
      ride: rideOf(nth, isLater, isOrdinary),
      eventOn(path) {
        if (path === PAGES.rider || isOrdinary) return
        const at = ask(path)
        if (dice.happens(`reload ${at}`, 0.12)) return { kind: 'reload' }
        if (dice.happens(`tab ${at}`, 0.06)) return { kind: 'other tab' }
        // A planned route is often left open while the passenger goes on.
        if (!dice.happens(`journey ${at}`, path === PAGES.plan ? 0.5 : 0.2)) return
        const minutes = dice.oneOf(`minutes ${at}`, lengths)
        return {
          kind: 'journey',
          minutes,
          to: anySpot(`to ${path}`),
          locating: dice.oneOf(ask(`position ${path}`), ON_THE_WAY),
        }
      },
    }
  }

  return { needsDropOff: dice.happens('drop-off', 0.7), errands: [0, 1, 2].map(errandOf) }
}

export type Day = ReturnType<typeof dayOf>
