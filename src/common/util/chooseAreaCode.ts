import { PHONE_AREA_CODE_ARRAY } from '@/common/const/common'
import { showActionSheet } from '@/shell/actionSheet'

/** The row that the passenger picks in a sheet; none when it is closed. */
export async function chooseAreaCode() {
  return PHONE_AREA_CODE_ARRAY[await showActionSheet({ items: PHONE_AREA_CODE_ARRAY.map(({ name }) => name) })]
}
