import { computed, ref, shallowRef } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/advert'
import type { PlatformWithdrawal } from '@/common/api/notice'
import { ADVERT_VARIETY } from '@/common/const/advert'
import { onReturn } from '@/common/loading/onReturn'
import { promptsOf } from '@/common/showing/serviceStop'
import { useServiceStop } from '@/common/showing/useServiceStop'
import { onLoad } from '@/shell/lifecycle'

const BAR_PLACES = { top: 1, middle: 2 }

/** The operator's stop of the coaches, and the adverts, which wait until the popup about the stop has been read. */
export function useNews() {
  const { record: stop, bar, ask } = useServiceStop({ type: 1, businessType: 'EXPRESS' })
  const adverts = shallowRef<AdvertRecord[]>([])
  const showsNotice = ref(false)
  /** The notice in the window. The passenger can read it to its end, even if the operator lifts the stop meanwhile. */
  const told = shallowRef<PlatformWithdrawal>()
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

  function tell(notice: PlatformWithdrawal) {
    told.value = notice
    showsNotice.value = true
  }

  onLoad(async () => {
    const known = await ask().catch(() => undefined)
    if (known === undefined) return
    if (known && promptsOf(known).inWindow) tell(known)
    else await getAdvert()
  })
  onReturn(ask)

  return {
    stop,
    showsNotice,
    told,
    tell,
    barAt,
    showsAdvert,
    popups,
    banners: advertsOf(ADVERT_VARIETY.banner),
    getAdvert,
  }
}
