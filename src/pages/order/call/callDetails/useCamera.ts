import { type Ref, watch } from 'vue'
import { getAppLocation } from '@/common/phone/location'
import { alert } from '@/common/showing/toast'
import { t } from '@/locale'
import { fitting, project, unproject } from '@/map/mercator'
import type { MapHandle, RegionChange } from '@/map/types'
import { systemInfo } from '@/platform/system'
import { CALLOUT_ROOM, type Scene, edgesOf } from './scene'

export const USUAL_SCALE = 16
const CLOSEST_SCALE = 17
/** The px of the map that lie under the panel. */
export const UNDER_PANEL = 150
/** The px at the left of the upper callout that the back button takes. */
const BACK_BUTTON = 60
/** The map stays still while it is off by less than this, in px and in scale, so that the car can be seen driving. */
const [NEAR, NEAR_SCALE] = [50, 0.6]
/** The milliseconds for which the map stays where the passenger has moved it. */
const LEFT_ALONE = 15_000

/** Moves the map so that the important places stay in sight. */
export function useCamera(map: Readonly<Ref<MapHandle | null>>, scene: Readonly<Ref<Scene | undefined>>) {
  const safeTop = systemInfo().safeAreaInsets.top
  let movedAt = -Infinity

  function paddingOf(shown: Scene, height: number) {
    const { top, bottom } = edgesOf(shown, height - safeTop - UNDER_PANEL)
    const left = CALLOUT_ROOM + BACK_BUTTON
    return { top: top + safeTop, right: CALLOUT_ROOM, bottom: bottom + UNDER_PANEL, left }
  }

  function viewOf(shown: Scene, { size }: MapHandle, scale: number) {
    const { focus } = shown
    if (focus.length > 1) return fitting(focus, size, paddingOf(shown, size.height), CLOSEST_SCALE)
    // The point comes to the middle of the free part of the map, with some room for its callout.
    const { x, y } = project(focus[0]!, scale)
    return { middle: unproject({ x, y: y + (UNDER_PANEL - safeTop) / 2 - 20 }, scale), scale }
  }

  function aim(isNewScene: boolean, mayStay: boolean) {
    if (!scene.value || !map.value?.size.width) return
    if (!isNewScene && Date.now() - movedAt < LEFT_ALONE) return
    const scaleNow = map.value.scale()
    const { middle, scale } = viewOf(scene.value, map.value, isNewScene ? USUAL_SCALE : scaleNow)
    const [here, there] = [project(map.value.centre(), scaleNow), project(middle, scaleNow)]
    const isNear = Math.hypot(here.x - there.x, here.y - there.y) < NEAR && Math.abs(scale - scaleNow) < NEAR_SCALE
    if (!isNear || !mayStay) map.value.moveTo(middle, scale)
  }

  watch([scene, () => map.value?.size.height], ([now, height], [before, earlierHeight]) => {
    const isNewScene = now?.name !== before?.name
    if (isNewScene) movedAt = -Infinity
    // Without a car nothing moves, and the passenger may move the map.
    if (isNewScene || height !== earlierHeight) aim(isNewScene, false)
    else if (now?.car) aim(false, true)
  })

  async function goOrigin() {
    const place = await getAppLocation()
    if (place.code !== 1) return alert(t('travel.travel.tip.openLocation'))
    movedAt = Date.now()
    map.value?.moveTo(place.data, USUAL_SCALE)
  }

  function scaleChange({ cause }: RegionChange) {
    if (cause === 'gesture') movedAt = Date.now()
  }

  return { goOrigin, scaleChange }
}
