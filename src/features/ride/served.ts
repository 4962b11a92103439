import type { Id } from '@/common/api/call'
import { liveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/loading/inTime'
import { rethrowBug } from '@/common/sending/rethrowBug'
import { strToDate } from '@/common/time/date'
import { ownKey } from '@/common/token'
import { getStorage, setStorage } from '@/platform/storage'
import { type RideInfo, isPickingUp, phaseOf, shownOrder } from './states'

/*
 * A place that was known before a taxi was called no longer counts once that taxi has come, since the passenger has left
 * with it. If the taxi is for somebody else, it is enough that a driver has taken it: the next one is wanted where the
 * passenger is.
 */

/** An order whose taxi hasn't come yet, with the time for which it was called. */
type Awaited = { id: Id; at: number }
type Taxis = { awaited: Awaited[]; servedUntil: number }

const HOUR = 3_600_000
const { underway, unpaid, finish } = ORDER_STATUS
const AFTER_BOARDING: number[] = [underway, unpaid, finish]

const key = () => ownKey('taxisCalled')
const taxis = (): Taxis => getStorage<Taxis>(key()) ?? { awaited: [], servedUntil: 0 }
/** After an hour the places of that time are out of date in any case. */
const awaitedTaxis = () => taxis().awaited.filter(({ at }) => at > Date.now() - HOUR)
const dueTaxis = () => awaitedTaxis().filter(({ at }) => at < Date.now() + HOUR)

/** Whether a taxi has come that was called after this time. */
export const isServed = (time: number) => time < taxis().servedUntil

/** Whether such a taxi has come, or may have come since the app last saw its order. */
export const mayBeServed = (time: number) => isServed(time) || dueTaxis().some(({ at }) => time < at)

const othersThan = (id: Id) => awaitedTaxis().filter((taxi) => String(taxi.id) !== String(id))

/** Notes a taxi that was called, now or for later. */
export function awaitTaxi(id: Id, useTime?: string) {
  const at = useTime ? strToDate(useTime).getTime() : Date.now()
  setStorage(key(), { ...taxis(), awaited: [...othersThan(id), { id, at }] })
}

/** Notes whether the taxi of an order has come. */
export function noteTaxi({ id, status, orderType, createTime, useTime, liveryInfo, isShare }: RideInfo) {
  if (isShare) return
  const isForOther = Number(liveryInfo.isCallOther) === 1
  const hasCome = AFTER_BOARDING.includes(status) || (isForOther && isPickingUp(status))
  if (!hasCome && phaseOf({ status, orderType }) !== 'final') return awaitTaxi(id, useTime || createTime)
  const calledFor = strToDate((!isForOther && useTime) || createTime).getTime() || 0
  const { servedUntil } = taxis()
  setStorage(key(), {
    awaited: othersThan(id),
    servedUntil: hasCome ? Math.max(servedUntil, Math.min(calledFor, Date.now())) : servedUntil,
  })
}

/** Looks whether the awaited taxis have come. Otherwise only an order's own page follows it. */
export async function learnOfTaxis(): Promise<void> {
  async function lookAt({ id }: Awaited) {
    const { data } = await inTime(() => liveryOrder({ id, showLoading: -1 }), { isQuiet: true })
    if (data) noteTaxi(shownOrder(data, false))
  }
  await Promise.all(dueTaxis().map((taxi) => lookAt(taxi).catch(rethrowBug)))
}
