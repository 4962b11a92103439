import { shallowRef } from 'vue'
import { getDeployedAdminList as askRegions } from '@/common/api/taxi'
import { getStorage, setStorage } from '@/platform/storage'

const KEY = 'quvano_adminList'
/** The number of digits of a region's code that name the city. All six name a part of it. */
const CITY_DIGITS = 4

/** The cities in which taxis can be called. */
export function useServiceRegions() {
  const adCodeArray = shallowRef<string[]>(getStorage<string[]>(KEY) ?? [])

  /** Loads the cities. Without an answer the known ones stay. */
  async function getDeployedAdminList() {
    const { data } = await askRegions()
    const codes = (data ?? []).map(({ adminCode }) => String(adminCode)).filter((code) => Number(code) > CITY_DIGITS)
    adCodeArray.value = codes.map((code) => code.slice(0, CITY_DIGITS))
    setStorage(KEY, adCodeArray.value)
  }

  /** Whether taxis can be called in a region. While no city is known, every region counts as served. */
  function checkAdCode(adCode: string): boolean {
    return adCodeArray.value.length === 0 || adCodeArray.value.includes(adCode.slice(0, CITY_DIGITS))
  }

  return { adCodeArray, getDeployedAdminList, checkAdCode }
}
