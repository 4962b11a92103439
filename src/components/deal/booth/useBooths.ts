import { shallowRef } from 'vue'
import { configKey } from '@/common/api/pay'
import { getBoothList } from '@/common/api/purchase'
import { useOwed } from '@/common/use/useOwed'
import type { UpperParts } from '@/common/use/useUpperParts'
import { LAYOUT, type ShownBooth, shownBooths } from './booths'

export type Booths = { layout: number; list: ShownBooth[] }

/** The operator's promotions, and the layout that the operator has set for them. */
export function useBooths(upper: UpperParts) {
  const booths = shallowRef<Booths>({ layout: LAYOUT.banner, list: [] })

  async function load() {
    const layout = Number((await configKey({ id: 'life.booth.config' })).msg)
    if (!Object.values(LAYOUT).includes(layout)) return
    booths.value = { layout, list: shownBooths((await getBoothList({ boothType: layout })).data) }
  }

  return upper.hold(booths, useOwed([load]))
}
