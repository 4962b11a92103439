import { type ShallowRef, computed, onBeforeUnmount, onMounted, ref, shallowRef } from 'vue'
import { systemInfo } from '@/platform/system'
import { usePage } from '@/shell/page'
import { type Heights, follow, heightsOf, settle } from './panel'

/** The px after which a finger's direction is clear. */
const FIRST_MOVE = 6
/** The px that a turn of the mouse wheel counts for. */
const WHEEL = 100
/** Milliseconds in which a turned wheel comes to rest. */
const RUN_OUT = 500

type Element = Readonly<ShallowRef<HTMLElement | null>>
type Drag = { finger?: number; x: number; y: number; from: number; goes: 'nowhere' | 'panel' | 'elsewhere' }

/** The panel over the map. It is dragged between three heights, and its list scrolls only when it is fully open. */
export function usePanel(stage: Element, list: Element) {
  const heights = shallowRef<Heights>({ min: 40, mid: 300, max: 600 })
  const pageHeight = ref(0)
  /** The visible part of the map while the panel is in the middle. */
  const mapRoom = shallowRef({ width: 0, height: 0, top: 0 })
  const mapHeight = ref(300)
  const isDragged = ref(false)
  let drag: Drag | null = null
  let wheelTime = 0
  const { scroller } = usePage()

  const isOpen = computed(() => mapHeight.value === heights.value.min)
  const isLowered = computed(() => mapHeight.value === heights.value.max)
  const isScrolled = () => (list.value?.scrollTop ?? 0) > 0

  function measure({ width, height }: { width: number; height: number }) {
    // A covered page has no size, so the last one is kept.
    if (height === 0) return
    pageHeight.value = height
    const rest = (['min', 'max'] as const).find((name) => heights.value[name] === mapHeight.value) ?? 'mid'
    const { top } = systemInfo().safeAreaInsets
    heights.value = heightsOf({ width, height, top, bar: (scroller?.clientHeight ?? height) - height })
    mapRoom.value = { width, height: heights.value.mid, top }
    mapHeight.value = heights.value[rest]
  }
  const observer = new ResizeObserver(([entry]) => measure(entry!.contentRect))
  // Measured before the first drawing, so that nothing has to move afterwards.
  if (scroller) measure({ width: scroller.clientWidth, height: scroller.clientHeight })
  onMounted(() => observer.observe(stage.value!))
  onBeforeUnmount(() => observer.disconnect())

  function begin(x: number, y: number, finger?: number) {
    drag = { finger, x, y, from: mapHeight.value, goes: 'nowhere' }
  }

  /** Moves the panel. Gives false if the move is for the list. */
  function move(x: number, y: number): boolean {
    if (!drag || isScrolled()) return false
    const [across, along] = [Math.abs(x - drag.x), Math.abs(y - drag.y)]
    if (drag.goes === 'nowhere' && Math.max(across, along) > FIRST_MOVE)
      drag.goes = along > across ? 'panel' : 'elsewhere'
    if (drag.goes !== 'panel') return false
    const next = follow(drag.from, y - drag.y, heights.value)
    // The open panel can't rise further, so its list scrolls.
    if (next === mapHeight.value && isOpen.value) return false
    isDragged.value = true
    mapHeight.value = next
    return true
  }

  function end(y: number) {
    if (drag?.goes === 'panel' && !isScrolled()) mapHeight.value = settle(drag.from, y - drag.y, heights.value)
    drag = null
    isDragged.value = false
  }

  /** The system has taken the touch away. */
  function cancel() {
    if (isDragged.value && drag) mapHeight.value = drag.from
    drag = null
    isDragged.value = false
  }

  /** The first finger, which the panel follows. */
  const leaderOf = ({ changedTouches }: TouchEvent) =>
    [...changedTouches].find(({ identifier }) => identifier === drag?.finger)
  const fingers = {
    touchstart({ touches, changedTouches: [touch] }: TouchEvent) {
      if (!drag || touches.length === 1) begin(touch!.clientX, touch!.clientY, touch!.identifier)
    },
    touchmove(event: TouchEvent) {
      const leader = leaderOf(event)
      if (leader && move(leader.clientX, leader.clientY) && event.cancelable) event.preventDefault()
    },
    touchend(event: TouchEvent) {
      const leader = leaderOf(event)
      if (leader) end(leader.clientY)
    },
    touchcancel: cancel,
  }

  const isMouse = ({ pointerType, buttons }: PointerEvent) => pointerType === 'mouse' && buttons === 1
  const mouse = {
    pointerdown: (event: PointerEvent) => isMouse(event) && begin(event.clientX, event.clientY),
    pointermove(event: PointerEvent) {
      // A move that the panel has taken is no click on the button below.
      if (isMouse(event) && move(event.clientX, event.clientY))
        (event.currentTarget as HTMLElement).setPointerCapture(event.pointerId)
    },
    /** Keeps the browser from dragging pictures. */
    dragstart: (event: DragEvent) => event.preventDefault(),
    pointerup: (event: PointerEvent) => event.pointerType === 'mouse' && end(event.clientY),
    wheel({ deltaX, deltaY, timeStamp }: WheelEvent) {
      const runsOut = timeStamp - wheelTime < RUN_OUT
      wheelTime = timeStamp
      const isForList = isOpen.value && (deltaY > 0 || isScrolled())
      // Two fingers on a touch pad never move quite sideways.
      const isForRow = Math.abs(deltaX) >= Math.abs(deltaY)
      if (!runsOut && !isForList && !isForRow)
        mapHeight.value = settle(mapHeight.value, -Math.sign(deltaY) * WHEEL, heights.value)
    },
  }

  /** Opens the panel when the keyboard reaches a button that is out of sight. */
  function reveal({ target }: FocusEvent) {
    if ((target as HTMLElement).matches(':focus-visible')) mapHeight.value = heights.value.min
  }

  return { pageHeight, mapHeight, mapRoom, isDragged, isOpen, isLowered, panelEvents: { ...fingers, ...mouse }, reveal }
}
