import { type Component, type InjectionKey, inject, reactive, ref, shallowRef } from 'vue'
import { splitAddress } from './address'
import { type Channel, openChannel } from './channel'
import { type PopupWindowRecord, type RouteRecord, type WindowStyle, windowStyle } from './routes'
import { Surface } from './surface'

/**
 * asleep: on the stack since a reload, and loaded only when it is seen. slow: has been loading for long enough to say
 * so. failed: the file is lost or hangs, and is still tried for.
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
  /** A button of the page's own at the end of its title bar. */
  readonly titleButton = shallowRef<Component>()
  readonly barColor = reactive<{ background?: string; front?: 'black' | 'white' }>({})
  readonly isRefreshing = ref(false)
  /** A page with a pull-down gesture may switch the gesture off for a while. */
  readonly canPullDown = ref(true)
  readonly scrollTop = ref(0)
  /** The opener's end of the channel to this page. */
  readonly channel: Channel
  /** This page's end of the channel to its opener. */
  readonly opener: Channel
  /** The answers of pages above this one that no component has taken yet, by name. */
  readonly answers = new Map<string, unknown>()
  readonly windows: PopupWindow[]
  /** The element in which the page's content scrolls. */
  scroller: HTMLElement | null = null
  isClosed = false
  /** The page's file is being loaded right now. */
  isFetching = false
  /** Tells `arrived` that the page stands. */
  arrive!: () => void
  /** Fulfilled when the page stands, and also when it was closed before. */
  readonly arrived = new Promise<void>((resolve) => (this.arrive = resolve))

  constructor(
    public address: string,
    readonly route: RouteRecord,
    /** The page's address was typed or came by a link, not from the app, so anybody may have written the query. */
    public isFromOutside = false,
  ) {
    const { path, query } = splitAddress(address)
    super(query)
    this.path = path
    this.style = windowStyle(route)
    ;[this.channel, this.opener] = openChannel()
    this.windows = (route.window?.subWindows ?? []).map((record) => new PopupWindow(record, this))
  }

  /** The page below can be seen through this one. */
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

/** A layer over its page, with a life cycle of its own. */
export class PopupWindow extends Surface {
  readonly component = shallowRef<Component>()
  readonly isOpen = ref(false)
  readonly animation = ref<{ name: string; duration: number }>({ name: 'none', duration: 0 })
  readonly style = reactive<Record<string, string | number>>({})
  /** The window was told to show last, not to hide. Its file may still be on its way. */
  readonly isWanted = ref(false)
  /** Tells `arrived` that the window stands and hears events. */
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

/** The page that holds the calling component, also for components of its popup windows. */
export function usePage(): Page {
  const page = inject(pageKey, null)
  if (!page) throw new Error('This component stands in no page.')
  return page
}
