import type { Context, Hono } from 'hono'
import type { Customer } from './passengers'
import { slice } from './world'

/** Answers a group of the operator's calls. */
export type Calls = (api: Hono) => void

/**
 * The default export of a folder's `index.ts`. The sandbox finds it by itself, and the steering page draws what it
 * declares.
 */
export type Business = {
  title: string
  /** The place of its board on the steering page. Boards without one follow at the end, sorted by their titles. */
  place?: number
  calls?: Calls | Calls[]
  /** Runs before every call of a world, and carries out what is due by that world's clock. */
  tick?: () => void
  switches?: AnySwitch[]
  buttons?: Button[]
  lists?: List[]
}

export type AnySwitch = {
  name: string
  title: string
  labels: string[]
  label: () => string
  set: (label: string) => void
}

export type Button = {
  name: string
  title: string
  /** Acts for the passenger who signed in last. A returned text is an address of the app, which the steering page opens. */
  press: (passenger: Customer, context: Context) => string | void | Promise<string | void>
}

/** A list of what the back end has received or keeps. `open` is an address of the app. */
export type List = { name: string; title: string; lines: () => { text: string; open?: string }[] }

const chosen = slice<Record<string, string>>('switches', () => ({}))

/**
 * A choice on the steering page; the first option is the usual day.
 *
 *     const booking = defineSwitch('payment.booking', 'Payments are booked', { 'at once': 0, late: 20_000 })
 *     const delay = booking.value()
 */
export function defineSwitch<Value>(
  name: string,
  title: string,
  options: Record<string, Value>,
  onChange?: (value: Value) => void,
) {
  const labels = Object.keys(options)
  const label = () => (labels.includes(chosen()[name] ?? '') ? chosen()[name]! : labels[0]!)
  const value = () => options[label()]!
  function set(next: string) {
    chosen()[name] = next
    onChange?.(value())
  }
  return { name, title, labels, label, value, set }
}
