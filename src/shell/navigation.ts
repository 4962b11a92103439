import type { Component } from 'vue'
import { shallowReactive } from 'vue'
import { onAppHide, onAppShow, onBackKey, quitApp } from '@/platform/app'
import { actionSheet } from './actionSheet'
import { splitAddress } from './address'
import { closeTopLayer } from './back'
import { type Visit, historyChanged, historyGrew, startHistory } from './history'
import { keepTrying, renewApp, tryAgain } from './late'
import { hideLoading } from './loading'
import { Page, type PageState } from './page'
import { entryPath, findRoute, homePath } from './routes'
import type { BackSource } from './surface'

export { pageUrl } from './address'

type ScreenFile = () => Promise<unknown>
type Start = {
  /** The component of the entry page, which is there from the start. */
  entry?: Component
  /** Gives a list of screens' files, by their place in the source. The file of this path is among them. */
  screens: (path: string) => Promise<Record<string, ScreenFile>>
  /** Loads what a page or popup window needs besides its file. */
  besideScreen: (path: string) => Promise<unknown>
}

/** A second tap on the same row within these milliseconds opens nothing new. */
const DOUBLE_TAP = 500
/**
 * A page whose file is missing shows an indicator after the first time, and offers a retry after the second; both in
 * milliseconds.
 */
const MOMENT = 1000
const PATIENCE = 12_000

/** Every living page in the order of its opening: the pages of the stack, and the other tabs. */
export const livingPages = shallowReactive<Page[]>([])
const stack = shallowReactive<Page[]>([])
let app: Start
let isInFront = true
let lastOpening = { address: '', time: 0 }

/** The stack, oldest first. */
export const pages = (): readonly Page[] => stack
export const currentPage = (): Page => stack.at(-1)!

export function isCovered(page: Page): boolean {
  if (page === currentPage()) return false
  return !(currentPage().isTransparent && page === stack.at(-2))
}

/** The component of a page or popup window, found by its path. */
export async function loadScreen(path: string): Promise<Component> {
  const file = app.screens(path).then((files) => files[`.${path}.vue`]!())
  const [module] = await Promise.all([file, app.besideScreen(path)])
  return (module as { default: Component }).default
}

/** Fetches the files of the page that is likely to be next. If that fails, the page loads them itself when it opens. */
export const prepareScreen = (path: string): void => void loadScreen(path).catch(() => {})

function stand(page: Page, component: Component) {
  page.component.value = component
  if (page === currentPage() && isInFront) page.show()
  page.state.value = 'standing'
}

/** Shows that a page waits for its file, and more the longer it waits. */
function beginWaiting(page: Page, state: 'loading' | 'slow') {
  const turn = (from: PageState, to: PageState) => page.state.value === from && (page.state.value = to)
  page.state.value = state
  const timers = [setTimeout(turn, MOMENT, 'loading', 'slow'), setTimeout(turn, PATIENCE, 'slow', 'failed')]
  void page.arrived.then(() => timers.forEach(clearTimeout))
}

async function loadPage(page: Page): Promise<void> {
  if (app.entry && page.path === entryPath) return stand(page, app.entry)
  beginWaiting(page, 'loading')
  function fetchFile() {
    page.isFetching = true
    return loadScreen(page.path).finally(() => (page.isFetching = false))
  }
  const component = await keepTrying(fetchFile, {
    isWanted: () => !page.isClosed,
    canWait: () => isCovered(page),
    onPause: () => (page.state.value = 'failed'),
  })
  if (component && !page.isClosed) stand(page, component)
}

/** Tries to load a page's file again, by the user's wish. */
export async function retryPage(page: Page): Promise<void> {
  beginWaiting(page, 'slow')
  // A browser that still waits for a file doesn't ask for it again, and it can only break off all that it loads.
  if (page.isFetching) window.stop()
  tryAgain()
  await renewApp(() => page === currentPage() && !page.component.value)
}

function create(address: string, isFromOutside = false): Page {
  const route = findRoute(address)
  if (!route) throw new Error(`There is no page ${address}`)
  const page = new Page(address, route, isFromOutside)
  livingPages.push(page)
  return page
}

const recreate = ({ address, isFromOutside }: Visit) => create(address, isFromOutside)
const isKnown = ({ address }: Visit) => findRoute(address) !== undefined

function close(page: Page) {
  page.close()
  livingPages.splice(livingPages.indexOf(page), 1)
}

/**
 * Hides the pages that were covered and shows the one on top. Pages that have slept since a reload are loaded when they
 * come into sight.
 */
function reveal() {
  const top = currentPage()
  // A link or a message may open another page while a choice sheet is open: nothing is chosen then.
  actionSheet.value?.answer(-1)
  // The loading indicator belongs to the page that was left, and its answer may never come.
  if (!top.visible.value) hideLoading()
  tryAgain()
  for (const page of livingPages) if (page !== top) page.hide()
  for (const page of stack) if (page.state.value === 'asleep' && !isCovered(page)) void loadPage(page)
  if (isInFront && top.component.value) top.show()
}

