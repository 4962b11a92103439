import type { HostKey } from './env'

/** The fields by which the back ends and the map services report success or failure. */
export type Answer = {
  code?: number
  msg?: string
  message?: string
  info?: string
  infocode?: string | number
  status?: string | number
}

const SIGNED_OUT_TEXTS = ['未登录', '登录凭证解析失败']
/** The code of a failure that isn't shown to the passenger. */
const SILENT_CODE = 1001

export const isMapHost = (hostKey: HostKey) => hostKey === 'amap_url' || hostKey === 'tencent_url'

export function isSuccess(answer: Answer, hostKey: HostKey): boolean {
  if (answer.code === 200 || answer.code === 1002) return true
  if (hostKey === 'tolvik_url') return answer.code === 0
  if (hostKey === 'amap_url') return answer.info === 'OK'
  return hostKey === 'tencent_url' && answer.status === 0
}

/** Removes the null entries that the back ends leave in lists. No screen expects them. */
export function withoutGaps(value: unknown): unknown {
  if (Array.isArray(value)) return value.filter((entry) => entry !== null).map(withoutGaps)
  if (typeof value !== 'object' || !value) return value
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, withoutGaps(field)]))
}

const textOf = (answer: Answer): string => answer.msg || answer.message || ''

export function isSignedOut(answer: Answer): boolean {
  if (answer.code === 401 || answer.code === 40004) return true
  return answer.code === 40099 && SIGNED_OUT_TEXTS.some((text) => textOf(answer).includes(text))
}

export const toastOf = (answer: Answer): string => (answer.code === SILENT_CODE ? '' : textOf(answer))

/** The back end's own words for a failure. Empty if there was no answer. */
export const refusalOf = (failure: unknown): string => toastOf((failure ?? {}) as Answer)

/**
 * Whether a back end has refused the call. A call without an answer, or with the sign-in page of a public network as
 * its answer, wasn't refused.
 */
export function isRefused(failure: unknown): boolean {
  const { errMsg, ...answer } = (failure ?? {}) as Answer & { errMsg?: string }
  return !(failure instanceof Error) && errMsg === undefined && !isSignedOut(answer)
}
