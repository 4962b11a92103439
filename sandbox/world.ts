import { AsyncLocalStorage } from 'node:async_hooks'
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import type { Context, MiddlewareHandler } from 'hono'
import { getCookie } from 'hono/cookie'

/**
 * A world is all that the back ends remember. People share the world "main", which outlasts restarts. A test asks for a
 * world of its own by the cookie or query "world", so that tests can run side by side.
 */
type World = { name: string; slices: Map<string, unknown> }

const FILE = '.sandbox/main.json'
/** Unit tests call the back ends too, but must leave nothing in the world of people. */
const isUnitTest = Boolean(process.env.VITEST)
const worlds = new Map<string, World>()
const current = new AsyncLocalStorage<World>()

function open(name: string): World {
  const known = worlds.get(name)
  if (known) return known
  const stored: [string, unknown][] =
    name === 'main' && !isUnitTest && existsSync(FILE) ? JSON.parse(readFileSync(FILE, 'utf8')) : []
  const world = { name, slices: new Map(stored) }
  worlds.set(name, world)
  return world
}

let saved = ''

function save(world: World) {
  if (world.name !== 'main' || isUnitTest) return
  const text = JSON.stringify([...world.slices])
  if (text === saved) return
  saved = text
  mkdirSync('.sandbox', { recursive: true })
  // Written to a draft first, so that a server that is stopped meanwhile doesn't leave half a world.
  const draft = `${FILE}.${process.pid}`
  writeFileSync(draft, text)
  renameSync(draft, FILE)
}

export const worldOf = (context: Context) => context.req.query('world') || getCookie(context, 'world')

export const inWorld: MiddlewareHandler = async (context, next) => {
  const world = open(worldOf(context) || 'main')
  await current.run(world, next)
  // Saved after every call, since some GETs pay and cancel too.
  save(world)
}

/** Plain data that one business remembers. `seed` makes them when a world first asks for them. */
export function slice<T extends object>(name: string, seed: () => T): () => T {
  return () => {
    const { slices } = current.getStore() ?? open('main')
    if (!slices.has(name)) slices.set(name, seed())
    return slices.get(name) as T
  }
}

/** Puts everything back to the first day. */
export function resetWorld() {
  const world = current.getStore() ?? open('main')
  world.slices.clear()
  save(world)
}
