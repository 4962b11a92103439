import { shallowReactive } from 'vue'
import { type AddressType, type CustomerAddress, addressList } from '@/common/api/customer'
import { queryTrafficHubt } from '@/common/api/dispatch'
import { remembering } from '@/common/loading/remembering'
import { useNewest } from '@/common/loading/useNewest'
import { signInUrl } from '@/common/opening/openPages'
import { aloudOnce } from '@/common/sending/reload'
import { useOnward } from '@/common/sending/useOnward'
import { useSending } from '@/common/sending/useSending'
import { BOOKING_PAGES } from '@/features/travel/bookingPages'
import { siteOfHub, siteOfSaved, sitesOf } from '@/features/travel/places/sites'
import type { SiteResult } from '@/features/travel/records'
import { showActionSheet } from '@/shell/actionSheet'
import { onAnswer, onLoad, onShow } from '@/shell/lifecycle'
import { pageUrl } from '@/shell/navigation'
import { useStore } from '@/store'

export const [HOME, WORK] = [1, 2] as const

/** Places that needn't be typed: home, work, and the city's airport, terminals and border crossings. */
export function useShortcuts(select: (site: SiteResult) => unknown) {
  const store = useStore()
  const onward = useOnward()
  const saved = shallowReactive<Partial<Record<AddressType, SiteResult>>>({})
  const newest = { [HOME]: useNewest(), [WORK]: useNewest() }
  const askHubs = remembering(async () => sitesOf((await queryTrafficHubt()).data, siteOfHub))

  async function readSaved(type: AddressType) {
    const answer = await newest[type](store.isLogin ? addressList({ type }) : Promise.resolve(null)).catch(() => null)
    if (answer?.code === 200 || !store.isLogin) saved[type] = sitesOf(answer?.data, siteOfSaved)[0]
  }

  function hsIsGO(type: AddressType) {
    if (!store.isLogin) return onward.navigateTo(signInUrl(BOOKING_PAGES.search))
    const site = saved[type]
    if (site) return select(site)
    return onward.navigateTo(pageUrl('/pages/personal/addAddress/addAddress', { type }))
  }

  /** Opens the list of airport, terminals and border crossings. If it didn't load at the start, it is loaded now. */
  const { send: chooseHub } = useSending(async () => {
    const hubs = await askHubs()
    if (!onward.isHere()) return
    const hub = hubs[await showActionSheet({ items: hubs.map(({ title }) => title) })]
    if (hub) select(hub)
  })

  onLoad(() => void askHubs().catch(() => {}))
  onShow(aloudOnce(() => [HOME, WORK].forEach(readSaved)))
  onAnswer<CustomerAddress>('addressSet', (address) => (saved[address.type] = siteOfSaved(address)))

  return { saved, hsIsGO, chooseHub }
}
