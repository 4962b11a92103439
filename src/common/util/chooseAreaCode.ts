import { PHONE_AREA_CODE_ARRAY } from '@/common/const/common'
import { showActionSheet } from '@/shell/actionSheet'
import { navigateTo } from '@/shell/navigation'

/** The row that the passenger picks in a sheet; none when it is closed. */
export async function chooseAreaCode() {
  return PHONE_AREA_CODE_ARRAY[await showActionSheet({ items: PHONE_AREA_CODE_ARRAY.map(({ name }) => name) })]
}

/** The same choice on a page of its own; `onChosen` hears nothing when that is left without one. */
export async function openAreaCodes(onChosen: (areaCode: string) => void) {
  const { channel } = await navigateTo('/pages/login/selectAreaCode')
  channel.on<{ value: string }>('selectAreaCode', ({ value }) => onChosen(value))
}
