import type { OrderEvaluation } from '../../src/common/api/taxi'
import { hireToRate, rateHire } from '../bus/calls'
import type { Button, Calls, List } from '../business'
import { DAY, HOUR } from '../clock'
import { dealLabels } from '../deal/labels'
import { mallLabels } from '../mall/labels'
import { NO_SUCH_ORDER } from '../order/book'
import { forPassenger } from '../passengers'
import { bodyOf, lacking, ok, refuse, refuseLacking } from '../reply'
import { slice } from '../world'
import { labels } from './labels'
import { rides } from './rides'
import { sampleRide } from './samples'

const LONGEST_COMMENT = 50

/** The ratings and receipts that passengers have sent, a line each. */
const sent = slice('rideAfterwards', () => ({ ratings: [] as string[], receipts: [] as string[] }))

/** Ratings and receipts. */
export const afterwardsCalls: Calls = (api) => {
  api.get('/prod-api/app/bizTaxiOrderLabel/dataList', (context) => {
    const { businessType = '', orderType } = context.req.query()
    const own = { 2: dealLabels, 3: mallLabels }[Number(orderType)]
    return ok(context, own?.[businessType] ?? labels[businessType] ?? [])
  })

  api.post(
    '/prod-api/app/order/evaluation/submit',
    forPassenger(async (context, passenger) => {
      const body = await bodyOf<OrderEvaluation & { orderId: number }>(context)
      const missing = lacking(body, ['orderId', 'starLevel'])
      if (missing) return refuseLacking(context, missing)
      const { orderId, starLevel = 0, evaluationLabel = '', desc = '' } = body
      const hire = hireToRate(orderId, passenger)
      if (hire) return rateHire(context, hire, starLevel, desc)
      const ride = rides.find(orderId, passenger)
      if (!ride) return refuse(context, NO_SUCH_ORDER)
      if (!ride.payment) return refuse(context, '行程完成後才能評價')
      if (ride.detail.evaluation) return refuse(context, '該行程已評價')
      if (![1, 2, 3].includes(starLevel) || [...desc].length > LONGEST_COMMENT) return refuse(context, '評價內容有誤')
      ride.detail.evaluation = { starLevel, evaluationLabel, desc }
      sent().ratings.unshift(`level ${starLevel} · ${evaluationLabel} · ${desc}`)
      return ok(context)
    }),
  )

  api.post(
    '/prod-api/app/livery/travelOrder',
    forPassenger(async (context, passenger) => {
      const { email = '', orderIds = [] } = await bodyOf<{ email: string; orderIds: number[] }>(context)
      if (!/^[^\s@]+@[^\s@]+\.\w+$/.test(email)) return refuse(context, '郵箱格式不正確')
      const payments = orderIds.map((id) => rides.find(id, passenger)?.payment)
      if (payments.length === 0 || payments.includes(undefined)) return refuse(context, NO_SUCH_ORDER)
      const total = payments.reduce((sum, payment) => sum + payment!.amount, 0)
      sent().receipts.unshift(`${email} · ${payments.length} rides · MOP ${total.toFixed(2)}`)
      return ok(context)
    }),
  )
}

const PLACES = ['大三巴牌坊', '關閘口岸', '澳門國際機場', '氹仔客運碼頭', '議事亭前地', '路環黑沙海灘', '澳門旅遊塔']

export const afterwardsButtons: Button[] = [
  {
    name: 'ride.receipts',
    title: '25 paid rides, for a receipt',
    press(passenger) {
      const place = (index: number) => PLACES[index % PLACES.length]
      for (let index = 0; index < 25; index++)
        sampleRide(passenger, {
          stage: 'paid',
          age: index * (DAY + 5 * HOUR) + HOUR,
          fare: (2130 + ((index * 1745) % 9000)) / 100,
          request: { address: place(index), toAddress: place(index + 3), isOpenGetOffAddress: index % 6 === 2 ? 0 : 1 },
        })
      return '/pagesOrder/pages/order/itinerary/itinerary'
    },
  },
]

export const afterwardsLists: List[] = [
  { name: 'ride.ratings', title: 'Ratings received', lines: () => sent().ratings.map((text) => ({ text })) },
  { name: 'ride.receipts', title: 'Receipts mailed', lines: () => sent().receipts.map((text) => ({ text })) },
]
