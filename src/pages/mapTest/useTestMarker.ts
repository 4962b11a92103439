import { computed, reactive, shallowRef } from 'vue'
import type { Point } from '@/map/types'
import { onUnload } from '@/shell/lifecycle'

export const START: Point = { latitude: 24.502474, longitude: 118.180861 }
/** The degrees that the marker moves north and east each second. */
const STEP = 0.0001
const TEXTS = ['正在出发', '一路向北', '前方转弯', '慢行', '稍等', '即将到达']
/** The indexes in TEXTS at which the callout is narrow. */
const NARROW = [3, 4]

/** A marker whose place and callout change while the page runs. */
export function useTestMarker() {
  const position = shallowRef<Point | null>(START)
  /** `width` in rpx. */
  const mOneLabel = reactive({ time: 0, address: '测试中', width: 150 })
  const color = computed(() => (mOneLabel.time < 100 ? '#fff' : mOneLabel.time < 200 ? 'red' : 'blue'))
  let timer: ReturnType<typeof setInterval> | undefined
  let textIndex = 0

  function step() {
    mOneLabel.time += 10
    mOneLabel.address = TEXTS[textIndex]!
    mOneLabel.width = NARROW.includes(textIndex) ? 120 : 150
    textIndex = (textIndex + 1) % TEXTS.length
    position.value &&= { latitude: position.value.latitude + STEP, longitude: position.value.longitude + STEP }
  }

  function stopMove() {
    clearInterval(timer)
    timer = undefined
  }

  /** Starts the marker. A second tap stops it. */
  function startMove() {
    if (timer) stopMove()
    else timer = setInterval(step, 1000)
  }

  function removeMarker() {
    if (position.value) stopMove()
    position.value = null
  }

  onUnload(stopMove)
  return { position, mOneLabel, color, startTime: () => mOneLabel.time++, startMove, removeMarker }
}
