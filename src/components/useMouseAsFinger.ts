import { type Ref, watch } from 'vue'

/** The px after which a click becomes a drag. */
const DRAG = 5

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

function follow(down: PointerEvent) {
  if (down.pointerType !== 'mouse' || down.button !== 0) return
  const target = down.target!
  const drag = new AbortController()
  let isDragging = false

  function move(event: PointerEvent) {
    if (!isDragging && Math.hypot(event.clientX - down.clientX, event.clientY - down.clientY) < DRAG) return
    if (!isDragging) touch(target, 'touchstart', down)
    isDragging = true
    touch(target, 'touchmove', event)
  }

  function end(event: PointerEvent) {
    drag.abort()
    if (!isDragging) return
    touch(target, 'touchend', event)
    swallowClick()
  }

  const { signal } = drag
  addEventListener('pointermove', move, { signal })
  addEventListener('pointerup', end, { signal })
  addEventListener('pointercancel', end, { signal })
  for (const type of ['dragstart', 'selectstart']) addEventListener(type, (event) => event.preventDefault(), { signal })
}

/**
 * Lets a dragged mouse act as a finger inside this element, since the control library ignores the mouse. The drag ends
 * in no click.
 */
export function useMouseAsFinger(element: Readonly<Ref<HTMLElement | null>>): void {
  watch(element, (root) => root?.addEventListener('pointerdown', follow))
}
