import type { Page } from '@playwright/test'
import type { Leg } from './plan'

export const PAGES = {
  map: '/pages/travel/index',
  secondMap: '/pages/travel/macao',
  search: '/pages/travel/siteSelect/siteSelect',
  ahead: '/pagesTravel/pages/travel/bookService',
  plan: '/pagesTravel/pages/travel/linePlan',
  car: '/pages/travel/confirmCar/momentCar',
  rider: '/pages/travel/confirmCar/vicariousCall',
  ride: '/pages/order/call/callDetails',
  cashier: '/pages/order/paymentOrder',
  orders: '/pages/order/index',
}

export type Control = { name: string; x: number; y: number; isChosen: boolean }

/** All that a passenger sees at one look. */
export type Sight = {
  path: string
  address: string
  text: string
  /** The text of the topmost dialog, if one is open. */
  dialog?: string
  /** Another app, or the phone itself, has the screen. */
  isAway: boolean
  /** The loading indicator turns, or something else keeps every tap from the page. */
  isWaiting: boolean
  toast: string
  /** The text in the search field. */
  typed?: string
  /** The controls that a finger would reach. */
  controls: Control[]
  /** The names of the map's markers, also of those out of sight. */
  markers: string[]
}

/** Runs in the page. */
function read(): Sight {
  const all = (selector: string, root: ParentNode = document) => [...root.querySelectorAll<HTMLElement>(selector)]
  const shown = (selector: string) => all(selector).filter((element) => element.checkVisibility())
  const nameOf = (element: HTMLElement) => (element.ariaLabel ?? element.innerText).replace(/\s+/g, ' ').trim()
  const phone = document.querySelector('stand-in-phone')?.shadowRoot
  const frame = shown('.page-frame').at(-1)

  function controlOf(element: HTMLElement): Control[] {
    const face = element.querySelector('.marker-callout') ?? element
    const { left, top, width, height } = face.getBoundingClientRect()
    const [x, y] = [left + width / 2, top + height / 2]
    if (!width || !element.contains((phone ?? document).elementFromPoint(x, y))) return []
    const name = phone ? (element as HTMLButtonElement).value : nameOf(element)
    return [{ name, x, y, isChosen: element.matches('[aria-checked=true], [aria-selected=true], :has(:checked)') }]
  }

  return {
    path: frame?.dataset.path ?? '',
    address: decodeURIComponent(location.hash),
    text: frame?.innerText.replace(/\s+/g, ' ') ?? '',
    dialog: shown('[role=dialog]:not([aria-hidden])').map(nameOf).at(-1),
    isAway: Boolean(phone),
    isWaiting: !frame || shown('.toast-layer.masks, .toast .spinner, .page-frame:not([inert]) main[inert]').length > 0,
    toast: document.querySelector('.toast-layer')?.textContent ?? '',
    typed: frame?.querySelector<HTMLInputElement>('input[type=search]')?.value,
    controls: all('button, label, [role=button], [role=radio], [role=tab]', phone ?? document).flatMap(controlOf),
    markers: frame ? all('button.map-marker', frame).map(nameOf) : [],
  }
}

export const look = (page: Page) => page.evaluate(read)

/** The words by which the ride's page shows the part of the ride. */
const RIDE_LEGS: [Leg, RegExp][] = [
  ['finding', /正在為您尋找車輛/],
  ['pick-up', /電話暢通|不方便接聽電話/],
  ['on the way', /前往目的地/],
  ['fare', /請支付行程費用/],
  ['finished', /匿名評價|查看評價/],
]
export const rideLegOf = ({ text }: Sight) => RIDE_LEGS.find(([, words]) => words.test(text))?.[0]

export function legOf(sight: Sight): Leg | undefined {
  const { path, text, dialog, isAway, isWaiting } = sight
  if (path === PAGES.map) return 'map'
  if (path === PAGES.search) return 'search'
  if (path === PAGES.plan) return text.includes('確認呼叫') ? 'plan' : 'calling'
  if (path === PAGES.ride) return dialog === '匿名評價' ? 'rating' : rideLegOf(sight)
  if (path !== PAGES.cashier) return
  if (isAway) return 'bank'
  if (text.includes('支付成功')) return 'paid'
  return isWaiting || !text.includes('確認支付') ? 'paying' : 'cashier'
}

export type Route = { from?: string; to?: string }

/** The two places on the route plan. */
export function routeOf({ markers }: Sight): Route {
  const after = (label: string) => markers.find((name) => name.startsWith(label))?.slice(label.length)
  return { from: after('更改上車地點：'), to: after('更改目的地：') }
}
