import {
  type InjectionKey,
  type Ref,
  getCurrentInstance,
  inject,
  onBeforeMount,
  onBeforeUnmount,
  onMounted,
  ref,
} from 'vue'
import type { Query } from './address'

export type BackSource = 'backbutton' | 'navigateBack'

type Hooks = {
  show: () => void
  hide: () => void
  unload: () => void
  /** Runs when a call has ended that an earlier page has sent, and that may have changed what this surface shows. */
  change: () => void
  backPress: (from: BackSource) => boolean | void
  pullDownRefresh: () => void
  reachBottom: () => void
  pageScroll: (position: { scrollTop: number }) => void
  tabItemTap: (tab: { index: number }) => void
  titleButtonTap: (button: { index: number; type: string }) => void
}
type HookName = keyof Hooks

/** A part of the screen with a life cycle of its own: a page or a popup window. */
export class Surface {
  /** The surface is on the screen and in front, and the app is in the foreground. */
  readonly visible: Ref<boolean> = ref(false)
  private hooks = new Map<HookName, Set<Hooks[HookName]>>()

  constructor(readonly query: Query = {}) {}

  add<Name extends HookName>(name: Name, hook: Hooks[Name]): () => void {
    const all = this.hooks.get(name) ?? new Set()
    this.hooks.set(name, all.add(hook))
    return () => void all.delete(hook)
  }

  /** Runs all hooks of a name. A fault in one hook is reported, and stops neither the other hooks nor the next page. */
  run<Name extends Exclude<HookName, 'backPress'>>(name: Name, ...values: Parameters<Hooks[Name]>): void {
    for (const hook of this.listeners(name)) {
      try {
        ;(hook as (...values: Parameters<Hooks[Name]>) => void)(...values)
      } catch (fault) {
        reportError(fault)
      }
    }
  }

  /** Asks the newest hook first, and ends at the first one that refuses. */
  refusesBack(from: BackSource): boolean {
    return this.listeners('backPress')
      .reverse()
      .some((hook) => hook(from) === true)
  }

  private listeners<Name extends HookName>(name: Name): Hooks[Name][] {
    return [...(this.hooks.get(name) ?? [])] as Hooks[Name][]
  }

  show() {
    if (this.visible.value) return
    this.visible.value = true
    this.run('show')
  }

  hide() {
    if (!this.visible.value) return
    this.visible.value = false
    this.run('hide')
  }

  /** Runs the unload hooks once, even if the components are taken down later. */
  unload() {
    this.hide()
    this.run('unload')
    this.hooks.clear()
  }
}

export const surfaceKey: InjectionKey<Surface> = Symbol('surface')

function useSurface(): Surface {
  const surface = inject(surfaceKey, null)
  if (!surface) throw new Error('A life-cycle hook needs a page around its component.')
  return surface
}

type Arrival = { load: ((query: Query) => void)[]; show: (() => void)[] }
const arrivals = new WeakMap<object, Arrival>()

/** Runs load hooks before show hooks, in whatever order a component names them. */
function arrivalOf(surface: Surface): Arrival {
  const component = getCurrentInstance()!
  const known = arrivals.get(component)
  if (known) return known
  const arrival: Arrival = { load: [], show: [] }
  const ends: (() => void)[] = []
  arrivals.set(component, arrival)
  onBeforeMount(() => {
    for (const load of arrival.load) load(surface.query)
    for (const show of arrival.show) {
      if (surface.visible.value) show()
      ends.push(surface.add('show', show))
    }
  })
  onBeforeUnmount(() => ends.forEach((end) => end()))
  return arrival
}

function hook<Name extends HookName>(name: Name) {
  return (listener: Hooks[Name]): void => onBeforeUnmount(useSurface().add(name, listener))
}

/** Called with the page's decoded query before the first drawing. */
export function onLoad(listener: (query: Query) => void): void {
  arrivalOf(useSurface()).load.push(listener)
}

/** Called when the page first shows, and at every return to the page or the app. */
export function onShow(listener: () => void): void {
  arrivalOf(useSurface()).show.push(listener)
}

export const onReady = (listener: () => void): void => void onMounted(listener)
export const onHide = hook('hide')
/** Called when the user or the app goes back from this page; `from` tells which of the two. Return true to stay. */
export const onBackPress = hook('backPress')
export const onPullDownRefresh = hook('pullDownRefresh')
export const onReachBottom = hook('reachBottom')
export const onPageScroll = hook('pageScroll')
export const onTabItemTap = hook('tabItemTap')
export const onTitleButtonTap = hook('titleButtonTap')

/** Called when the page ends, or when the component is taken down earlier. */
export function onUnload(listener: () => void): void {
  const surface = useSurface()
  let isOver = false
  const once = () => {
    if (isOver) return
    isOver = true
    listener()
  }
  const off = surface.add('unload', once)
  onBeforeUnmount(() => {
    off()
    once()
  })
}
