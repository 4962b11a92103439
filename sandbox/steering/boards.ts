/*
 * Turns what the businesses declare into calls that show the boards, set a switch, press a button
 * or read one list. Things are found by name across all businesses and the first match wins, so a
 * name must be unique within its kind.
 */
import type { Business, Calls } from '../business'
import { lastPassenger } from '../passengers'
import { bodyOf, ok, refuse } from '../reply'

const named = <Thing extends { name: string }>(things: Thing[], name: string) =>
  things.find((thing) => thing.name === name)

const LAST = 1000
/**
 * A business without a `place` counts as 1000 and follows those with a smaller one; equal places
 * are ordered by title.
 */
const inOrder = (one: Business, other: Business) =>
  (one.place ?? LAST) - (other.place ?? LAST) || one.title.localeCompare(other.title)

/**
 * `label()` and `lines()` run for each request, so a board shows the present state. Functions such
 * as `press` are left out, as JSON can't carry them.
 */
function boardOf({ title, switches = [], buttons = [], lists = [] }: Business) {
  return {
    title,
    switches: switches.map(({ name, title, labels, label }) => ({ name, title, labels, label: label() })),
    buttons: buttons.map(({ name, title }) => ({ name, title })),
    lists: lists.map(({ title, lines }) => ({ title, lines: lines() })),
  }
}

/** The switches, buttons and lists that the businesses declare, for the steering page and for tests. */
export const boards =
  (businesses: Business[]): Calls =>
  (api) => {
    const switches = businesses.flatMap((business) => business.switches ?? [])
    const buttons = businesses.flatMap((business) => business.buttons ?? [])
    const lists = businesses.flatMap((business) => business.lists ?? [])

    // `filter` makes a new array, so sorting it leaves the caller's order alone. A business that
    // has calls only gets no board.
    const shown = businesses.filter((one) => one.switches || one.buttons || one.lists).sort(inOrder)

    api.get('/sandbox/boards', (context) => ok(context, shown.map(boardOf)))
    api.put('/sandbox/switches/:name', async (context) => {
      const found = named(switches, context.req.param('name'))
      const { label = '' } = await bodyOf<{ label: string }>(context)
      if (!found?.labels.includes(label)) return refuse(context, 'There is no such switch or option.')
      found.set(label)
      return ok(context)
    })
    api.post('/sandbox/buttons/:name', async (context) => {
      const found = named(buttons, context.req.param('name'))
      const passenger = lastPassenger()
      if (!found) return refuse(context, 'There is no such button.')
      if (!passenger) return refuse(context, 'Sign in first: this is done for a passenger.')
      // What `press` returns becomes the answer's data. The steering page opens it as a page of
      // the app; a button that returns nothing opens none.
      return ok(context, await found.press(passenger, context))
    })
    api.get('/sandbox/lists/:name', (context) => {
      const found = named(lists, context.req.param('name'))
      return found ? ok(context, found.lines()) : refuse(context, 'There is no such list.')
    })
  }
