import { inject } from 'vue'
import { keepTrying } from './late'
import { currentPage, livingPages, loadScreen } from './navigation'
import { type PopupWindow, windowKey } from './page'

export type WindowAnimation = 'none' | 'fade-in' | 'zoom-fade-in' | 'zoom-fade-out' | 'slide-in-bottom'

export type PopupHandle = {
  readonly id: string
  readonly isVisible: boolean
  /** The window shows, or will as soon as its file has come. */
  readonly isWanted: boolean
  /** Resolves when the window stands and hears app-wide events, or when it was hidden before that. */
  show(animation?: WindowAnimation, duration?: number): Promise<void>
  hide(animation?: 'none' | 'fade-out', duration?: number): void
  /** Takes the window down; the next showing starts it anew. */
  close(): void
  setStyle(style: Record<string, string | number>): void
  onHide(listener: () => void): () => void
}

function handleOf(window: PopupWindow): PopupHandle {
  const leave = (animation: 'none' | 'fade-out', duration: number) => {
    window.isWanted.value = false
    window.animation.value = { name: animation, duration }
    window.isOpen.value = false
    window.hide()
  }
  return {
    id: window.record.id,
    get isVisible() {
      return window.isOpen.value
    },
    get isWanted() {
      return window.isWanted.value
    },
    async show(animation = 'none', duration = 200) {
      window.isWanted.value = true
      const isWanted = () => window.isWanted.value && !window.page.isClosed
      const component = window.component.value ?? (await keepTrying(() => loadScreen(window.record.path), { isWanted }))
      if (!component || !isWanted()) return
      window.component.value = component
      window.animation.value = { name: animation, duration }
      window.show()
      window.isOpen.value = true
      await window.arrived
    },
    hide: (animation = 'none', duration = 200) => leave(animation, duration),
    close() {
      leave('none', 0)
      window.unload()
      window.component.value = undefined
      window.arrive()
      void window.awaitArrival()
    },
    setStyle: (style) => void Object.assign(window.style, style),
    onHide: (listener) => window.add('hide', listener),
  }
}

/**
 * Finds a popup window of the current page, or else of any living page. Ask again each time, since pages come and go.
 */
export function popupWindow(id: string): PopupHandle | undefined {
  for (const page of [currentPage(), ...livingPages]) {
    const window = page.windows.find((candidate) => candidate.record.id === id)
    if (window) return handleOf(window)
  }
  return undefined
}

/** The handle of the window that holds the calling component. */
export function useWindow(): PopupHandle {
  const window = inject(windowKey, null)
  if (!window) throw new Error('This component stands in no popup window.')
  return handleOf(window)
}
