import type { LiveryOrderRequest } from '../../src/common/api/taxi'
import { HOUR, MINUTE, now, timeText } from '../clock'
import { bookPayment } from '../order/book'
import type { Customer } from '../passengers'
import { enter, openRide } from './life'
import type { Ride, RideDetail, Stage } from './rides'

/** The wishes for a sample ride. Fields that are left out have their usual values. */
export type Sample = Partial<Pick<RideDetail, 'story' | 'hasDriver' | 'remark' | 'evaluation' | 'isHistory'>> & {
  stage?: Stage
  /** Milliseconds since the call. */
  age?: number
  /** Milliseconds from the call to the time of a booked ride. */
  ahead?: number
  /** The fare in MOP for a ride that is over, in place of the tariff's. */
  fare?: number
  request?: Partial<Omit<LiveryOrderRequest, 'infoParam'>> & { infoParam?: Partial<LiveryOrderRequest['infoParam']> }
}

const ONLY_BOOKED: Stage[] = ['waitlisted', 'linedUp', 'failed', 'closed']

function requestOf(
  { name, phone, phoneAreaCode }: Customer,
  { stage = 'searching', age = 0, ahead = 2 * HOUR, request }: Sample,
) {
  const orderType = request?.orderType ?? (ONLY_BOOKED.includes(stage) ? 2 : 1)
  return {
    orderType,
    address: '大三巴牌坊',
    lat: '22.194670',
    lon: '113.546010',
    adCode: '820002',
    toAddress: '澳門旅遊塔',
    toLat: '22.176680',
    toLon: '113.542020',
    isOpenGetOffAddress: 1,
    useTime: orderType === 1 ? undefined : timeText(now() - age + ahead, 'YYYY-MM-DD HH:mm:00'),
    ...request,
    infoParam: {
      isGroupOrder: 0,
      groupId: 0,
      carKindId: 11,
      peopleNum: 5,
      isCallOther: 0,
      passengerAreaCode: phoneAreaCode,
      passengerPhone: phone,
      passengerName: name,
      ...request?.infoParam,
    },
  }
}

/** Makes a ride in any stage, from the ruins of St. Paul's to the tower. It goes on from there. */
export function sampleRide(passenger: Customer, sample: Sample = {}): Ride {
  const { stage = 'searching', age = 0, fare, remark, story, hasDriver, evaluation, isHistory } = sample
  const ride = openRide(passenger, requestOf(passenger, sample), now() - age)
  ride.detail.story = story ?? (stage === 'onOtherTrip' ? 'otherTrip' : ride.detail.story)
  Object.assign(ride.detail, { hasDriver, evaluation, isHistory })
  const isOver = stage === 'unpaid' || stage === 'paid'
  const at = isOver ? Math.min(now(), ride.createdAt + 20 * MINUTE) : now()
  enter(ride, isOver ? 'unpaid' : stage, { at, remark })
  ride.amount = fare ?? ride.amount
  if (stage === 'paid') bookPayment(ride, { at })
  return ride
}

export const unpaidRide = (passenger: Customer, fare?: number) =>
  sampleRide(passenger, { stage: 'unpaid', age: 20 * MINUTE, fare })
