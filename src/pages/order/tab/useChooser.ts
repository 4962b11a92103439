import type { MaterialSaleOrder } from '@/common/api/mall'
import { onAppEvent, emitAppEvent } from '@/shell/events'
import { onBackPress, onHide } from '@/shell/lifecycle'
import { popupWindow } from '@/shell/windows'
import type { BusinessTab } from './tabs'

/** The message of the tab to its popup window. */
export type PopupMessage = {
  popupType: string
  tabList?: BusinessTab[]
  current?: number
  payOrderList?: MaterialSaleOrder[]
}

const popup = () => popupWindow('orderPopup')

/** Connects the tab with the chooser of businesses in its popup window. */
export function useChooser(onChoice: (tab: BusinessTab) => void) {
  onAppEvent<BusinessTab & PopupMessage>('orderTypeChange', (tab) => tab.popupType === 'OrderType' && onChoice(tab))

  onHide(() => popup()?.hide())
  onBackPress(() => {
    if (!popup()?.isVisible) return false
    popup()!.hide('fade-out', 300)
    return true
  })

  return async function showOrderTypePopup(tabList: BusinessTab[], current: number) {
    await popup()?.show('zoom-fade-in', 300)
    emitAppEvent('showOrderTypePopup', { popupType: 'OrderType', tabList, current } satisfies PopupMessage)
  }
}
