import { PHONE_AREA_CODE_ARRAY } from '@/common/const/common'
import { showActionSheet } from '@/shell/actionSheet'

/** Shows the area codes in a sheet and gives the chosen row, or nothing if the sheet was closed. */
export async function chooseAreaCode() {
  return PHONE_AREA_CODE_ARRAY[await showActionSheet({ items: PHONE_AREA_CODE_ARRAY.map(({ name }) => name) })]
}
