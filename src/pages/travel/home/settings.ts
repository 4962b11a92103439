import { advertList } from '@/common/api/advert'
import { functionPageConfigList, sysAppFunctionCategoryByCategory } from '@/common/api/partner'
import { ADVERT_VARIETY } from '@/common/const/advert'
import { setStorage } from '@/platform/storage'
import { useStore } from '@/store'

// Calls of the home tab whose answers other screens use.

/** Loads the title of the menu «join us» on the personal tab. */
export async function getJoinUsTitle() {
  const { code, data } = await sysAppFunctionCategoryByCategory()
  if (code === 200) setStorage('mine_joinUsTitle', JSON.stringify(data))
}

export async function getJoinUsList() {
  const { code, rows } = await functionPageConfigList()
  if (code === 200)
    setStorage('mine_joinUsList', JSON.stringify((rows ?? []).filter(({ showFlag }) => String(showFlag) === '1')))
}

/** Loads the operator's pictures of taxis on the map, which replace the app's own. */
export async function getAdvertIcon() {
  const { data } = await advertList({ type: ADVERT_VARIETY.carIcon })
  const pictureOf = (kind: number) => (data ?? []).find(({ carType }) => Number(carType) === kind)?.pic ?? ''
  useStore().updateCarIcon({ blueIcon: pictureOf(1), redIcon: pictureOf(2) })
}
