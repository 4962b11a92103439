export type Query = Record<string, string>
export type QueryValue = string | number | boolean | object | null | undefined

const textOf = (value: QueryValue) => (typeof value === 'object' ? JSON.stringify(value) : String(value))

/**
 * Builds the address of a page. Every value is encoded here, once; records and lists become JSON. undefined and null
 * are left out.
 */
export function pageUrl(path: string, query: Record<string, QueryValue> = {}): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(textOf(value))}`)
  if (pairs.length === 0) return path
  return `${path}${path.includes('?') ? '&' : '?'}${pairs.join('&')}`
}

/** A text that is no valid encoding is taken as it came. */
export function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

export function splitAddress(address: string): { path: string; query: Query } {
  const mark = address.indexOf('?')
  const path = mark < 0 ? address : address.slice(0, mark)
  const query: Query = {}
  for (const pair of mark < 0 ? [] : address.slice(mark + 1).split('&')) {
    if (!pair) continue
    const equals = pair.indexOf('=')
    const name = decode(equals < 0 ? pair : pair.slice(0, equals))
    query[name] = equals < 0 ? '' : decode(pair.slice(equals + 1))
  }
  return { path, query }
}

/** The query that a page was opened with. If the address was typed or came by a link, anybody may have written it. */
export type Opened = { query: Partial<Query>; isFromOutside: boolean }

/** Reads a record from a query's value. A text that is no JSON record counts as missing. */
export function readRecord<Fields extends object>(text: string | undefined): Partial<Fields> | undefined {
  try {
    const record: unknown = JSON.parse(text ?? '')
    return record && typeof record === 'object' && !Array.isArray(record) ? record : undefined
  } catch {
    return undefined
  }
}

/**
 * Reads a record by which one page of the app tells another what to order, pay or send. Only the app itself may say
 * that, so the record of a link from outside counts as missing. A page must pass on what this function gives, never its
 * query.
 */
export const readOwnRecord = <Fields extends object>({ query, isFromOutside }: Opened, name: string) =>
  isFromOutside ? undefined : readRecord<Fields>(query[name])
