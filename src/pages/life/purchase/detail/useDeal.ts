import { type InjectionKey, computed, inject, provide, watch } from 'vue'
import type { SaleGoodsSpec } from '@/common/api/deals'
import { onShowOrChange } from '@/common/loading/onShowOrChange'
import { useRecord } from '@/common/loading/useRecord'
import { reloadQuietly } from '@/common/reloadQuietly'
import { asFromHere } from '@/common/request'
import { alert } from '@/common/showing/toast'
import { useDelay } from '@/common/time/useDelay'
import { useToday } from '@/common/time/useToday'
import { useSessions } from '@/features/deal/useSessions'
import { useStores } from '@/features/deal/useStores'
import { t } from '@/locale'
import { usePage } from '@/shell/lifecycle'
import { type Sale, firstSpecOf, marketOf, nameOf } from './sale'
import { useOffers } from './useOffers'
import { usePackage } from './usePackage'
import { useSaleClock } from './useSaleClock'
import { useShare } from './useShare'
import { useUsage } from './useUsage'

/**
 * Milliseconds that the page waits for the coupons. Their line would push the page down, and only the back end knows
 * whether there are any.
 */
const COUPONS_HEAD_START = 500

function createDeal() {
  const [page, delay] = [usePage(), useDelay()]
  const { id = '', marketType, flashId, pageAction } = page.query
  const market = id ? marketOf(marketType) : undefined
  /** A merchant looks at a deal before it is published. */
  const isPreview = pageAction === 'preDetail'

  const loading = useRecord(async () => {
    const [showHere, changeHere] = [asFromHere(show), asFromHere(changeGood)]
    const { data } = await market!.ask({ saleId: id, flashId: flashId || undefined })
    if (!data?.base) return undefined
    const loaded = { ...data, baseExtent: data.baseExtent ?? {}, goods: data.goods ?? [] }
    const chosen = loaded.goods.find(({ goodsId }) => goodsId === pack.spec.value?.goodsId)
    await Promise.race([chosen ? showHere(chosen) : changeHere(firstSpecOf(loaded)), delay(COUPONS_HEAD_START)])
    return loaded
  })
  const { record: detail } = loading
  const name = computed(() => market && detail.value && nameOf(market, detail.value))
  const share = useShare(() => name.value)
  const pack = usePackage(id, ({ goods }) => void share.takePicture(goods?.goodsFileIdsUrl?.[0]))
  const sale = computed<Sale | undefined>(
    () => market && detail.value && pack.spec.value && { market, detail: detail.value, spec: pack.spec.value },
  )
  const clock = useSaleClock()
  const offers = useOffers(id, () => pack.spec.value)
  const stores = useStores(() => detail.value?.base.storeIds)
  const usage = useUsage(
    () => sale.value,
    () => pack.own.value,
    () => stores.record.value,
  )

  /** The days can only load after the package. */
  const awaited = computed(() => (pack.own.value ? usage.stock : pack))
  const daysState = computed(() => awaited.value.state.value)
  const daysRefusal = computed(() => awaited.value.refusal.value)

  function show(spec: SaleGoodsSpec) {
    pack.choose(spec)
    return offers.load()
  }

  async function changeGood(spec?: SaleGoodsSpec) {
    if (!spec) return
    usage.selectGoods(spec.goodsId)
    await show(spec)
  }

  /** Loads the deal again. The passenger's choices stay if they are still possible. */
  function renew() {
    void reloadQuietly(() => Promise.all([loading.load(), usage.stock.reload()]))
  }

  function followSession() {
    const sessions = useSessions()
    const session = computed(() => sessions.list.value.find(({ id }) => String(id) === flashId))
    const isOther = () => Number(session.value?.boothStatus) !== Number(detail.value?.flash?.boothStatus)
    watch(session, () => session.value && detail.value && isOther() && renew())
  }

  if (market?.type === 'flash') followSession()
  if (market) onShowOrChange(() => (detail.value ? renew() : loading.load()))
  // The price, the days on offer and the day's purchase limit are another day's now.
  watch(useToday(), () => detail.value && renew())
  watch(detail, (loaded) => {
    page.title.value = name.value || undefined
    clock.start(loaded!.base)
    void stores.load()
  })

  /** Wraps steps that lead to other pages. A preview refuses them. */
  const unlessPreview = (step: () => Promise<unknown>) => (isPreview ? alert(t('life.detail.preTip')) : step())

  return {
    isPreview,
    /** Undefined if the address names no deal. */
    loading: market && loading,
    detail,
    name,
    sale,
    pack,
    clock,
    offers,
    stores,
    usage,
    daysState,
    daysRefusal,
    changeGood,
    renew,
    unlessPreview,
  }
}

export type Deal = ReturnType<typeof createDeal>
const dealKey: InjectionKey<Deal> = Symbol('deal')

/** The deal that the page's address names. Its components find it by `useDealHere`. */
export function useDeal(): Deal {
  const deal = createDeal()
  provide(dealKey, deal)
  return deal
}

export const useDealHere = () => inject(dealKey)!
