import { computed, ref, shallowRef } from 'vue'
import { type AdvertRecord, advertList } from '@/common/api/advert'
import { type PlatformWithdrawal, sysAppPlatformWithdrawal } from '@/common/api/notice'
import { ADVERT_VARIETY } from '@/common/const/advert'
import { promptsOf } from '@/common/showing/serviceStop'
import { onLoad } from '@/shell/lifecycle'

const BAR_PLACES = { top: 1, middle: 2 }

/** The operator's stop of the coaches, and the adverts, which wait until the popup about the stop has been read. */
export function useNews() {
  const stop = shallowRef<PlatformWithdrawal | null>(null)
  const adverts = shallowRef<AdvertRecord[]>([])
  const showsNotice = ref(false)
  const showsBar = ref(false)
  const showsAdvert = ref(false)

  const advertsOf = (kind: string) => computed(() => adverts.value.filter(({ type }) => String(type) === kind))
  const popups = advertsOf(ADVERT_VARIETY.popup)

  const hasBarAt = (place: keyof typeof BAR_PLACES) =>
    showsBar.value && Number(stop.value?.rollPromptPosition) === BAR_PLACES[place]

  async function getAdvert() {
    const answer = await advertList({ adPage: 'express' }).catch(() => null)
    if (!answer) return
    adverts.value = answer.data ?? []
    showsAdvert.value = popups.value.length > 0 && !showsNotice.value
  }

  onLoad(async () => {
    const answer = await sysAppPlatformWithdrawal({ type: 1, businessType: 'EXPRESS' }).catch(() => null)
    if (!answer) return
    const { inWindow, inBar } = promptsOf(answer.data)
    stop.value = answer.data
    showsBar.value = inBar && Boolean(answer.data?.promptContent)
    showsNotice.value = inWindow
    if (!inWindow) await getAdvert()
  })

  return { stop, showsNotice, hasBarAt, showsAdvert, popups, banners: advertsOf(ADVERT_VARIETY.banner), getAdvert }
}
