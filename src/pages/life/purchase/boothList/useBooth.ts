import { computed, watch } from 'vue'
import { getBoothDetail } from '@/common/api/deals'
import { useExtra } from '@/common/loading/useExtra'
import type { UpperParts } from '@/common/loading/useUpperParts'
import { dealCard } from '@/features/deal/share'
import { useShareButton } from '@/features/share/useShareButton'
import { usePage } from '@/shell/lifecycle'

/** A booth's title, the pictures over its deals, and the content for the share button. */
export function useBooth(boothId: string, upper: UpperParts) {
  const page = usePage()
  const { record: booth, ...loading } = useExtra(async () => (await getBoothDetail(boothId)).data)
  const { takePicture } = useShareButton((imageUrl) => {
    const title = booth.value?.boothShareContent || booth.value?.boothName || ''
    return dealCard({ page: 'boothList', query: { boothId }, title, imageUrl })
  })

  watch(booth, (booth) => {
    page.title.value = booth?.boothName || undefined
    void takePicture(booth?.boothShareFileIdUrl?.[0])
  })

  const pictures = computed(() => (booth.value?.boothTopFileIdUrl ?? []).map((pic) => ({ pic })))
  return { pictures: upper.hold(pictures, loading) }
}
