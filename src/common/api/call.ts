import { type ApiResponse, type Custom, type TransportFailure, request } from '@/common/request'
import { currentPage } from '@/shell/navigation'

export type Id = number | string
/** Codes and amounts that come as a number or as its text. */
export type Value = number | string

/** The answer of a paged list, which has `rows` and `total` beside `code`. Every other answer comes in `data`. */
export type Page<Row> = { rows: Row[]; total: number }
export type PageQuery = { pageNum: number; pageSize: number }

type Reply<Answer> = [Answer] extends [Page<infer Row>]
  ? Omit<ApiResponse, keyof Page<Row>> & Page<Row>
  : ApiResponse<Answer>
type Shape = (...input: never[]) => unknown
export type Call<Form extends Shape> = (...input: Parameters<Form>) => Promise<Reply<ReturnType<Form>>>

export type LineOptions = Partial<Omit<Custom, 'loading'>> & {
  /** Shows the loading indicator. Used for calls that send something, not for those that read. */
  loading?: boolean
  /**
   * Whether pages may show what the call changes. By default each call does so but a GET. If the passenger has left the
   * page when such a call ends, the page in sight loads again (`onShowOrChange`).
   */
  changes?: boolean
  /** Names JSON as the content type although there is no body. */
  json?: boolean
  header?: Record<string, string>
  /** Milliseconds, for a call during which the passenger can do nothing else and a minute is too long. */
  timeout?: number
}

const JSON_TYPE = { 'content-type': 'application/json' }

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

/**
 * Refuses "." and "..", which would lead to another path even when they are encoded. Anybody can write a link with such
 * an id; its call then fails.
 */
function segmentOf(value: unknown): string {
  const text = String(value ?? '')
  if (text === '.' || text === '..') throw { errMsg: 'request:fail invalid url' } satisfies TransportFailure
  return encodeURIComponent(text)
}

/** The number of calls that only read data and have no answer yet. */
export let lookUps = 0

function line(
  method: 'GET' | 'POST' | 'PUT' | 'DELETE',
  path: string,
  { loading, changes = method !== 'GET', json, header, timeout, ...options }: LineOptions = {},
) {
  return async (...input: unknown[]) => {
    const url = path.replace(/:(\w+)/g, (_, name: string) =>
      segmentOf(isRecord(input[0]) ? input[0][name] : input.shift()),
    )
    const sent = input[0] as object | undefined
    // A POST without an id says what it wants in its body, even if that is empty.
    const emptyBody = method === 'POST' && !path.includes(':') ? {} : undefined
    const body = method === 'GET' ? undefined : (sent ?? emptyBody)
    const asker = currentPage()
    if (!changes) lookUps++
    try {
      return await request<unknown, never>({
        method,
        url,
        query: method === 'GET' ? sent : undefined,
        body,
        timeout,
        header: (json ?? body !== undefined) ? { ...JSON_TYPE, ...header } : header,
        custom: { ...options, loading: loading ? 1 : 0 },
      })
    } finally {
      if (!changes) lookUps--
      else if (currentPage() !== asker) currentPage().run('change')
    }
  }
}

/**
 * A line of the table: `get<(id: Id, query?: {…}) => Answer>('/app/…/:id', options)`.
 * Each `:name` in the path takes an argument, or the field of that name where an object comes first.
 * The next argument is the query of a GET and the JSON body of the others.
 */
// @__NO_SIDE_EFFECTS__
export function get<Form extends Shape>(path: string, options?: LineOptions): Call<Form> {
  return line('GET', path, options)
}

// @__NO_SIDE_EFFECTS__
export function post<Form extends Shape>(path: string, options?: LineOptions): Call<Form> {
  return line('POST', path, options)
}

// @__NO_SIDE_EFFECTS__
export function put<Form extends Shape>(path: string, options?: LineOptions): Call<Form> {
  return line('PUT', path, options)
}

// @__NO_SIDE_EFFECTS__
export function del<Form extends Shape>(path: string, options?: LineOptions): Call<Form> {
  return line('DELETE', path, options)
}
