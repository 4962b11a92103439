/*
 * Puts the whole sandbox together as one Hono app. The routes of all businesses are pooled, sorted
 * and registered behind the middleware, which runs in the order written: CORS, world, date,
 * faults, ticks. The ticks come before the handler, so an answer already shows what time has
 * changed.
 */
import { Hono } from 'hono'
import { cors } from 'hono/cors'
import type { Business } from './business'
import { toldTime } from './clock'
import { faults } from './faults'
import { steering } from './steering/steering'
import { inWorld } from './world'

const businesses = Object.values(import.meta.glob<Business>('./*/index.ts', { eager: true, import: 'default' }))

/**
 * Registers the calls on an app of their own just to read its routes back. `flat` lets `calls` be
 * one function or a list.
 */
function routesOf({ calls = [] }: Business) {
  const api = new Hono()
  for (const answer of [calls].flat()) answer(api)
  return api.routes
}

/** "/order/payConfig" comes before "/order/:id", which would answer it too, and "*" last of all. */
const rank = (path: string) => path.replace(/^\/?\*/, '~').replace(/[:*]/g, '~')
/**
 * Hono tries handlers in the order of registration. `~` sorts after letters and digits, so
 * `/order/~id` lands behind `/order/payConfig`.
 */
const routes = [steering(businesses), ...businesses]
  .flatMap(routesOf)
  .sort((one, other) => (rank(one.path) < rank(other.path) ? -1 : 1))

export const sandbox = new Hono()
sandbox.use(
  cors({
    origin: (origin) => origin,
    credentials: true,
    allowHeaders: ['*', 'authorization', 'content-type'],
    exposeHeaders: ['Date'],
  }),
)
sandbox.use(inWorld)
sandbox.use(async (context, next) => {
  await next()
  context.header('Date', new Date(toldTime()).toUTCString())
})
sandbox.use(faults)
sandbox.use((_, next) => {
  for (const { tick } of businesses) tick?.()
  return next()
})
for (const { method, path, handler } of routes) sandbox.on(method, path, handler)
