import type { Id } from '@/common/api/call'
import { liveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/loading/inTime'
import { rethrowBug } from '@/common/sending/rethrowBug'
import { strToDate } from '@/common/time/date'
import { ownKey } from '@/common/token'
import { getStorage, setStorage } from '@/platform/storage'
import { type RideInfo, isPickingUp, phaseOf, shownOrder } from './states'
import { findSuccessor } from './successor'

/*
 * A place that was known before a taxi was called no longer counts once that taxi has come, since the passenger has left
 * with it. If the taxi is for somebody else, it is enough that a driver has taken it: the next one is wanted where the
 * passenger is.
 */

/** An order whose taxi hadn't come yet when the app last saw it, with the time for which it was called. */
type Awaited = { id: Id; at: number; seenAt: number }
/** `leftBy` is the time at which the app learnt that the passenger had left with a taxi. */
type Taxis = { awaited: Awaited[]; servedUntil: number; leftBy?: number }

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
const { underway, unpaid, finish } = ORDER_STATUS
const AFTER_BOARDING: number[] = [underway, unpaid, finish]

const key = () => ownKey('taxisCalled')
const taxis = (): Taxis => getStorage<Taxis>(key()) ?? { awaited: [], servedUntil: 0 }
/** A planned route may stay open for hours. */
const awaitedTaxis = () => taxis().awaited.filter(({ at }) => at > Date.now() - DAY)
const dueTaxis = () => awaitedTaxis().filter(({ at }) => at < Date.now() + HOUR)

/** Whether a taxi has come that was called after this time. */
export const isServed = (time: number) => time < taxis().servedUntil

/**
 * Whether the passenger may have left with a taxi after this time: it has come since, or the app hasn't seen its order for
 * a minute.
 */
export function mayBeServed(time: number) {
  const isUnseen = ({ at, seenAt }: Awaited) => time < at && !(seenAt > Date.now() - MINUTE)
  return isServed(time) || time < (taxis().leftBy ?? 0) || dueTaxis().some(isUnseen)
}

const othersThan = (id: Id) => awaitedTaxis().filter((taxi) => String(taxi.id) !== String(id))

/** Notes a taxi that was called, now or for later. */
export function awaitTaxi(id: Id, useTime?: string) {
  const at = useTime ? strToDate(useTime).getTime() : Date.now()
  setStorage(key(), { ...taxis(), awaited: [...othersThan(id), { id, at, seenAt: Date.now() }] })
}

/** Notes whether the taxi of an order has come. */
export function noteTaxi({ id, status, orderType, createTime, useTime, liveryInfo, isShare }: RideInfo) {
  if (isShare) return
  const isForOther = Number(liveryInfo.isCallOther) === 1
  const hasCome = AFTER_BOARDING.includes(status) || (isForOther && isPickingUp(status))
  if (!hasCome && phaseOf({ status, orderType }) !== 'final') return awaitTaxi(id, useTime || createTime)
  const calledFor = strToDate((!isForOther && useTime) || createTime).getTime() || 0
  const { servedUntil, leftBy } = taxis()
  const wasAwaited = othersThan(id).length < awaitedTaxis().length
  setStorage(key(), {
    awaited: othersThan(id),
    leftBy: hasCome && wasAwaited && !isForOther ? Date.now() : leftBy,
    servedUntil: hasCome ? Math.max(servedUntil, Math.min(calledFor, Date.now())) : servedUntil,
  })
}

/** Looks whether the awaited taxis have come. Otherwise only an order's own page follows it. */
export async function learnOfTaxis(): Promise<void> {
  async function lookAt(id: Id): Promise<void> {
    const { data } = await inTime(() => liveryOrder({ id, showLoading: -1 }), { isQuiet: true })
    if (!data) return
    // A ride that was handed to another car goes on as another order.
    const next = (await findSuccessor(data))?.liveryId
    if (next) awaitTaxi(next, data.useTime || data.createTime)
    noteTaxi(shownOrder(data, false))
    if (next) await lookAt(next)
  }
  await Promise.all(dueTaxis().map(({ id }) => lookAt(id).catch(rethrowBug)))
}
