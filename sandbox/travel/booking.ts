/*
 * Answers what is asked ahead of an order: the tariff, a fare estimate and the state of the
 * monthly account. The estimate depends on the query alone, whereas the account's state is
 * whatever the switch holds at the time of the request.
 */
import { type Calls, defineSwitch } from '../business'
import { forPassenger } from '../passengers'
import { lacking, ok, refuseLacking } from '../reply'
import { estimateOf, tariff } from './tariff'

/** Whether the passenger's company pays by the month. */
export const groupAccount = defineSwitch('travel.group', 'The monthly account is', {
  none: { isGroupUser: 0, enableGroupCall: 0, isRich: 0 },
  'in order': { isGroupUser: 1, enableGroupCall: 1, isRich: 1 },
  empty: { isGroupUser: 1, enableGroupCall: 0, isRich: 0 },
  expired: { isGroupUser: 1, enableGroupCall: 0, isRich: 1 },
})

const PLANNED = ['distance', 'startLatitude', 'startLongitude', 'endLatitude', 'endLongitude']

/** The calls that the app makes before an order. */
export const bookingCalls: Calls = (api) => {
  api.get('/prod-api/app/sysPricingRule/getInfo', (context) => ok(context, tariff))

  api.get('/prod-api/app/livery/getEstimatedAmount', (context) => {
    // This check must precede the conversion: `Number(undefined)` is NaN, which would run through
    // `fareOf` into both amounts.
    const missing = lacking(context.req.query(), PLANNED)
    if (missing) return refuseLacking(context, missing)
    const asked = (name: string) => Number(context.req.query(name))
    // Points put longitude first, though the query names in `PLANNED` put latitude first.
    return ok(
      context,
      estimateOf({
        metres: asked('distance'),
        from: [asked('startLongitude'), asked('startLatitude')],
        to: [asked('endLongitude'), asked('endLatitude')],
      }),
    )
  })

  api.get(
    '/prod-api/app/livery/queryGroupUser',
    forPassenger((context) => ok(context, groupAccount.value())),
  )
}
