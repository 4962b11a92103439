import { Hono } from 'hono'
import { cors } from 'hono/cors'
import { faults } from './faults'
import { inWorld } from './world'

/** A family answers one group of the operator's calls. Its file lies in families/ and is found by itself. */
export type Family = (api: Hono) => void

const families = import.meta.glob<Family>('./families/*.ts', { eager: true, import: 'default' })

export const sandbox = new Hono()
sandbox.use(
  cors({ origin: (origin) => origin, credentials: true, allowHeaders: ['*', 'authorization', 'content-type'] }),
)
sandbox.use(inWorld)
sandbox.use(faults)
for (const family of Object.values(families)) family(sandbox)
