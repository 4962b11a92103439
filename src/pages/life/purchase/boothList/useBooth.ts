import { computed, shallowRef } from 'vue'
import { type LifeBoothDetail, getBoothDetail } from '@/common/api/deals'
import { useOwed } from '@/common/use/useOwed'
import type { UpperParts } from '@/common/use/useUpperParts'
import { dealCard } from '@/features/deal/share'
import { useShareButton } from '@/features/share/useShareButton'
import { usePage } from '@/shell/lifecycle'

/** A booth's title, the pictures over its deals, and the content for the share button. */
export function useBooth(boothId: string, upper: UpperParts) {
  const page = usePage()
  const booth = shallowRef<LifeBoothDetail | null>(null)
  const { takePicture } = useShareButton((imageUrl) => {
    const title = booth.value?.boothShareContent || booth.value?.boothName || ''
    return dealCard({ page: 'boothList', query: { boothId }, title, imageUrl })
  })

  async function load() {
    booth.value = (await getBoothDetail(boothId)).data
    page.title.value = booth.value?.boothName || undefined
    void takePicture(booth.value?.boothShareFileIdUrl?.[0])
  }

  const pictures = computed(() => (booth.value?.boothTopFileIdUrl ?? []).map((pic) => ({ pic })))
  return { pictures: upper.hold(pictures, useOwed([load])) }
}
