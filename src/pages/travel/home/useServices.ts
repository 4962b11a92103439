import { shallowRef } from 'vue'
import { addCustomerLog } from '@/common/api/log'
import { orderTabConfig } from '@/common/api/order'
import { LOG_OPERATOR, LOG_PAGE } from '@/common/const/log'
import { SCENE_LIST } from '@/common/const/personal'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useNewest } from '@/common/loading/useNewest'
import { goAppNextPage } from '@/common/opening/openPages'
import type { SiteResult } from '@/features/travel/records'
import { getLocaleLang } from '@/locale'
import { getStorage, setStorage } from '@/platform/storage'
import { systemInfo } from '@/platform/system'
import { useStore } from '@/store'
import { type Service, type ServicePage, kestoOf, linkOf, orderPages, toPages, toServices } from './services'

const CACHE_KEY = 'quvano_indexTabList'
/** The services whose openings the operator counts. */
const LOGGED: Record<string, string> = {
  HK_MO_JET: LOG_PAGE.HK_MO_JET,
  OVERSEAS_TAXI: LOG_PAGE.OVERSEAS_TAXI,
  LUNET: LOG_PAGE.LUNET_BUY,
  SHOP: LOG_PAGE.INDEX_SHOP,
  KESTO: LOG_PAGE.INDEX_KESTO,
}

/** The grid of services, and the data about the business lines that other screens need. */
export function useServices() {
  const store = useStore()
  const newest = useNewest()
  const indexTabList = shallowRef(getStorage<ServicePage[]>(CACHE_KEY) ?? [])
  /** The web pages that show other businesses' orders, by the business's code. */
  const thridDetailUrl = shallowRef<Record<string, string>>({})

  function tellOthers(services: readonly Service[]) {
    const codes = services.map(({ businessCode }) => businessCode)
    const kesto = kestoOf(services)
    const charter = services.find(({ businessCode }) => businessCode === 'TRAVEL_CHARTER')
    thridDetailUrl.value = { ...thridDetailUrl.value, ...orderPages(services) }
    store.updateKestoTaxi(kesto)
    store.updateThirdAppPath({ travelIndex: charter?.indexLink ?? '', kesteIndex: kesto.url })
    store.updataSceneList(SCENE_LIST.filter(({ businessCode }) => codes.includes(businessCode)))
  }

  /** Loads the services. Without an answer everything stays. */
  async function getIndexTabList() {
    const request = orderTabConfig({ appVersion: `V${systemInfo().appVersion}`, indexShow: 1 })
    const answer = await newest(request).catch(() => null)
    if (!answer?.data?.length) return
    const services = toServices(answer.data, getLocaleLang())
    indexTabList.value = toPages(services)
    setStorage(CACHE_KEY, indexTabList.value)
    tellOthers(services)
  }

  /** Opens a service. `pin` is the passenger's place, once the map knows it. */
  function goNextPage(service: Service, pin: SiteResult | null) {
    addCustomerLog(LOGGED[service.businessCode], LOG_OPERATOR.VIEW)
    return goAppNextPage(linkOf(service, pin), true)
  }

  onShowOrChange(getIndexTabList)
  return { indexTabList, thridDetailUrl, goNextPage }
}
