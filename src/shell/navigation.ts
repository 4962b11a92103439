import type { Component } from 'vue'
import { shallowReactive } from 'vue'
import { onAppHide, onAppShow, onBackKey, quitApp } from '@/platform/app'
import { actionSheet } from './actionSheet'
import { closeTopLayer } from './back'
import { type Visit, historyChanged, historyGrew, startHistory } from './history'
import { breakOffFiles, keepTrying, renewApp, tryAgain } from './late'
import { hideLoading } from './loading'
import { Page, type PageState } from './page'
import { entryPath, findRoute, homePath } from './routes'
import type { BackSource } from './surface'

export { pageUrl } from './address'

type ScreenFile = () => Promise<unknown>
type Start = {
  /** The component of the entry page, which is there from the start. */
  entry?: Component
  /** Files of pages and popup windows by their place in the source, among them that of a path. */
  screens: (path: string) => Promise<Record<string, ScreenFile>>
  /** What a page or popup window needs beside its file, by its path. */
  besideScreen: (path: string) => Promise<unknown>
}

/** A second tap on the same row within this time opens nothing new. */
const DOUBLE_TAP = 500
/** Milliseconds without its file after which a page shows an indicator, and after which it offers to try again. */
const MOMENT = 1000
const PATIENCE = 12_000

/** Every living page in the order of its opening: the stack, and the tabs that wait for their turn. */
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

/** Fetches the files of a page that is likely to be next; if they don't come, it asks for them itself. */
export const prepareScreen = (path: string): void => void loadScreen(path).catch(() => {})

function stand(page: Page, component: Component) {
  page.component.value = component
  if (page === currentPage() && isInFront) page.show()
  page.state.value = 'standing'
}

/** The longer a page waits for its file, the more it says about it. */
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
    onPause: () => (page.state.value = 'failed'),
  })
  if (component && !page.isClosed) stand(page, component)
}

/** The user wants a page's file to be tried again. */
export async function retryPage(page: Page): Promise<void> {
  beginWaiting(page, 'slow')
  const hangs = () => page.isFetching && !page.isClosed
  if (hangs()) await breakOffFiles(hangs)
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

/** Hides what was covered, shows what is on top, loads what is in sight and has slept since a reload. */
function reveal() {
  const top = currentPage()
  // A link or a message may bring another page while a sheet waits for its choice.
  actionSheet.value?.answer(-1)
  // What is waited for may never come, and belongs to the page that was left.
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
 * Opens a page over the current one. Resolves when it stands. The path of a tab switches to the tab.
 * Who opens an address that a link has brought says that it is from outside.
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

/** Opens a page in place of the one on top, or of so many. */
export async function redirectTo(address: string, replaced = 1, isFromOutside = false): Promise<Page> {
  if (findRoute(address)?.meta?.isTabBar) return switchTab(address, isFromOutside)
  const page = create(address, isFromOutside)
  for (const old of stack.splice(-replaced, replaced, page).reverse()) close(old)
  reveal()
  // A new entry ends the way forward to the pages that were closed.
  if (replaced > 1 && stack.length > 1) historyGrew()
  else historyChanged()
  return opened(page)
}

/** A page that has gone on to show something else keeps the address by which a reload finds it so. */
export function readdress(page: Page, address: string): void {
  page.address = address
  historyChanged()
}

/** Closes all pages over the tabs. A tab that was open before is as it was left. */
export async function switchTab(address: string, isFromOutside = false): Promise<Page> {
  const route = findRoute(address)
  if (!route?.meta?.isTabBar) throw new Error(`${address} is no tab`)
  const page = livingPages.find((living) => living.route === route) ?? create(address, isFromOutside)
  for (const old of [...stack].reverse()) if (!old.route.meta?.isTabBar) close(old)
  stack.splice(0, stack.length, page)
  reveal()
  historyChanged()
  return opened(page)
}

/** Closes everything, the tabs too, and opens one page. */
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

/** Goes back by the program's wish; the page on top may refuse. Resolves with whether pages were closed. */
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
  // A page that was opened by its address has nothing below it: the way back leads home.
  if (!isLast) void switchTab(homePath)
  else if (from === 'backbutton') quitApp()
  return !isLast
}

/** The user wants back: by the bar's button, the phone's key or a swipe. What lies over the page closes first. */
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

/** Opens the page that the address bar names, with those that lay below it, or the entry page. */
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
