import { orderTabConfig } from '@/common/api/order'
import { type HostKey, env, getBaseUrl } from '@/common/env'
import { settings, webAddress } from '@/common/settings'
import { storedToken } from '@/common/token'
import { wait } from '@/common/util/wait'
import { parseAddress } from '@/platform/address'
import { systemInfo } from '@/platform/system'
import { useStore } from '@/store'

/** Milliseconds in which the back end should have named its business lines. */
const PATIENCE = 10_000

/** Of web pages only: a "blob:" address, for one, would lend the origin of whoever made it. */
export function originOf(address: string): string {
  const url = parseAddress(address)
  return url?.protocol === 'https:' || url?.protocol === 'http:' ? url.origin : ''
}

/** The settings may name a host by its path on the app's own. */
const inFull = (address = '') => new URL(address, location.href).href

/** The operator's own hosts, but not the map service that belongs to another company. */
const hosts = (Object.keys(env.hosts) as HostKey[])
  .filter((key) => key !== 'tencent_url' && env.hosts[key])
  .map((key) => inFull(env.hosts[key]))

const backEnd = inFull(getBaseUrl())
const backEndPages = (originOf(backEnd) === location.origin && settings.backEndPages) || backEnd

const isUnder = (base: string, address: string) =>
  originOf(address) !== '' && new URL(address).href.startsWith(`${base}/`)

/** Where the web page that an address names really stands. */
export function pageAddress(address = ''): string {
  const named = address.startsWith('/') && !address.startsWith('//') ? inFull(address) : webAddress(address)
  return isUnder(backEnd, named) ? backEndPages + new URL(named).href.slice(backEnd.length) : webAddress(address)
}

/** Pages that the back end itself serves. */
export const isOfBackEnd = (address: string): boolean => isUnder(backEnd, address) || isUnder(backEndPages, address)

/** What may stand in a frame. The app's own pages may not: they would have the run of the app around them. */
export const isShowable = (address: string): boolean =>
  originOf(address) !== '' && (originOf(address) !== location.origin || isOfBackEnd(address))

async function linksOfLines(shown: { indexShow: 1 } | { historyShow: 1 }) {
  const { data } = await orderTabConfig({ appVersion: `V${systemInfo().appVersion}`, ...shown })
  return (data ?? []).flatMap((line) => [line.indexLink, line.orderDetailUrl, line.historyLink])
}

/** Where the back end names its business lines, and what it has named for which sign-in: members may have more. */
const sources: { ask: () => Promise<(string | null | undefined)[]>; token?: string; links?: string[] }[] = [
  { ask: () => linksOfLines({ indexShow: 1 }) },
  { ask: () => linksOfLines({ historyShow: 1 }) },
  { ask: async () => [(await useStore().getConfig()).businessLifeAddress] },
]

/** Who may be told the token, the passenger and the position, and may ask something of the app. */
export function trustedOrigins(): string[] {
  const links = [...hosts, backEndPages, ...settings.partnerOrigins, ...sources.flatMap(({ links = [] }) => links)]
  return [...new Set(links.map(originOf))].filter(Boolean)
}

/** Pages of another company, unless the operator has pages on the same host. */
export function isOfPartner(address: string): boolean {
  const isAmong = (list: string[]) => list.some((one) => originOf(one) === originOf(address))
  return isAmong(settings.partnerOrigins) && !isAmong([...hosts, backEndPages])
}

/** An address is judged by its origin alone, compared as a whole. */
export const isTrusted = (address: string): boolean => trustedOrigins().includes(originOf(address))

/** What can't be asked now is asked the next time. */
async function learn(source: (typeof sources)[number]) {
  const token = storedToken()
  if (source.token === token) return
  const links = await source.ask().catch(() => null)
  if (links && token === storedToken())
    Object.assign(source, { token, links: links.map((link) => webAddress(link ?? '')) })
}

/** As `isTrusted`, but also knows the business lines that the back end names. Waits for them only where they decide, and not for ever. */
export async function comesToTrust(address: string): Promise<boolean> {
  const answers = sources.map(learn)
  await new Promise((resolve) => {
    const check = () => isTrusted(address) && resolve(true)
    check()
    for (const answer of answers) void answer.then(check)
    void Promise.race([Promise.all(answers), wait(PATIENCE)]).then(resolve)
  })
  return isTrusted(address)
}
