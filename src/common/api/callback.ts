/**
 * Calls in an older form that no screen needs today: each takes two callbacks, for success and failure, and returns no
 * promise.
 */
import * as bus from './bus'
import { get, post } from './call'
import * as coach from './coach'
import * as notice from './notice'
import * as order from './order'
import * as pay from './pay'

type Resolve<Reply> = (reply: Reply) => void
type Reject = (reason: unknown) => void
type CallbackRequest = { method: string; url: string; data: object; resolve?: Resolve<unknown>; reject?: Reject }

/**
 * Stands in for a callback that is left out. Without it, a failure with no `reject` would become
 * an unhandled rejection.
 */
const nothing = () => {}

// @__NO_SIDE_EFFECTS__
function withCallbacks<Input, Reply>(call: (data: Input) => Promise<Reply>) {
  // Both callbacks go into one `then`, so an error thrown inside `resolve` doesn't reach `reject`.
  return (data: Input, resolve: Resolve<Reply> = nothing, reject: Reject = nothing): void =>
    void call(data).then(resolve, reject)
}

export function requestWithCallbacks({ method, url, data, resolve, reject }: CallbackRequest): void {
  // The case of `method` doesn't matter. Whatever isn't POST goes out as a GET, with `data` as its
  // query.
  const line = method.toUpperCase() === 'POST' ? post : get
  withCallbacks(line<(data: object) => unknown>(url))(data, resolve, reject)
}

/**
 * The wrapped call gets one object, which fills the path and is sent as well: `{ id: 9 }` asks for
 * `order/9` with the query `id=9`.
 */
export const charteredBus = withCallbacks(bus.charteredBus)
export const merchantDetails = withCallbacks(bus.merchantDetails)
export const getConfigByKey = withCallbacks(bus.getConfigByKey)
export const calculatedAmount = withCallbacks(bus.calculatedAmount)
export const submitaa = withCallbacks(bus.submitaa)
export const charteredCancel = withCallbacks(bus.charteredCancel)
export const charterBusPayConfig = withCallbacks(bus.charterBusPayConfig)
export const evaluationSuubmit = withCallbacks(order.evaluationSubmit)

/**
 * The call itself also accepts headers as a second argument; this form passes on the data alone.
 */
export const payConfigList = withCallbacks(pay.payConfigList)
export const taiFungSign = withCallbacks(pay.taiFungSign)
export const serviceDetail = withCallbacks(notice.serviceDetail)

export const getConfigList = withCallbacks(coach.getConfigList)
export const orderSubmitExpress = withCallbacks(coach.orderSubmitExpress)
/**
 * Wraps a call from `order`, not from `coach`.
 */
export const expressOrder = withCallbacks(order.getHKMOExpressOrderInfo)
