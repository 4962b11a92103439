import { diceOf } from './dice'
import { type Place, SECOND, places } from './plan'
import { PAGES } from './sight'

export const MINUTE = 60 * SECOND

/** Where the passenger may be: far enough from each other that a taxi for one is no use at another. */
const SPOTS = ['議事亭前地', '大三巴牌坊', '紅街市', '鏡湖醫院', '觀音堂', '澳門旅遊塔', '媽閣廟', '祐漢公園']
const GOALS = ['官也街', '關閘廣場']
const spot = (name: string) => places.find((place) => place.name === name)!

/**
 * The phone's ways to find its position: milliseconds that it takes, no permission, or a cell that is kilometres wide.
 */
const POSITIONS = [0, 0, 3 * SECOND, 8 * SECOND, 60 * MINUTE, 'refused', 'vague'] as const

/** The events that come between while a page of the booking is open. */
export type Event = { kind: 'reload' } | { kind: 'journey'; minutes: number; to: Place }

/** A taxi that the passenger wants. */
export type Errand = {
  /** Minutes since the last ride. Without any, the passenger is still where that ride ended. */
  idle: number
  from: Place
  position: (typeof POSITIONS)[number]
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
  /** Minutes from the call to the end of the ride. */
  length: number
  /** The passenger waits for the taxi on the map, and not on the ride's page. */
  leavesRidePage: boolean
  /** The event on a page, by the page's path. */
  eventOn: (path: string) => Event | undefined
}

/** A day with several taxis, all decided by the seed. */
export function dayOf(seed: number) {
  const dice = diceOf(seed)

  function errandOf(nth: number): Errand {
    const ask = (question: string) => `${question} ${nth}`
    const isLater = dice.happens(ask('later'), 0.3)
    // After a long journey the time that was chosen for a later ride would have gone by.
    const lengths = isLater ? [2, 5] : [2, 5, 15, 45]
    const anySpot = (question: string) => spot(dice.oneOf(ask(question), SPOTS))
    return {
      idle: nth === 0 ? 11 : dice.oneOf(ask('idle'), [0, 0, 2, 5, 30]),
      from: anySpot('from'),
      position: dice.oneOf(ask('position'), POSITIONS),
      // The passenger may still be at the last goal.
      goal: spot(GOALS[nth % GOALS.length]!),
      isOnSecondMap: dice.happens(ask('second map'), 0.4),
      isLater,
      typed: dice.happens(ask('typed'), 0.4) ? anySpot('typed place') : undefined,
      isForOther: dice.happens(ask('other'), 0.2),
      isRefused: dice.happens(ask('refused'), 0.25),
      length: dice.oneOf(ask('length'), [2, 4, 6, 20]),
      leavesRidePage: !isLater && dice.happens(ask('leaves'), 0.3),
      eventOn(path) {
        if (path === PAGES.rider) return
        const at = ask(path)
        if (dice.happens(`reload ${at}`, 0.12)) return { kind: 'reload' }
        if (dice.happens(`journey ${at}`, 0.25))
          return { kind: 'journey', minutes: dice.oneOf(`minutes ${at}`, lengths), to: anySpot(`to ${path}`) }
      },
    }
  }

  return { needsDropOff: dice.happens('drop-off', 0.7), errands: [0, 1, 2].map(errandOf) }
}

export type Day = ReturnType<typeof dayOf>
