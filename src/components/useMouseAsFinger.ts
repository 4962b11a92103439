import { type Ref, watch } from 'vue'

/** The px after which a click becomes a drag. A hand on a touch pad moves a little as it clicks. */
const DRAG = 10

function touch(target: EventTarget, type: string, { clientX, clientY }: MouseEvent) {
  // A desktop browser may lack TouchEvent.
  const event = new Event(type, { bubbles: true, cancelable: true })
  const finger = [{ clientX, clientY }]
  target.dispatchEvent(Object.assign(event, { touches: type === 'touchend' ? [] : finger, changedTouches: finger }))
}

function swallowClick() {
  const swallow = (click: Event) => click.stopPropagation()
  addEventListener('click', swallow, { capture: true, once: true })
  setTimeout(() => removeEventListener('click', swallow, true))
}

type Drag = {
  /** Gives false if the mouse goes where this element can't follow. */
  begin: (event: PointerEvent) => boolean
  move: (event: PointerEvent) => void
  end: (event: PointerEvent) => void
}

function asFinger(down: PointerEvent): Drag {
  const target = down.target!
  return {
    begin() {
      touch(target, 'touchstart', down)
      return true
    },
    move: (event) => touch(target, 'touchmove', event),
    end: (event) => touch(target, 'touchend', event),
  }
}

function scrolling(down: PointerEvent): Drag {
  const row = down.currentTarget as HTMLElement
  const from = row.scrollLeft
  const across = ({ clientX }: PointerEvent) => down.clientX - clientX
  return {
    begin(event) {
      const isSideways = Math.abs(across(event)) > Math.abs(down.clientY - event.clientY)
      if (isSideways) row.style.scrollSnapType = 'none'
      return isSideways
    },
    // A row that scrolls smoothly would lag behind the mouse, and stop there at its release.
    move: (event) => row.scrollTo({ left: from + across(event), behavior: 'instant' }),
    end(event) {
      row.style.scrollSnapType = ''
      // Where the row is made of pages, even a short drag leads to the next one.
      row.scrollBy({ left: Math.sign(across(event)), behavior: 'smooth' })
    },
  }
}

const followAs = (dragOf: (down: PointerEvent) => Drag) => (down: PointerEvent) => {
  // In a field the mouse marks text.
  if (down.pointerType !== 'mouse' || down.button !== 0 || (down.target as Element).matches(':read-write')) return
  const drag = dragOf(down)
  const following = new AbortController()
  let isDragging = false

  function move(event: PointerEvent) {
    // A Mac reports no release of a click with Ctrl, which opens a menu.
    if (!event.buttons) return end(event)
    if (!isDragging && Math.hypot(event.clientX - down.clientX, event.clientY - down.clientY) < DRAG) return
    if (!isDragging && !drag.begin(event)) return following.abort()
    isDragging = true
    drag.move(event)
  }

  function end(event: PointerEvent) {
    following.abort()
    if (!isDragging) return
    drag.end(event)
    swallowClick()
  }

  const { signal } = following
  addEventListener('pointermove', move, { signal })
  addEventListener('pointerup', end, { signal })
  addEventListener('pointercancel', end, { signal })
  for (const type of ['dragstart', 'selectstart']) addEventListener(type, (event) => event.preventDefault(), { signal })
}

type ElementRef = Readonly<Ref<HTMLElement | null>>

/**
 * Lets a dragged mouse act as a finger inside this element, since the control library ignores the mouse. The drag ends
 * in no click.
 */
export function useMouseAsFinger(element: ElementRef): void {
  watch(element, (root) => root?.addEventListener('pointerdown', followAs(asFinger)))
}

/** Lets a dragged mouse scroll this row sideways, since a plain mouse has no wheel for that. */
export function useMouseScroll(row: ElementRef): void {
  watch(row, (element) => element?.addEventListener('pointerdown', followAs(scrolling)))
}
