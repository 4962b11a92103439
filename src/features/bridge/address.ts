import { parseAddress } from '@/platform/address'
import { decode } from '@/shell/address'

/** Names that tell who the passenger is or where; only trusted pages get them. */
const PRIVATE = [
  'adminCode',
  'location',
  'Authorization',
  'token',
  'userId',
  'uPCode',
  'uPhone',
  'externalUserId',
] as const

/** What the app may add to the address of a web page. */
export type H5ContextQuery = {
  [
    name in
      | (typeof PRIVATE)[number]
      | 'channelId'
      | 'lang'
      | 'language'
      | 'isOrder'
      | 'sourceType'
      | 'entApp'
      | 'timestamp'
      | 'appVersion'
  ]?: string
}

/** Single-page sites keep their routes behind "#/", each with a query of its own. */
const PARTS = /^([^?#]*)(?:\?([^#]*))?(?:#([^?]*)(?:\?(.*))?)?$/s

function partsOf(address: string) {
  const [, base = '', query = '', hash, hashQuery = ''] = PARTS.exec(address) ?? []
  return { base, query, hashText: hash === undefined ? '' : `#${hash}`, hashQuery }
}

/** The commas of a position stay: they need no escape, and the address stays readable. */
const encode = (value: string) => encodeURIComponent(value).replaceAll('%2C', ',')

/** All parameters of an address, also those of its route. Of equal names the first with a value counts. */
export function getParams(address: string): Record<string, string> {
  const { query, hashQuery } = partsOf(address)
  const params = new Map<string, string>()
  for (const pair of `${query}&${hashQuery}`.split('&')) {
    const [name = '', ...rest] = pair.split('=')
    if (name && !params.get(decode(name))) params.set(decode(name), decode(rest.join('=')))
  }
  return Object.fromEntries(params)
}

/** A page by the name of its host. Its owner may put any words in front, so of a long one the end shows. */
export const hostTitle = (address: string) => (parseAddress(address)?.hostname ?? '').replace(/^.+(?=.{24}$)/, '…')

/** An address marked "isHash=finally" wants its route last: its two queries become one before it. */
export function getHashUrl(address: string): { baseHref: string; hashText: string } {
  if (getParams(address).isHash !== 'finally') return { baseHref: address, hashText: '' }
  const { base, query, hashText, hashQuery } = partsOf(address)
  // What was harmless behind the "#" would begin a new one before it.
  const joined = [query, hashQuery.replaceAll('#', '%23')].filter(Boolean).join('&')
  return { baseHref: `${base}?${joined}`, hashText }
}

/** Adds parameters to the query that the page reads: its route's, if it keeps routes, else the address's own. */
export function addParams(address: string, params: Record<string, string>): string {
  const added = Object.entries(params)
    .map(([name, value]) => `${name}=${encode(value)}`)
    .join('&')
  if (!added) return address
  const hash = address.indexOf('#')
  const isRoute = hash >= 0 && address.startsWith('#/', hash)
  const end = hash < 0 || isRoute ? address.length : hash
  const before = address.slice(0, end)
  const hasQuery = before.includes('?', isRoute ? hash : 0)
  const mark = /[?&]$/.test(before) ? '' : hasQuery ? '&' : '?'
  return `${before}${mark}${added}${address.slice(end)}`
}

/** The address with what the app tells it, in the order of `context`. A name that has a value already keeps it. */
export function addContext(address: string, context: H5ContextQuery, isTrusted: boolean): string {
  const known = getParams(address)
  const { baseHref, hashText } = getHashUrl(address)
  const isTold = (name: string) => !known[name] && (isTrusted || !PRIVATE.some((secret) => secret === name))
  const { externalUserId, ...rest } = context
  const filled = addParams(baseHref, Object.fromEntries(Object.entries(rest).filter(([name]) => isTold(name))))
  const isForRoute = hashText && externalUserId !== undefined && isTrusted && !Object.hasOwn(known, 'externalUserId')
  return filled + (isForRoute ? `${hashText}?externalUserId=${encode(externalUserId)}` : hashText)
}
