import type { MiddlewareHandler } from 'hono'
import { slice } from './world'

/** A fault that the next calls meet. `path` is a part of their address. Without `times` the fault stays. */
export type Fault = {
  path: string
  /**
   * slow: carried out late. late: carried out at once, but answered late. silent: neither carried out nor answered.
   * lost: carried out, but answered with a gateway's error. status, reply: refused.
   */
  kind: 'slow' | 'late' | 'silent' | 'lost' | 'status' | 'reply'
  /** Milliseconds of a slow or late answer. */
  delay?: number
  /** HTTP status, for example 429 or 503. */
  status?: number
  /** The body that is sent in place of the answer, for example {code: 401}. */
  reply?: unknown
  times?: number
  /** The share of the calls that meet the fault, from 0 to 1. The same `seed` chooses the same calls. */
  share?: number
  seed?: number
}

export const faultList = slice<Fault[]>('faults', () => [])

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

function strikes(fault: Fault): boolean {
  if (fault.share === undefined) return true
  fault.seed = (Math.imul(fault.seed ?? 1, 1_664_525) + 1_013_904_223) >>> 0
  return fault.seed / 2 ** 32 < fault.share
}

function takeFault(path: string): Fault | undefined {
  const list = faultList()
  const fault = list.find((entry) => path.includes(entry.path) && strikes(entry))
  if (fault?.times && --fault.times === 0) list.splice(list.indexOf(fault), 1)
  return fault
}

export const faults: MiddlewareHandler = async (context, next) => {
  const fault = context.req.path.startsWith('/sandbox') ? undefined : takeFault(context.req.path)
  if (!fault) return next()
  const { kind, delay = 3000, status = 503, reply } = fault
  if (kind === 'silent') return new Promise<Response>(() => {})
  if (kind === 'status') return context.json(reply ?? { msg: 'fault' }, status as 503)
  if (kind === 'reply') return context.json(reply ?? { code: 500, msg: '系統繁忙' })
  if (kind === 'slow') await wait(delay)
  await next()
  if (kind === 'late') await wait(delay)
  if (kind === 'lost') context.res = context.json({ msg: 'fault' }, 504)
}
