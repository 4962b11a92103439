import type { Id } from '@/common/api/call'
import { tolvikOrderSearch } from '@/common/api/dispatch'
import { type TaxiOrderListItem, orderList } from '@/common/api/order'
import { liveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/loading/inTime'
import { rethrowBug } from '@/common/sending/rethrowBug'
import { unlessRefused } from '@/common/sending/unlessRefused'
import { patienceSoFar } from '@/common/slowLine'
import { strToDate } from '@/common/time/date'
import { ownKey, storedToken } from '@/common/token'
import { getStorage, readAnew, setStorage } from '@/platform/storage'
import { isOrdinaryTaxi } from './dispatch'
import { type RideInfo, hasBoarded, isNewState, isPickingUp, phaseOf, shownOrder } from './states'
import { findSuccessor, quietly } from './successor'

/*
 * A place that was known before a taxi was called no longer counts once that taxi has come, since the passenger has left
 * with it. If the taxi is for somebody else, it is enough that a driver has taken it: the next one is wanted where the
 * passenger is.
 */

/** An order whose ride wasn't over yet when the app last saw it, with the time for which the taxi was called. */
type Awaited = { id: Id; at: number; seenAt: number }
/**
 * `leftBy` is the last time at which the passenger is known to have boarded a taxi, or to have got off. `come` are the
 * orders whose taxis have come, the one that was noted last first.
 */
type Taxis = { awaited: Awaited[]; servedUntil: number; leftBy?: number; come?: Id[] }

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
const NEWEST = { searchType: 1, pageNum: 1, pageSize: 10 }
const MOST_COME = 20
/** Milliseconds that a step waits for the list of taxis. On a slow line it is more. */
const PATIENCE = 5000

const key = () => ownKey('taxisCalled')
/** A time that lies ahead was noted before the phone's clock was set back, so it counts as none. */
const past = (time = 0) => (time > Date.now() ? 0 : time)
function taxis(): Taxis {
  // Another tab may have called a taxi, or seen one come.
  readAnew(key())
  const noted = getStorage<Taxis>(key()) ?? { awaited: [], servedUntil: 0 }
  return { ...noted, servedUntil: past(noted.servedUntil), leftBy: past(noted.leftBy) }
}
/** A planned route may stay open for hours. */
const awaitedTaxis = () => taxis().awaited.filter(({ at }) => at > Date.now() - DAY)
const dueTaxis = () => awaitedTaxis().filter(({ at }) => at < Date.now() + HOUR)

/** Whether a taxi has come that was called after this time. */
export const isServed = (time: number) => time < taxis().servedUntil

/**
 * Whether the passenger may have left with a taxi after this time: one has come since, or the app hasn't seen its order for
 * a minute. A time within the last minute is too short ago for that.
 */
export function mayBeServed(time: number) {
  const aMinuteAgo = Date.now() - MINUTE
  const isUnseen = ({ seenAt }: Awaited) => !(seenAt > aMinuteAgo)
  // This time was noted before the phone's clock was set back, so nobody knows which taxis have come since.
  if (time > Date.now() + MINUTE && time < Infinity) return true
  return isServed(time) || time < (taxis().leftBy ?? 0) || (time < aMinuteAgo && dueTaxis().some(isUnseen))
}

const isSame = (one: Id, other: Id) => String(one) === String(other)
const othersThan = (id: Id) => awaitedTaxis().filter((taxi) => !isSame(taxi.id, id))

/** Notes a taxi that was called, now or for later. `seenAt` is the last time at which it hadn't come yet. */
export function awaitTaxi(id: Id, useTime?: string, seenAt = Date.now()) {
  const at = useTime ? strToDate(useTime).getTime() : Date.now()
  setStorage(key(), { ...taxis(), awaited: [...othersThan(id), { id, at, seenAt }] })
}

/** Whether an ordinary taxi was called beside this order as well. */
function isAlsoCalled(id: Id) {
  const place = ownKey('alsoCalledRide')
  readAnew(place)
  return getStorage(place) === String(id)
}

/**
 * Notes whether the taxi of an order has come. `isTakenOver` says whether an ordinary taxi has come in its place. The
 * order itself only looks cancelled then, so nobody knows until the dispatch tells.
 */
export function noteTaxi(order: RideInfo, isTakenOver?: boolean) {
  const { id, status, createTime, useTime, updateTime, liveryInfo, isShare } = order
  if (isShare) return
  const isForOther = Number(liveryInfo.isCallOther) === 1
  const hasCome = isTakenOver || hasBoarded(status) || (isForOther && isPickingUp(status))
  // In a state that the app doesn't know, the passenger may have left with the taxi.
  if (isNewState(status)) return awaitTaxi(id, useTime || createTime, 0)
  if (!hasCome && phaseOf(order) !== 'final') return awaitTaxi(id, useTime || createTime)
  if (!hasCome && isTakenOver === undefined && isAlsoCalled(id)) return
  const others = othersThan(id)
  if (!hasCome) return setStorage(key(), { ...taxis(), awaited: others })

  const now = Date.now()
  const calledFor = strToDate((!isForOther && useTime) || createTime).getTime() || 0
  // The passenger has boarded or got off then. The back end cuts its times to whole seconds.
  const changedAt = strToDate(updateTime).getTime() + SECOND || now
  const { servedUntil, leftBy = 0, come = [] } = taxis()
  const wasAwaited = others.length < awaitedTaxis().length
  const isRiding = status === ORDER_STATUS.underway && !isForOther
  setStorage(key(), {
    awaited: isRiding ? [...others, { id, at: calledFor, seenAt: now }] : others,
    leftBy: wasAwaited && !isForOther ? Math.max(leftBy, Math.min(changedAt, now)) : leftBy,
    servedUntil: Math.max(servedUntil, Math.min(calledFor, now)),
    come: [id, ...come.filter((other) => !isSame(other, id))].slice(0, MOST_COME),
  })
}

/** Asks the dispatch whether an ordinary taxi has taken an ended order over, if one was called as well. */
async function findOrdinaryTaxi(order: RideInfo): Promise<boolean | undefined> {
  if (phaseOf(order) !== 'final' || !isAlsoCalled(order.id)) return
  const answer = await quietly(() => unlessRefused(tolvikOrderSearch({ orderId: order.telecallOrderNo })))
  // The dispatch forgets old orders. The passenger may then have left.
  return !answer?.data || isOrdinaryTaxi(answer.data)
}

/** The passenger's newest taxis, from whichever phone they were called. */
export async function newestTaxis(): Promise<TaxiOrderListItem[]> {
  const { rows } = await inTime(() => orderList(NEWEST), { isQuiet: true, patience: patienceSoFar(PATIENCE) })
  return (rows ?? []) as TaxiOrderListItem[]
}

/** Looks whether the awaited taxis have come. Otherwise only an order's own page follows it. */
export async function learnOfTaxis(): Promise<void> {
  async function lookAt(id: Id): Promise<void> {
    const { data } = await inTime(() => liveryOrder({ id, showLoading: -1 }), { isQuiet: true })
    if (!data) return
    // A ride that was handed to another car goes on as another order.
    const next = (await findSuccessor(data))?.liveryId
    if (next) awaitTaxi(next, data.useTime || data.createTime)
    const order = shownOrder(data, false)
    noteTaxi(order, await findOrdinaryTaxi(order))
    if (next) await lookAt(next)
  }

  /** The last taxi that has a driver may have been called on another phone. */
  async function lookElsewhere() {
    const token = storedToken()
    if (!token) return
    const last = (await newestTaxis()).find(({ status }) => isPickingUp(Number(status)) || hasBoarded(Number(status)))
    const { id, useTime } = last?.detail ?? {}
    if (!id || token !== storedToken()) return
    const known = [...(taxis().come ?? []), ...awaitedTaxis().map((taxi) => taxi.id)]
    if (known.some((other) => isSame(other, id))) return
    awaitTaxi(id, useTime)
    await lookAt(id)
  }

  const looks = [lookElsewhere(), ...dueTaxis().map(({ id }) => lookAt(id))]
  await Promise.all(looks.map((look) => look.catch(rethrowBug)))
}
