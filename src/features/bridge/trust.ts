import { orderTabConfig } from '@/common/api/order'
import { type HostKey, env, getBaseUrl } from '@/common/env'
import { settings, webAddress } from '@/common/settings'
import { wait } from '@/common/util/wait'
import { systemInfo } from '@/platform/system'
import { useStore } from '@/store'

/** Milliseconds in which the back end should have named its business lines. */
const PATIENCE = 10_000

/** Of web pages only: a "blob:" address, for one, would lend the origin of whoever made it. */
export function originOf(address: string): string {
  if (!URL.canParse(address)) return ''
  const { protocol, origin } = new URL(address)
  return protocol === 'https:' || protocol === 'http:' ? origin : ''
}

/** The settings may name a host by its path on the app's own. */
const inFull = (address = '') => new URL(address, location.href).href

/** The operator's own hosts, but not the map service that belongs to another company. */
const hosts = (Object.keys(env.hosts) as HostKey[])
  .filter((key) => key !== 'tencent_url' && env.hosts[key])
  .map((key) => inFull(env.hosts[key]))

/** Who may be told the token, the passenger and the position, and may ask something of the app. */
const trusted = new Set([...hosts, ...settings.partnerOrigins].map(originOf))
trusted.delete('')

/** An address is judged by its origin alone, compared as a whole. */
export const isTrusted = (address: string): boolean => trusted.has(originOf(address))

export const trustedOrigins = (): string[] => [...trusted]

/** Pages that the back end itself serves. */
export const isOfBackEnd = (address: string): boolean =>
  originOf(address) !== '' && new URL(address).href.startsWith(`${inFull(getBaseUrl())}/`)

/** What may stand in a frame. The app's own pages may not: they would have the run of the app around them. */
export const isShowable = (address: string): boolean =>
  originOf(address) !== '' && (originOf(address) !== location.origin || isOfBackEnd(address))

async function addBusinessLines() {
  const appVersion = `V${systemInfo().appVersion}`
  const [grid, orders, config] = await Promise.all([
    orderTabConfig({ appVersion, indexShow: 1 }),
    orderTabConfig({ appVersion, historyShow: 1 }),
    useStore().getConfig(),
  ])
  const lines = [...(grid.data ?? []), ...(orders.data ?? [])]
  const addresses = [
    config.businessLifeAddress,
    ...lines.flatMap((line) => [line.indexLink, line.orderDetailUrl, line.historyLink]),
  ]
  for (const origin of addresses.map((address) => originOf(webAddress(address)))) if (origin) trusted.add(origin)
}

let learning: Promise<void> | undefined

/** What can't be asked now is asked the next time. */
const learn = () => (learning ??= addBusinessLines().catch(() => void (learning = undefined)))

/** As `isTrusted`, but also knows the business lines that the back end names. Waits for them only where they decide, and not for ever. */
export async function comesToTrust(address: string): Promise<boolean> {
  const lines = learn()
  if (!isTrusted(address)) await Promise.race([lines, wait(PATIENCE)])
  return isTrusted(address)
}
