import { parseAddress } from '@/platform/address'
import { decode } from '@/shell/address'

/** The names of parameters that tell who or where the passenger is. Only trusted pages get them. */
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

/** The parameters that the app may add to the address of a web page. */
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

/** Encodes a value, but not the comma of a position, which needs no encoding and keeps the address readable. */
const encode = (value: string) => encodeURIComponent(value).replaceAll('%2C', ',')

/** All parameters of an address, also those of its route. If a name comes twice, the first one with a value counts. */
export function getParams(address: string): Record<string, string> {
  const { query, hashQuery } = partsOf(address)
  const params = new Map<string, string>()
  for (const pair of `${query}&${hashQuery}`.split('&')) {
    const [name = '', ...rest] = pair.split('=')
    if (name && !params.get(decode(name))) params.set(decode(name), decode(rest.join('=')))
  }
  return Object.fromEntries(params)
}

/**
 * The name of a web page's host, as its title. Of a long name the end shows, since the owner of a host can put any
 * words in front.
 */
export const hostTitle = (address: string) => (parseAddress(address)?.hostname ?? '').replace(/^.+(?=.{24}$)/, '…')

/** Joins the two queries of an address marked "isHash=finally" in front of its route, which must come last. */
function getHashUrl(address: string): { baseHref: string; hashText: string } {
  if (getParams(address).isHash !== 'finally') return { baseHref: address, hashText: '' }
  const { base, query, hashText, hashQuery } = partsOf(address)
  // A "#" in the route's query would begin a new route in front of the real one.
  const joined = [query, hashQuery.replaceAll('#', '%23')].filter(Boolean).join('&')
  return { baseHref: `${base}?${joined}`, hashText }
}

/** Adds parameters to the query that the page reads: that of its route if it has one, otherwise the address's own. */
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

/** Adds the app's parameters to an address, in the order of `context`. A name that already has a value keeps it. */
export function addContext(address: string, context: H5ContextQuery, isTrusted: boolean): string {
  const known = getParams(address)
  const { baseHref, hashText } = getHashUrl(address)
  const isTold = (name: string) => !known[name] && (isTrusted || !PRIVATE.some((secret) => secret === name))
  const { externalUserId, ...rest } = context
  const filled = addParams(baseHref, Object.fromEntries(Object.entries(rest).filter(([name]) => isTold(name))))
  const isForRoute = hashText && externalUserId !== undefined && isTrusted && !Object.hasOwn(known, 'externalUserId')
  return filled + (isForRoute ? `${hashText}?externalUserId=${encode(externalUserId)}` : hashText)
}
