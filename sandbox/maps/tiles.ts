import { compress } from 'hono/compress'
import type { Calls } from '../business'
import { isLanguage } from '../city/labels'
import { drawTile } from '../city/tile'

const DAY = 86_400
/** The number of tiles that are remembered, about 40 MB at most. */
const REMEMBERED = 2000
const drawn = new Map<string, string>()

function tileOf(address: string): string | undefined {
  const known = drawn.get(address)
  if (known) return known
  const [, language = '', ...numbers] = /^([\w-]+)\/(\d{1,2})\/(\d+)\/(\d+)\.svg$/.exec(address) ?? []
  const [zoom = -1, column = -1, row = -1] = numbers.map(Number)
  if (!isLanguage(language) || zoom < 0 || zoom > 20 || Math.max(column, row) >= 2 ** zoom) return undefined
  // A tile is twice as wide as usual, so it is drawn at the next scale.
  const tile = drawTile(language, zoom + 1, column, row)
  if (drawn.size >= REMEMBERED) drawn.clear()
  drawn.set(address, tile)
  return tile
}

/** The base map, drawn from the city's outline. */
export const tileCalls: Calls = (api) => {
  api.use('/tiles/*', compress())
  api.get('/tiles/*', (context) => {
    const tile = tileOf(context.req.path.slice('/tiles/'.length))
    if (!tile) return context.notFound()
    return context.body(tile, 200, { 'content-type': 'image/svg+xml', 'cache-control': `public, max-age=${DAY}` })
  })
}
