import { computed, ref, shallowRef } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/advert'
import { ADVERT_VARIETY } from '@/common/const/advert'
import { reloadOnReturn } from '@/common/loading/reloadOnReturn'
import { promptsOf } from '@/common/showing/serviceStop'
import { useServiceStop } from '@/common/showing/useServiceStop'
import { onLoad } from '@/shell/lifecycle'

const BAR_PLACES = { top: 1, middle: 2 }

/** The operator's stop of the coaches, and the adverts, which wait until the popup about the stop has been read. */
export function useNews() {
  const { record: stop, bar, ask } = useServiceStop({ type: 1, businessType: 'EXPRESS' })
  const adverts = shallowRef<AdvertRecord[]>([])
  const showsNotice = ref(false)
  const showsAdvert = ref(false)

  const advertsOf = (kind: string) => computed(() => adverts.value.filter(({ type }) => String(type) === kind))
  const popups = advertsOf(ADVERT_VARIETY.popup)

  const barAt = (place: keyof typeof BAR_PLACES) =>
    Number(bar.value?.rollPromptPosition) === BAR_PLACES[place] ? bar.value : null

  async function getAdvert() {
    const answer = await advertList({ adPage: 'express' }).catch(() => null)
    if (!answer) return
    adverts.value = answer.data ?? []
    showsAdvert.value = popups.value.length > 0 && !showsNotice.value
  }

  onLoad(async () => {
    const known = await ask().catch(() => undefined)
    if (known === undefined) return
    showsNotice.value = promptsOf(known).inWindow
    if (!showsNotice.value) await getAdvert()
  })
  reloadOnReturn(ask)

  return { stop, showsNotice, barAt, showsAdvert, popups, banners: advertsOf(ADVERT_VARIETY.banner), getAdvert }
}
