import dayjs from 'dayjs'
import type { Context } from 'hono'
import { forPassenger } from './passengers'
import { ok, pageOf, rows } from './reply'

export type Answer = (context: Context) => Response
/** By method and path, as the app's own table has them. */
export type Answers = Record<`${'GET' | 'POST' | 'PUT' | 'DELETE'} /${string}`, Answer>

type Query = Record<string, string | undefined>
/** A value, or how it follows from the query. */
type Given<Value> = Value | ((query: Query) => Value)
const valueOf = <Value>(given: Given<Value>, context: Context): Value =>
  given instanceof Function ? given(context.req.query()) : given

export const done: Answer = (context) => ok(context)
export const data =
  <Data>(given: Given<Data>): Answer =>
  (context) =>
    ok(context, valueOf(given, context))
export const list =
  <Row>(given: Given<Row[]>): Answer =>
  (context) => {
    const all = valueOf(given, context)
    return rows(context, pageOf(context, all), all.length)
  }
/** Some answers are a text in `msg`. */
export const text =
  (msg: string): Answer =>
  (context) =>
    context.json({ code: 200, msg })

export const picture = (name: string) => `/static/sandbox/${name}.png`
export const time = (days = 0, form = 'YYYY-MM-DD HH:mm:ss') => dayjs().add(days, 'day').format(form)
export const date = (days = 0) => time(days, 'YYYY-MM-DD')

/** What belongs to one passenger. */
const PRIVATE =
  /order\b|Order|\/customer(Account)?\/|Customer(Coupon|Oauth|Benefit)|\/feedback\/|\/notice\/|\/passenger\/|\/payConfig|Cart|ReceiveAddress|Card|Priority|ICBC/
const PUBLIC = /OrderLabel|PriceConfig|calculatedAmount/

/** A plain answer asks for the token as the living one will. */
export const guarded = (path: string, answer: Answer) =>
  PRIVATE.test(path) && !PUBLIC.test(path) ? forPassenger(answer) : answer
