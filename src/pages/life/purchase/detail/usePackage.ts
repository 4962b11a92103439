import { computed, ref, shallowReactive, shallowRef, watch } from 'vue'
import type { Id } from '@/common/api/call'
import type { SaleGoodsSpec } from '@/common/api/deals'
import { type GoodsInfo, getGoodsInfo } from '@/common/api/purchase'
import { useLoadState } from '@/common/loading/loadState'
import { useNewest } from '@/common/loading/useNewest'
import { getAssetsCache } from '@/common/phone/savedFiles'
import { rethrowBug } from '@/common/rethrowBug'
import { type MediaItem, mediaOf } from '@/components/media/media'

/** The chosen package and its contents. Until these have loaded, the page shows those of the package before. */
export function usePackage(saleId: string, onFetched: (info: GoodsInfo) => void) {
  const spec = shallowRef<SaleGoodsSpec>()
  const cache = shallowReactive(new Map<Id, GoodsInfo>())
  const asked = new Set<Id>()
  const own = computed(() => spec.value && cache.get(spec.value.goodsId))
  const { state, refusal, begin, end, endFailed } = useLoadState(() => own.value !== undefined)
  const shown = shallowRef<GoodsInfo>()
  const media = ref<MediaItem[]>([])
  const newest = useNewest()

  async function load() {
    if (!spec.value || own.value) return
    const { goodsId } = spec.value
    const isChosen = () => spec.value?.goodsId === goodsId
    begin()
    if (asked.has(goodsId)) return
    asked.add(goodsId)
    try {
      const { data } = await getGoodsInfo(goodsId)
      if (isChosen()) end()
      if (!data) return
      cache.set(goodsId, data)
      onFetched(data)
    } catch (failure) {
      if (isChosen()) endFailed(failure)
      rethrowBug(failure)
    } finally {
      asked.delete(goodsId)
    }
  }

  function choose(chosen?: SaleGoodsSpec) {
    spec.value = chosen
    void load()
  }

  const saved = (urls?: string[]) => Promise.all((urls ?? []).map((url) => getAssetsCache(url, 'detail', saleId)))

  watch(own, async (info) => {
    if (!info) return
    shown.value = info
    const [videos, pictures] = await newest(
      Promise.all([saved(info.goods?.videoFileIdsUrl), saved(info.goods?.goodsFileIdsUrl)]),
    )
    media.value = mediaOf(videos, pictures)
  })

  return { spec, own, shown, media, state, refusal, choose, load, retry: load }
}
