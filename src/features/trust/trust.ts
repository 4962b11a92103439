import { orderTabConfig } from '@/common/api/order'
import { getBaseUrl, ownHosts } from '@/common/env'
import { settings, webAddress } from '@/common/settings'
import { patienceNow } from '@/common/slowLine'
import { wait } from '@/common/time/wait'
import { storedToken } from '@/common/token'
import { parseAddress } from '@/platform/address'
import { systemInfo } from '@/platform/system'
import { useStore } from '@/store'

/**
 * The origin of a web page; empty for other addresses. A "blob:" address, for one, has the origin of whoever made it.
 */
export function originOf(address: string): string {
  const url = parseAddress(address)
  return url?.protocol === 'https:' || url?.protocol === 'http:' ? url.origin : ''
}

/** The full address of a host. The settings may name a host by a path on the app's own. */
const inFull = (address = '') => new URL(address, location.href).href

const hosts = Object.values(ownHosts).filter(Boolean).map(inFull)

const backEnd = inFull(getBaseUrl())
const backEndPages = (originOf(backEnd) === location.origin && settings.backEndPages) || backEnd

const isUnder = (base: string, address: string) =>
  originOf(address) !== '' && new URL(address).href.startsWith(`${base}/`)

/** The full address of the web page that an address names. */
export function pageAddress(address = ''): string {
  const named = address.startsWith('/') && !address.startsWith('//') ? inFull(address) : webAddress(address)
  return isUnder(backEnd, named) ? backEndPages + new URL(named).href.slice(backEnd.length) : webAddress(address)
}

/** Whether the back end itself serves a page. */
export const isOfBackEnd = (address: string): boolean => isUnder(backEnd, address) || isUnder(backEndPages, address)

/** Whether a frame may show a page. It may not show the app's own pages, which could control the app around them. */
export const isShowable = (address: string): boolean =>
  originOf(address) !== '' && (originOf(address) !== location.origin || isOfBackEnd(address))

async function linksOfLines(shown: { indexShow: 1 } | { historyShow: 1 }) {
  const { data } = await orderTabConfig({ appVersion: `V${systemInfo().appVersion}`, ...shown })
  return (data ?? []).flatMap((line) => [line.indexLink, line.orderDetailUrl, line.historyLink])
}

/**
 * The calls that name the operator's business lines, with their last answers and the sign-in for which they came:
 * members may have more lines.
 */
const sources: { ask: () => Promise<(string | null | undefined)[]>; token?: string; links?: string[] }[] = [
  { ask: () => linksOfLines({ indexShow: 1 }) },
  { ask: () => linksOfLines({ historyShow: 1 }) },
  { ask: async () => [(await useStore().getConfig()).businessLifeAddress] },
]

/** The origins that may get the token, the passenger's record and the position, and may make requests to the app. */
export function trustedOrigins(): string[] {
  const links = [...hosts, backEndPages, ...settings.partnerOrigins, ...sources.flatMap(({ links = [] }) => links)]
  return [...new Set(links.map(originOf))].filter(Boolean)
}

const isOnOneOf = (list: string[], address: string) => list.some((one) => originOf(one) === originOf(address))

/** Whether a page belongs to a partner. A host that also has pages of the operator doesn't count. */
export const isOfPartner = (address: string): boolean =>
  isOnOneOf(settings.partnerOrigins, address) && !isOnOneOf([...hosts, backEndPages], address)

/** Whether a page is one of the operator's own. An address of the back end may be a call, so it doesn't count. */
export const isOfOperator = (address: string): boolean => isOnOneOf(hosts, address) && !isOfBackEnd(address)

/** Whether an address is trusted. Only its whole origin is compared. */
export const isTrusted = (address: string): boolean => trustedOrigins().includes(originOf(address))

/** Loads the business lines of a source. If that fails, the next question tries again. */
async function learn(source: (typeof sources)[number]) {
  const token = storedToken()
  if (source.token === token) return
  const links = await source.ask().catch(() => null)
  if (links && token === storedToken())
    Object.assign(source, { token, links: links.map((link) => webAddress(link ?? '')) })
}

/**
 * Like `isTrusted`, but also knows the business lines that the back end names. It waits for them only if the result
 * depends on them, and not for ever.
 */
export async function comesToTrust(address: string): Promise<boolean> {
  const answers = sources.map(learn)
  await new Promise((resolve) => {
    const check = () => isTrusted(address) && resolve(true)
    check()
    for (const answer of answers) void answer.then(check)
    void Promise.race([Promise.all(answers), wait(patienceNow())]).then(resolve)
  })
  return isTrusted(address)
}
