import type { MiddlewareHandler } from 'hono'
import { slice } from './world'

/** A trouble that the next calls meet. `path` is a part of the address; without `times` it lasts. */
export type Fault = {
  path: string
  kind: 'slow' | 'silent' | 'status' | 'reply'
  /** Milliseconds of a slow answer. */
  delay?: number
  /** HTTP status, for example 429 or 503. */
  status?: number
  /** The body sent in place of the answer, for example {code: 401}. */
  reply?: unknown
  times?: number
}

export const faultList = slice<Fault[]>('faults', () => [])

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

function takeFault(path: string): Fault | undefined {
  const list = faultList()
  const fault = list.find((entry) => path.includes(entry.path))
  if (fault?.times && --fault.times === 0) list.splice(list.indexOf(fault), 1)
  return fault
}

export const faults: MiddlewareHandler = async (context, next) => {
  if (context.req.path.startsWith('/sandbox')) return next()
  const fault = takeFault(context.req.path)
  if (!fault) return next()
  if (fault.kind === 'slow') {
    await wait(fault.delay ?? 3000)
    return next()
  }
  if (fault.kind === 'silent') return new Promise<Response>(() => {})
  if (fault.kind === 'status') return context.json(fault.reply ?? { msg: 'fault' }, (fault.status ?? 503) as 503)
  return context.json(fault.reply ?? { code: 500, msg: '系統繁忙' })
}
