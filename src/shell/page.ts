import { type Component, type InjectionKey, inject, reactive, ref, shallowRef } from 'vue'
import { splitAddress } from './address'
import { type Channel, openChannel } from './channel'
import { type PopupWindowRecord, type RouteRecord, type WindowStyle, windowStyle } from './routes'
import { Surface } from './surface'

/**
 * asleep: on the stack since a reload, not loaded before it is seen; slow: loading for long enough to say so;
 * failed: its file is lost or hangs, and is still tried for.
 */
export type PageState = 'asleep' | 'loading' | 'slow' | 'standing' | 'failed'

let lastId = 0

export class Page extends Surface {
  readonly id = ++lastId
  readonly path: string
  readonly style: WindowStyle
  readonly state = ref<PageState>('asleep')
  readonly component = shallowRef<Component>()
  /** A title set while the page runs, in place of its record's. */
  readonly title = ref<string>()
  readonly barColor = reactive<{ background?: string; front?: 'black' | 'white' }>({})
  readonly isRefreshing = ref(false)
  /** A page with a pull-down gesture may switch it off for a while. */
  readonly canPullDown = ref(true)
  readonly scrollTop = ref(0)
  /** The opener's end of the line to this page. */
  readonly channel: Channel
  /** This page's end of the line to its opener. */
  readonly opener: Channel
  /** What pages above it have answered and nobody has taken yet, by name. */
  readonly answers = new Map<string, unknown>()
  readonly windows: PopupWindow[]
  /** The element in which the page's content scrolls. */
  scroller: HTMLElement | null = null
  isClosed = false
  /** Its file is asked for right now. */
  isFetching = false
  /** The page stands. */
  arrive!: () => void
  /** Fulfilled when the page stands, and also when it was closed before. */
  readonly arrived = new Promise<void>((resolve) => (this.arrive = resolve))

  constructor(
    public address: string,
    readonly route: RouteRecord,
    /** Its address was typed or came by a link, not from the app: the query may be a stranger's word. */
    public isFromOutside = false,
  ) {
    const { path, query } = splitAddress(address)
    super(query)
    this.path = path
    this.style = windowStyle(route)
    ;[this.channel, this.opener] = openChannel()
    this.windows = (route.window?.subWindows ?? []).map((record) => new PopupWindow(record, this))
  }

  /** The page below stays in sight. */
  get isTransparent(): boolean {
    return this.style.background === 'transparent'
  }

  attach(scroller: HTMLElement) {
    this.scroller = scroller
  }

  scrolled(scrollTop: number) {
    this.scrollTop.value = scrollTop
    this.run('pageScroll', { scrollTop })
  }

  close() {
    this.isClosed = true
    for (const window of this.windows) {
      window.unload()
      window.arrive()
    }
    this.unload()
    this.arrive()
  }
}

/** A layer over its page with a life of its own. */
export class PopupWindow extends Surface {
  readonly component = shallowRef<Component>()
  readonly isOpen = ref(false)
  readonly animation = ref<{ name: string; duration: number }>({ name: 'none', duration: 0 })
  readonly style = reactive<Record<string, string | number>>({})
  /** The last wish was to show it; its file may still be on its way. */
  readonly isWanted = ref(false)
  /** The window stands and hears events. */
  arrive!: () => void
  arrived = this.awaitArrival()

  constructor(
    readonly record: PopupWindowRecord,
    readonly page: Page,
  ) {
    super()
    Object.assign(this.style, record.style)
  }

  awaitArrival(): Promise<void> {
    return (this.arrived = new Promise((resolve) => (this.arrive = resolve)))
  }
}

export const pageKey: InjectionKey<Page> = Symbol('page')
export const windowKey: InjectionKey<PopupWindow> = Symbol('window')

/** The page in which a component stands, also for components of its popup windows. */
export function usePage(): Page {
  const page = inject(pageKey, null)
  if (!page) throw new Error('This component stands in no page.')
  return page
}
