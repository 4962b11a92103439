import { advertList } from '@/common/api/notice'
import { functionPageConfigList, sysAppFunctionCategoryByCategory } from '@/common/api/partner'
import { ADVERT_VARIETY } from '@/common/const/advert'
import { setStorage } from '@/platform/storage'
import { useStore } from '@/store'

// What the home tab asks for on behalf of other screens.

/** The personal tab's way to work with the operator. */
export async function getJoinUsTitle() {
  const { code, data } = await sysAppFunctionCategoryByCategory()
  if (code === 200) setStorage('mine_joinUsTitle', JSON.stringify(data))
}

export async function getJoinUsList() {
  const { code, rows } = await functionPageConfigList()
  if (code === 200)
    setStorage('mine_joinUsList', JSON.stringify((rows ?? []).filter(({ showFlag }) => String(showFlag) === '1')))
}

/** Pictures of the taxis on the map, in place of the app's own. */
export async function getAdvertIcon() {
  const { data } = await advertList({ type: ADVERT_VARIETY.carIcon })
  const pictureOf = (kind: number) => (data ?? []).find(({ carType }) => Number(carType) === kind)?.pic ?? ''
  useStore().updateCarIcon({ blueIcon: pictureOf(1), redIcon: pictureOf(2) })
}
