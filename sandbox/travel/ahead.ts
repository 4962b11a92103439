import type { Context } from 'hono'
import type { BarrierFreeCarConfig } from '../../src/common/api/notice'
import type { AlternateTimes, FullyBookedTimes } from '../../src/common/api/taxi'
import { type Calls, defineSwitch } from '../business'
import { DAY, HOUR, momentOf, timeText } from '../clock'
import { appConfig, configSwitch } from '../config/settings'
import { ok, refuse } from '../reply'

/** The busy hours of each kind of car, on every day: one hour with some full minutes, and a later one that is full. */
const RUSH: Record<string, [busy: string, full: string]> = {
  11: ['11', '18'],
  12: ['12', '19'],
  13: ['13', '20'],
  15: ['14', '21'],
}
const FULL_MINUTES = ['05', '10', '15']
const MOST_DAYS = 60
const NO_SUCH_KIND = '車型不存在'

/** An hour of each bookable day, as in "2026061511". The first bookable hour stays free. */
function daily(hour: string): string[] {
  const { earliestBookingTime, latestBookingTime } = appConfig()
  const [first, last] = [momentOf(earliestBookingTime), momentOf(latestBookingTime)]
  return Array.from({ length: MOST_DAYS }, (_, day) => timeText(first + day * DAY, `YYYY-MM-DD ${hour}:00:00`))
    .filter((time) => first + HOUR <= momentOf(time) && momentOf(time) < last)
    .map((time) => time.replace(/\D/g, '').slice(0, 10))
}

const fullyBooked = (busy: string, full: string): FullyBookedTimes => ({
  hours: { hour: daily(full) },
  minutes: { minute: daily(busy).flatMap((hour) => FULL_MINUTES.map((minute) => hour + minute)) },
})

/**
 * The waiting lists: of the full minutes one has places left, one has none, and one has no list. The full hour has
 * places at half past.
 */
function alternates(busy: string, full: string): AlternateTimes {
  const places = (hour: string, minute: string, num: number) =>
    daily(hour).map((key) => ({ timeKey: key + minute, num }))
  return { minutes: { minute: [...places(busy, '05', 3), ...places(busy, '10', 0), ...places(full, '30', 3)] } }
}

/** The minute of a time, as in "202606151105". */
const minuteOf = (useTime: string) => useTime.replace(/\D/g, '').slice(0, 12)

/** Whether a time is booked out. Such a time takes bookings only on its waiting list. */
export function isFull(useTime: string, carKindId: number): boolean {
  const rush = RUSH[carKindId]
  if (!rush) return false
  const key = minuteOf(useTime)
  const { hours, minutes } = fullyBooked(...rush)
  return hours.hour.includes(key.slice(0, 10)) || minutes.minute.includes(key)
}

/**
 * The reason why a ride can't be booked for a time. The first bookable time isn't checked, since it moves on while the
 * passenger chooses.
 */
export function objectionToBooking(useTime: string, carKindId: number): string | undefined {
  const { latestBookingTime, isEnableAlternate } = appConfig()
  const rush = RUSH[carKindId]
  if (!rush) return NO_SUCH_KIND
  if (momentOf(useTime) > momentOf(latestBookingTime)) return '超出可預約的時間'
  if (!isFull(useTime, carKindId)) return undefined
  const places = alternates(...rush).minutes.minute
  const hasPlace = places.some(({ timeKey, num }) => timeKey === minuteOf(useTime) && Number(num) > 0)
  if (!hasPlace || isEnableAlternate !== '1') return '該時段已預約滿'
}

const forKind = (answer: (busy: string, full: string) => object) => (context: Context) => {
  const rush = RUSH[context.req.query('searchType') ?? '']
  return rush ? ok(context, answer(...rush)) : refuse(context, NO_SUCH_KIND)
}

const richText = (...paragraphs: string[]) => encodeURIComponent(paragraphs.map((text) => `<p>${text}</p>`).join(''))

const reminds = defineSwitch('travel.accessible', 'Who books an accessible car', { 'is reminded': 1, 'is not': 0 })

const accessibleCar = (): BarrierFreeCarConfig => ({
  zhHantContent: richText(
    '無障礙的士數量有限，供<b>行動不便的乘客</b>優先使用。',
    '如需上落輪椅，請提早五分鐘到達上車點。',
  ),
  zhHansContent: richText(
    '无障碍的士数量有限，供<b>行动不便的乘客</b>优先使用。',
    '如需上下轮椅，请提早五分钟到达上车点。',
  ),
  enContent: richText(
    'Accessible taxis are few, and are for <b>passengers with reduced mobility</b> first.',
    'With a wheelchair, please be at the pick-up five minutes early.',
  ),
  remindFlag: reminds.value(),
})

/** The calls that a passenger needs to book ahead. */
export const aheadCalls: Calls = (api) => {
  api.get('/prod-api/app/livery/queryFullyBooked', forKind(fullyBooked))
  api.get('/prod-api/app/livery/queryAlternate', forKind(alternates))
  api.get('/prod-api/app/sysBarrierFreeCarConfig/getInfo', (context) => ok(context, accessibleCar()))
}

export const aheadSwitches = [
  reminds,
  configSwitch('travel.alternates', 'Full booking times have', {
    'a waiting list': { isEnableAlternate: '1' },
    none: { isEnableAlternate: '0' },
  }),
  configSwitch('travel.blue', 'Blue taxis are', {
    offered: { 'orvexa.blue.close': '0' },
    closed: { 'orvexa.blue.close': '1' },
  }),
]
