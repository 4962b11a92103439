import { useEventListener } from '@vueuse/core'
import { type Ref, computed, ref, shallowRef } from 'vue'
import { COLLAPSED, EXPANDED, heightAtRest, heightWhileDragged } from './sheet'

/** The px by which a finger may move during a tap. */
const SLIP = 6

/** The height of a sheet that can be dragged from any place on it, by finger or mouse. */
export function useSheet(sheet: Readonly<Ref<HTMLElement | null>>) {
  const restHeight = ref(COLLAPSED)
  const drag = shallowRef<{ pointerId: number; startY: number; pulled: number }>()

  const nowHeight = computed(() => heightWhileDragged(restHeight.value, drag.value?.pulled ?? 0))
  const isDragged = computed(() => drag.value !== undefined)
  const isExpanded = computed(() => restHeight.value === EXPANDED)
  const toggle = () => (restHeight.value = isExpanded.value ? COLLAPSED : EXPANDED)

  useEventListener(sheet, 'pointerdown', ({ pointerId, clientY, button, isPrimary }) => {
    if (isPrimary && button === 0) drag.value = { pointerId, startY: clientY, pulled: 0 }
  })

  useEventListener('pointermove', ({ pointerId, clientY, buttons }) => {
    if (drag.value?.pointerId !== pointerId) return
    // A Mac reports no release of a click with Ctrl.
    if (!buttons) return void (drag.value = undefined)
    drag.value = { ...drag.value, pulled: drag.value.startY - clientY }
    // Otherwise the button on which a drag began would be pressed at its end.
    if (Math.abs(drag.value.pulled) > SLIP) sheet.value?.setPointerCapture(pointerId)
  })

  useEventListener(['pointerup', 'pointercancel'], ({ type, pointerId, clientY }) => {
    if (drag.value?.pointerId !== pointerId) return
    if (type === 'pointerup') restHeight.value = heightAtRest(restHeight.value, drag.value.startY - clientY)
    drag.value = undefined
  })

  return { nowHeight, isDragged, isExpanded, toggle }
}
