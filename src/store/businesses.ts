import { shallowRef } from 'vue'
import { env } from '@/common/env'
import { keep } from './keep'

type Scene = { value: number | string; i18n: string; businessCode: string; icon: string; cn?: string }

/** The operator's services that are switched on, as the home tab has loaded them. */
export function useBusinesses() {
  const isKestoTaxi = shallowRef(false)
  const kestoTaxiUrl = shallowRef('')
  const kestoDetailUrl = shallowRef('')
  const hasBlueTaxi = shallowRef(true)
  const carIcon = shallowRef({ blueIcon: '', redIcon: '' })
  const sceneList = shallowRef<Scene[]>([])
  const thirdAppPath = shallowRef<{ travelIndex?: string; kesteIndex?: string }>({})

  return {
    isKestoTaxi,
    kestoTaxiUrl,
    kestoDetailUrl,
    hasBlueTaxi,
    isTravelLife: shallowRef(env.isTravelLife),
    carIcon,
    sceneList,
    thirdAppPath,
    updateKestoTaxi({ isOpen, url, detailUrl }: { isOpen: boolean; url: string; detailUrl: string }) {
      isKestoTaxi.value = isOpen
      kestoTaxiUrl.value = url
      kestoDetailUrl.value = detailUrl
    },
    updateBlueTaxi: keep(hasBlueTaxi),
    updateCarIcon: keep(carIcon),
    updataSceneList: keep(sceneList),
    updateThirdAppPath: keep(thirdAppPath),
  }
}
