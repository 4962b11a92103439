import { computed, shallowRef } from 'vue'
import { type LifeBoothDetail, getBoothDetail } from '@/common/api/deals'
import { useOwed } from '@/common/use/useOwed'
import { openShareSheet } from '@/common/util/shareSheet'
import { LOGO, saveImg } from '@/features/share/card'
import { dealCard } from '@/features/deal/share'
import { onTitleButtonTap, usePage } from '@/shell/lifecycle'

/** What a booth says of itself: the page's title, the pictures over its deals, and what the bar's button shares. */
export function useBooth(boothId: string) {
  const page = usePage()
  const booth = shallowRef<LifeBoothDetail | null>(null)
  let shareImgSrc = LOGO

  async function load() {
    booth.value = (await getBoothDetail(boothId)).data
    page.title.value = booth.value?.boothName || undefined
    const picture = booth.value?.boothShareFileIdUrl?.[0]
    if (picture) shareImgSrc = await saveImg(picture)
  }

  useOwed([load])
  onTitleButtonTap(() => {
    const title = booth.value?.boothShareContent || booth.value?.boothName || ''
    void openShareSheet(dealCard({ page: 'boothList', query: { boothId }, title, imageUrl: shareImgSrc }))
  })

  return { pictures: computed(() => (booth.value?.boothTopFileIdUrl ?? []).map((pic) => ({ pic }))) }
}
