import { computed } from 'vue'
import { configKey } from '@/common/api/pay'
import { getBoothList } from '@/common/api/purchase'
import { useExtra } from '@/common/loading/useExtra'
import type { UpperParts } from '@/common/loading/useUpperParts'
import { asFromHere } from '@/common/request'
import { LAYOUT, type ShownBooth, shownBooths } from './booths'

export type Booths = { layout: number; list: ShownBooth[] }

/** The operator's promotions, and the layout that the operator has set for them. */
export function useBooths(upper: UpperParts) {
  const booths = useExtra<Booths>(async () => {
    const askBooths = asFromHere(getBoothList)
    const layout = Number((await configKey({ id: 'life.booth.config' })).msg)
    if (!Object.values(LAYOUT).includes(layout)) return null
    return { layout, list: shownBooths((await askBooths({ boothType: layout })).data) }
  })

  const shown = upper.hold(booths.record, booths)
  return computed(() => shown.value ?? { layout: LAYOUT.banner, list: [] })
}
