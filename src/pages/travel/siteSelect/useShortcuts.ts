import { until } from '@vueuse/core'
import { shallowReactive } from 'vue'
import { answerOf } from '@/common/answerOf'
import { type AddressType, type CustomerAddress, addressList } from '@/common/api/customer'
import { queryTrafficHubt } from '@/common/api/dispatch'
import { inTime } from '@/common/loading/inTime'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { remembering } from '@/common/loading/remembering'
import { useNewest } from '@/common/loading/useNewest'
import { signInUrl } from '@/common/opening/openPages'
import { rethrowBug } from '@/common/rethrowBug'
import { useIndicator } from '@/common/sending/useIndicator'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { BOOKING_PAGES } from '@/features/travel/bookingPages'
import { siteOfHub, siteOfSaved, sitesOf } from '@/features/travel/places/sites'
import type { SiteResult } from '@/features/travel/records'
import { showActionSheet } from '@/shell/actionSheet'
import { onAnswer, onLoad } from '@/shell/lifecycle'
import { pageUrl } from '@/shell/navigation'
import { useStore } from '@/store'

export const [HOME, WORK] = [1, 2] as const

/** Places that needn't be typed: home, work, and the city's airport, terminals and border crossings. */
export function useShortcuts(select: (site: SiteResult) => unknown) {
  const store = useStore()
  const onward = useOnward()
  const withIndicator = useIndicator()
  /** The passenger's home and work: null if there is none, and undefined until that is known. */
  const saved = shallowReactive<Partial<Record<AddressType, SiteResult | null>>>({})
  const newest = { [HOME]: useNewest(), [WORK]: useNewest() }
  const askHubs = remembering(async () => sitesOf((await queryTrafficHubt()).data, siteOfHub))

  async function ask(type: AddressType) {
    if (store.isLogin) return sitesOf((await answerOf(addressList({ type }))).data, siteOfSaved)[0] ?? null
  }

  async function read(type: AddressType) {
    saved[type] = await newest[type](ask(type))
  }

  /**
   * Asks once more, since the first request may have got lost. On a slow line it is only on its way, so the first answer
   * counts.
   */
  async function askAgain(type: AddressType) {
    const site = await ask(type)
    saved[type] ??= site
  }

  /** A quick tap comes before the saved place, and waits for it. */
  const { send: hsIsGO } = useSending(async (type: AddressType) => {
    if (!store.isLogin) return onward.navigateTo(signInUrl(BOOKING_PAGES.search))
    const isKnown = () => saved[type] !== undefined
    if (!isKnown()) await withIndicator(() => inTime(() => Promise.race([askAgain(type), until(isKnown).toBe(true)])))
    const site = saved[type]
    if (!site) return onward.navigateTo(pageUrl('/pages/personal/addAddress/addAddress', { type }))
    if (onward.isHere()) select(site)
  })

  /** Opens the list of airport, terminals and border crossings. If it didn't load at the start, it is loaded now. */
  const { send: chooseHub } = useSending(async () => {
    const hubs = await askHubs()
    if (!onward.isHere()) return
    const hub = hubs[await showActionSheet({ items: hubs.map(({ title }) => title) })]
    if (hub) select(hub)
  })

  onLoad(() => void askHubs().catch(() => {}))
  onShowOrChange(() => [HOME, WORK].forEach((type) => void read(type).catch(rethrowBug)))
  onAnswer<CustomerAddress>('addressSet', (address) => (saved[address.type] = siteOfSaved(address)))

  return { saved, hsIsGO, chooseHub }
}
