import type { Id } from '@/common/api/call'
import { liveryOrder } from '@/common/api/taxi'
import { ORDER_STATUS } from '@/common/const/rideStatus'
import { inTime } from '@/common/loading/inTime'
import { rethrowBug } from '@/common/rethrowBug'
import { strToDate } from '@/common/time/date'
import { ownKey } from '@/common/token'
import { getStorage, readAnew, setStorage } from '@/platform/storage'
import { type RideInfo, hasBoarded, isPickingUp, phaseOf, shownOrder } from './states'

/*
 * Once a taxi has come, a place that was known before its call no longer counts: the passenger has left it. A place that
 * became known while they waited or rode may be meant for the next taxi, so it is only doubtful. A taxi for somebody else
 * counts once a driver has taken it: the next one is wanted where the passenger is.
 */

/** An order whose taxi may still take the passenger away, with the time for which the taxi was called. */
type Awaited = { id: Id; at: number }
/**
 * `calledAt` is the time for which the last taxi was called that has come, and `leftAt` the last one at which the
 * passenger boarded a taxi or got off.
 */
type Taxis = { calledAt: number; leftAt: number; awaited: Awaited[] }

const SECOND = 1000
const MINUTE = 60 * SECOND
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** Since then nobody has told how the awaited taxis stand. */
let unheardSince = 0

const key = () => ownKey('taxisCalled')
function taxis(): Taxis {
  // Another tab may have called a taxi, or seen one come.
  readAnew(key())
  const { calledAt = 0, leftAt = 0, awaited = [] } = getStorage<Partial<Taxis>>(key()) ?? {}
  // A time that lies ahead was noted before the phone's clock was set back, so it counts as none.
  const past = (time: number) => (time > Date.now() ? 0 : time)
  return { calledAt: past(calledAt), leftAt: past(leftAt), awaited: awaited.filter(({ at }) => at > Date.now() - DAY) }
}

/** Whether a taxi has come that was called after this time. */
export const isServed = (time: number) => time < taxis().calledAt

/** Whether the passenger may have left with a taxi after this time. */
export const mayBeServed = (time: number) => isServed(time) || time < Math.max(taxis().leftAt, unheardSince)

/** Notes that the passenger leaves now. */
export const noteLeaving = () => setStorage(key(), { ...taxis(), calledAt: Date.now(), leftAt: Date.now() })

const othersThan = (id: Id) => taxis().awaited.filter((taxi) => String(taxi.id) !== String(id))

/** Notes a taxi that was called, now or for later. */
export function awaitTaxi(id: Id, useTime?: string) {
  const at = useTime ? strToDate(useTime).getTime() : Date.now()
  setStorage(key(), { ...taxis(), awaited: [...othersThan(id), { id, at }] })
}

/** Notes how the taxi of an order stands. */
export function noteTaxi(order: RideInfo) {
  const { id, status, createTime, useTime, updateTime, liveryInfo, isShare } = order
  if (isShare) return
  const { calledAt, leftAt, awaited } = taxis()
  const others = othersThan(id)
  const isForOther = Number(liveryInfo.isCallOther) === 1
  const hasCome = hasBoarded(status) || (isForOther && isPickingUp(status))
  const isOver = phaseOf(order) === 'final' || status === ORDER_STATUS.unpaid || (isForOther && hasCome)
  // A later change of the order, such as its payment, doesn't tell where the passenger is.
  const isNews = hasCome && others.length < awaited.length
  // The back end cuts its times to whole seconds.
  const changedAt = strToDate(isForOther ? createTime : updateTime).getTime() + SECOND || Date.now()
  const calledFor = strToDate((!isForOther && useTime) || createTime).getTime() || 0
  const later = (known: number, time: number) => Math.max(known, Math.min(time, Date.now()))
  setStorage(key(), {
    calledAt: hasCome ? later(calledAt, calledFor) : calledAt,
    leftAt: isNews ? later(leftAt, changedAt) : leftAt,
    awaited: others,
  })
  if (!isOver) awaitTaxi(id, useTime || createTime)
}

/** Looks whether the awaited taxis have come. Otherwise only an order's own page follows it. */
export async function learnOfTaxis(): Promise<void> {
  const due = taxis().awaited.filter(({ at }) => at < Date.now() + HOUR)
  // No taxi comes and leaves within a minute.
  unheardSince = due.length > 0 ? Date.now() - MINUTE : 0
  const looks = due.map(async ({ id }) => {
    const { data } = await inTime(() => liveryOrder({ id, showLoading: -1 }), { isQuiet: true })
    if (data) noteTaxi(shownOrder(data, false))
  })
  await Promise.all(looks).then(() => (unheardSince = 0), rethrowBug)
}