async function opened(page: Page): Promise<Page> {
  await page.arrived
  return page
}

/**
 * Opens a page over the current one, or switches to it if it is a tab. Resolves when the page stands. `isFromOutside`
 * must be true for an address that a link has brought.
 */
export async function navigateTo(address: string, isFromOutside = false): Promise<Page> {
  if (findRoute(address)?.meta?.isTabBar) return switchTab(address, isFromOutside)
  const isSecondTap =
    lastOpening.address === address && currentPage().address === address && Date.now() - lastOpening.time < DOUBLE_TAP
  if (isSecondTap) return opened(currentPage())
  lastOpening = { address, time: Date.now() }
  const page = create(address, isFromOutside)
  stack.push(page)
  reveal()
  historyGrew()
  return opened(page)
}

/** Opens a page in place of the one on top, or of as many as `replaced` says. */
export async function redirectTo(address: string, replaced = 1, isFromOutside = false): Promise<Page> {
  if (findRoute(address)?.meta?.isTabBar) return switchTab(address, isFromOutside)
  const page = create(address, isFromOutside)
  for (const old of stack.splice(-replaced, replaced, page).reverse()) close(old)
  reveal()
  // A new history entry, so that the browser's «forward» can't lead to the pages that were closed.
  if (replaced > 1 && stack.length > 1) historyGrew()
  else historyChanged()
  return opened(page)
}

/** Changes a page's address without opening anything, so that a reload shows what the page shows now. */
export function readdress(page: Page, address: string): void {
  page.address = address
  historyChanged()
}

/**
 * Closes all pages over the tabs and shows one tab. A tab that was open before is as it was left, and hears of a new
 * query by the message `opened` from its opener.
 */
export async function switchTab(address: string, isFromOutside = false): Promise<Page> {
  const route = findRoute(address)
  if (!route?.meta?.isTabBar) throw new Error(`${address} is no tab`)
  const left = livingPages.find((living) => living.route === route)
  if (address !== route.path) left?.channel.emit('opened', splitAddress(address).query)
  const page = left ?? create(address, isFromOutside)
  for (const old of [...stack].reverse()) if (!old.route.meta?.isTabBar) close(old)
  stack.splice(0, stack.length, page)
  reveal()
  historyChanged()
  return opened(page)
}

/** Closes all pages, the tabs too, and opens one page. */
export async function reLaunch(address: string, isFromOutside = false): Promise<Page> {
  const old = [...livingPages].reverse()
  const page = create(address, isFromOutside)
  old.forEach(close)
  stack.splice(0, stack.length, page)
  reveal()
  historyChanged()
  return opened(page)
}

function closeAbove(place: number) {
  for (const page of stack.splice(place + 1).reverse()) close(page)
  reveal()
  historyChanged()
}

/** Goes back by the app's own decision. The page on top may refuse. Resolves with whether pages were closed. */
export async function navigateBack(delta = 1): Promise<boolean> {
  if (currentPage().refusesBack('navigateBack')) return false
  return leave(delta, 'navigateBack')
}

function leave(delta: number, from: BackSource): boolean {
  if (stack.length > 1) {
    closeAbove(Math.max(0, stack.length - 1 - delta))
    return true
  }
  const isLast = currentPage().route.meta?.isQuit === true
  // A page that was opened by its address has no page below it, so the way back leads to the home tab.
  if (!isLast) void switchTab(homePath)
  else if (from === 'backbutton') quitApp()
  return !isLast
}

/**
 * Goes back because the user wants it: by the bar's button, the phone's key or a swipe. Sheets and dialogs over the
 * page close first.
 */
export function back(): void {
  if (closeTopLayer() || currentPage().refusesBack('backbutton')) return
  leave(1, 'backbutton')
}

function browserWentBack(place: number) {
  if (closeTopLayer() || currentPage().refusesBack('backbutton')) return historyChanged()
  closeAbove(place)
}

function browserOpened(visits: Visit[]) {
  const { address, isFromOutside } = visits[0]!
  if (findRoute(address)?.meta?.isTabBar) return void switchTab(address, isFromOutside)
  if (visits.every(isKnown)) stack.push(...visits.map(recreate))
  reveal()
  historyChanged()
}

/** Opens the page that the address bar names, with the pages that lay below it, or else the entry page. */
export function startNavigation(start: Start): void {
  app = start
  const remembered = startHistory({
    stack: () => stack.map(({ address, isFromOutside }) => ({ address, isFromOutside })),
    back: browserWentBack,
    open: browserOpened,
  }).filter(isKnown)
  stack.push(...(remembered.length > 0 ? remembered.map(recreate) : [create(entryPath)]))
  reveal()
  historyChanged()
  onBackKey(back)
  onAppShow(() => {
    isInFront = true
    tryAgain()
    if (currentPage().component.value) currentPage().show()
  })
  onAppHide(() => {
    isInFront = false
    currentPage().hide()
  })
}
