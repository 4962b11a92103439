import { PLACES } from '../../sandbox/city/places'
import { diceOf } from './dice'

export const SECOND = 1000

/** The parts of a ride that can be told apart on the screen. */
export type Leg =
  | 'map'
  | 'search'
  | 'plan'
  | 'calling'
  | 'finding'
  | 'pick-up'
  | 'on the way'
  | 'fare'
  | 'cashier'
  | 'bank'
  | 'paying'
  | 'paid'
  | 'finished'
  | 'rating'

/**
 * late: carried out at once, but answered late. slow: carried out late. failing: refused, or never sent by the phone.
 * lost: carried out, but the answer never comes or is a gateway's error.
 */
export type Trouble =
  | { kind: 'late answer' | 'slow call'; delay: number }
  | { kind: 'failing call' | 'lost answer'; ending: 'gateway' | 'broken line' | 'silence' }

export type Interruption = { kind: 'app switch'; away: number } | { kind: 'back key' | 'reload' }

export type Place = { name: string; latitude: number; longitude: number }

export const places: Place[] = Object.values(PLACES)
  .flat()
  .map(([name, , longitude, latitude]) => ({ name, latitude, longitude }))

const STARTS = ['議事亭前地', '大三巴牌坊', '紅街市', '鏡湖醫院', '澳門文化中心']
const GOALS = ['澳門旅遊塔', '觀音堂', '青茂口岸', '祐漢公園', '媽閣廟']
const CHANNELS = ['中國銀行', '大豐銀行', '微信支付', '工銀微信']
const STORIES = ['goes as usual', 'goes as usual', 'is reassigned on the way', 'gets a driver who is on another trip']

/** The calls where trouble costs most. They meet it more often. */
const WEIGHTY = /\/submit|\/payConfig$/

/** All that a seed decides: the ride, and its mishaps. */
export function planOf(seed: number) {
  const dice = diceOf(seed)
  const troubled = dice.oneOf('weather', [0.05, 0.15, 0.3])
  const doubled = dice.oneOf('finger', [0.1, 0.4, 0.8])

  /** The trouble that the nth call to a path meets. */
  function troubleOf(path: string, nth: number): Trouble | undefined {
    const call = `${path} ${nth}`
    if (!dice.happens(`trouble ${call}`, WEIGHTY.test(path) ? 0.5 : troubled)) return
    const kind = dice.oneOf(`kind ${call}`, ['late answer', 'slow call', 'failing call', 'lost answer'] as const)
    if (kind === 'late answer' || kind === 'slow call')
      return { kind, delay: dice.oneOf(`delay ${call}`, [1, 2, 4, 8, 20]) * SECOND }
    return { kind, ending: dice.oneOf(`ending ${call}`, ['gateway', 'gateway', 'broken line', 'silence'] as const) }
  }

  /** The interruption at the passenger's nth look during a part of the ride. */
  function interruptionAt(leg: Leg, nth: number): Interruption | undefined {
    const isAt = (kind: string, share: number) =>
      dice.happens(`${kind} ${leg}`, share) && dice.oneOf(`moment of ${kind} ${leg}`, [1, 1, 2, 2, 3, 5]) === nth
    if (isAt('reload', 0.1)) return { kind: 'reload' }
    // The bank's app has the screen, and gets the keys too.
    if (leg === 'bank') return
    if (isAt('back key', 0.12)) return { kind: 'back key' }
    if (isAt('app switch', 0.15)) return { kind: 'app switch', away: dice.oneOf(`away ${leg}`, [2, 15, 90]) * SECOND }
  }

  /** Milliseconds after which the finger taps again at its nth tap. Nothing if it doesn't. */
  const bounceOf = (nth: number) =>
    dice.happens(`double tap ${nth}`, doubled) ? dice.between(`bounce ${nth}`, 60, 320) : undefined

  const start = dice.oneOf('start', STARTS)
  return {
    start: places.find(({ name }) => name === start)!,
    /** The destinations. If there are two, the second one is chosen on the route plan. */
    goals: [
      ...new Set([dice.oneOf('goal', GOALS), ...(dice.happens('whim', 0.3) ? [dice.oneOf('other', GOALS)] : [])]),
    ],
    story: dice.oneOf('story', STORIES),
    channel: dice.oneOf('channel', CHANNELS),
    booking: dice.oneOf('booking', ['at once', 'at once', 'after 20 s']),
    /** The passenger leaves the bank's app without paying the first time. */
    hesitates: dice.happens('hesitation', 0.2),
    troubleOf,
    interruptionAt,
    /**
     * Milliseconds from the nth lull to the next one. During a lull the network is calm, and the screen has to catch
     * up.
     */
    stormAfter: (nth: number) => dice.between(`storm ${nth}`, 4, 30) * SECOND,
    /** Whether a lull follows the nth interruption at once. */
    pausesAfter: (nth: number) => dice.happens(`pause ${nth}`, 0.6),
    bounceOf,
  }
}

export type Plan = ReturnType<typeof planOf>
