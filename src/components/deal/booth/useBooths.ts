import { computed } from 'vue'
import { configKey } from '@/common/api/pay'
import { getBoothList } from '@/common/api/purchase'
import { useExtra } from '@/common/loading/useExtra'
import type { UpperParts } from '@/common/loading/useUpperParts'
import { asFromHere } from '@/common/request'
import { getStorage, setStorage } from '@/platform/storage'
import { LAYOUT, type ShownBooth, shownBooths } from './booths'

/** The storage key of the layout that the operator had set last. */
const LAYOUT_KEY = 'quvano_boothLayout'

export type Booths = { layout: number; list: ShownBooth[] }

/** The operator's promotions, and the layout that the operator has set for them. */
export function useBooths(upper: UpperParts) {
  const booths = useExtra<Booths>(async () => {
    const askBooths = asFromHere((boothType: number) => getBoothList({ boothType }))
    // On a slow line two answers one after the other would come too late for the page.
    const usual = getStorage<number>(LAYOUT_KEY) ?? LAYOUT.banner
    const [{ msg }, usualBooths] = await Promise.all([configKey({ id: 'life.booth.config' }), askBooths(usual)])
    const layout = Number(msg)
    if (!Object.values(LAYOUT).includes(layout)) return null
    setStorage(LAYOUT_KEY, layout)
    const { data } = layout === usual ? usualBooths : await askBooths(layout)
    return { layout, list: shownBooths(data) }
  })

  const shown = upper.hold(booths.record, booths)
  return computed(() => shown.value ?? { layout: LAYOUT.banner, list: [] })
}
