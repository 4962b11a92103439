import { type ShallowRef, computed, onBeforeUnmount, onMounted, ref, shallowRef } from 'vue'
import { systemInfo } from '@/platform/system'
import { usePage } from '@/shell/page'
import { type Heights, follow, heightsOf, settle } from './panel'

/** Px after which a finger shows whether it goes up or sideways. */
const FIRST_MOVE = 6
/** A turn of the wheel moves the panel as far as a finger that means it. */
const WHEEL = 100
/** Milliseconds in which a wheel still runs out. */
const RUN_OUT = 500

type Element = Readonly<ShallowRef<HTMLElement | null>>
type Drag = { finger?: number; x: number; y: number; from: number; goes: 'nowhere' | 'panel' | 'elsewhere' }

/** The panel over the map: dragged between three heights, and only when it is fully open does its list scroll. */
export function usePanel(stage: Element, list: Element) {
  const heights = shallowRef<Heights>({ min: 40, mid: 300, max: 600 })
  const pageHeight = ref(0)
  /** What is seen of the map while the panel is in the middle. */
  const mapRoom = shallowRef({ width: 0, height: 0, top: 0 })
  const mapHeight = ref(300)
  const isDragged = ref(false)
  let drag: Drag | null = null
  let wheelTime = 0

  const isOpen = computed(() => mapHeight.value === heights.value.min)
  const isLowered = computed(() => mapHeight.value === heights.value.max)
  const isScrolled = () => (list.value?.scrollTop ?? 0) > 0

  function measure({ width, height }: { width: number; height: number }) {
    // A covered page has no size; it keeps its last one.
    if (height === 0) return
    pageHeight.value = height
    const rest = (['min', 'max'] as const).find((name) => heights.value[name] === mapHeight.value) ?? 'mid'
    const { top } = systemInfo().safeAreaInsets
    heights.value = heightsOf({ width, height, top })
    mapRoom.value = { width, height: heights.value.mid, top }
    mapHeight.value = heights.value[rest]
  }
  const observer = new ResizeObserver(([entry]) => measure(entry!.contentRect))
  // Known before the first drawing: nothing has to slide into its place.
  const { scroller } = usePage()
  if (scroller) measure({ width: scroller.clientWidth, height: scroller.clientHeight })
  onMounted(() => observer.observe(stage.value!))
  onBeforeUnmount(() => observer.disconnect())

  function begin(x: number, y: number, finger?: number) {
    drag = { finger, x, y, from: mapHeight.value, goes: 'nowhere' }
  }

  /** Tells whether the panel has taken the move. */
  function move(x: number, y: number): boolean {
    if (!drag || isScrolled()) return false
    const [across, along] = [Math.abs(x - drag.x), Math.abs(y - drag.y)]
    if (drag.goes === 'nowhere' && Math.max(across, along) > FIRST_MOVE)
      drag.goes = along > across ? 'panel' : 'elsewhere'
    if (drag.goes !== 'panel') return false
    const next = follow(drag.from, y - drag.y, heights.value)
    // The open panel can't rise any further: its list scrolls.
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

  /** The system took the finger away. */
  function cancel() {
    if (isDragged.value && drag) mapHeight.value = drag.from
    drag = null
    isDragged.value = false
  }

  /** The panel goes with the finger that came first. */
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
      // What the panel has caught is no click on the button below.
      if (isMouse(event) && move(event.clientX, event.clientY))
        (event.currentTarget as HTMLElement).setPointerCapture(event.pointerId)
    },
    /** Pictures stay in their place. */
    dragstart: (event: DragEvent) => event.preventDefault(),
    pointerup: (event: PointerEvent) => event.pointerType === 'mouse' && end(event.clientY),
    wheel({ deltaY, timeStamp }: WheelEvent) {
      const runsOut = timeStamp - wheelTime < RUN_OUT
      wheelTime = timeStamp
      const isForList = isOpen.value && (deltaY > 0 || isScrolled())
      if (!runsOut && !isForList && deltaY)
        mapHeight.value = settle(mapHeight.value, -Math.sign(deltaY) * WHEEL, heights.value)
    },
  }

  /** Who comes to a button by the keyboard must see it. */
  function reveal({ target }: FocusEvent) {
    if ((target as HTMLElement).matches(':focus-visible')) mapHeight.value = heights.value.min
  }

  return { pageHeight, mapHeight, mapRoom, isDragged, isOpen, isLowered, panelEvents: { ...fingers, ...mouse }, reveal }
}
