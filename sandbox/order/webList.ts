/*
 * Renders a plain web page of a passenger's hire orders and serves it together with its script. A
 * request passes a check of the hostname, its token is turned into a passenger, and the orders are
 * filtered by the business named in the path before each becomes a block of HTML. The buttons do
 * nothing by themselves: they carry an address of the app in `data-url`, and the script asks the
 * app to go there.
 */
import { html } from 'hono/html'
import { pageUrl } from '../../src/shell/address'
import type { Calls } from '../business'
import { type Hire, cashierQueryOf, charterOrders } from '../charter/orders'
import { timeText } from '../clock'
import { type Customer, passengerByToken } from '../passengers'
import { type Order, isOpen, paidAmount } from './book'
import script from './webListPage.js?raw'

/** The kinds of hires, by the first part of the page's path. Other businesses keep no orders here. */
const HIRES: Record<string, Hire['subType'][]> = {
  charter: ['ONEWAY', 'CHARTER', 'CROSSBORDER'],
  transfer: ['TRANSFER'],
}

const button = (text: string, url: string) => html`<button data-url="${url}">${text}</button>`

function row(order: Order<Hire>) {
  const { number, createdAt, payment } = order
  const cashier = pageUrl('/pages/order/paymentOrder', cashierQueryOf(order))
  // The payment is looked at first, then whether the order is open, so "closed" is what remains
  // for an order that is neither. For an order that isn't open the last expression is false, which
  // hono's `html` leaves out, so no Pay button appears.
  return html`<h2>${number} · MOP ${paidAmount(order)}</h2>
    <p>${timeText(createdAt)} · ${payment ? 'paid' : isOpen(order) ? 'unpaid' : 'closed'}</p>
    ${isOpen(order) && button('Pay', cashier)}`
}

function ordersOf(business: string, passenger?: Customer) {
  if (!passenger) return button('Sign in', '/pages/login/index?url=/pages/order/index')
  // For `transfer` this keeps TRANSFER hires and drops a ONEWAY one. A business missing from HIRES
  // gives undefined here, so the filter drops every order and the page counts 0.
  const orders = charterOrders.of(passenger).filter(({ detail }) => HIRES[business]?.includes(detail.subType))
  return html`<p>Orders of ${passenger.name}: ${orders.length}</p>
    ${orders.map(row)}`
}

/**
 * The module script runs after the document is parsed, so it finds the buttons and the empty
 * `#check` paragraph that it fills in. The classic script in the head has run by then.
 */
const page = (business: string, passenger?: Customer) =>
  html`<!doctype html>
    <html lang="en">
      <head>
        <meta charset="utf-8" />
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <title>Orders</title>
        <link rel="stylesheet" href="/web-pages/page.css" />
        <script src="/web-pages/uni.js"></script>
      </head>
      <body>
        <h1>Web list: ${business}</h1>
        <p id="check"></p>
        ${ordersOf(business, passenger)}
        <script type="module" src="/web-pages/orders.js"></script>
      </body>
    </html>`

/**
 * The web page with the orders of a business that has no list in the app. The token in its address tells it who the
 * passenger is.
 */
export const webListCalls: Calls = (api) => {
  // The script was imported as text, so its type must be named here: browsers refuse a module
  // script that lacks a JavaScript type.
  api.get('/web-pages/orders.js', (context) => context.body(script, 200, { 'content-type': 'text/javascript' }))
  api.get('/:business/orders', (context, next) => {
    // The path pattern fits any two-part address that ends in `orders`, so other hosts are passed
    // on to the handlers after this one. `hostname` leaves out the port.
    if (new URL(context.req.url).hostname !== 'operator.localhost') return next()
    // A token that names nobody still gets a page, with a button to sign in instead of orders.
    return context.html(page(context.req.param('business'), passengerByToken(context.req.query('token') ?? '')))
  })
}
