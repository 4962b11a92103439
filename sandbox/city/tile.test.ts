/*
 * Checks the drawn map from outside, through label positions, SVG text and HTTP replies. The first
 * two tests compare labels in world pixels with what a tile shows or with their neighbours, and
 * the last one asks the tile route of a fresh Hono app.
 */
import { Hono } from 'hono'
import { expect, test } from 'vitest'
import { project } from '../../src/map/mercator'
import { tileCalls } from '../maps/tiles'
import { labelsAt } from './labels'
import { TILE_SIZE, drawTile } from './tile'

test('a name on the edge is whole: both tiles draw it, at the same place', () => {
  const halves = labelsAt('zh-Hant', 17).filter(
    ({ x, angle }) => angle === 0 && Math.abs(x - Math.round(x / TILE_SIZE) * TILE_SIZE) < 20,
  )
  expect(halves.length).toBeGreaterThan(0)
  for (const { text, x, y } of halves) {
    // A label at x 2565 has edge 5. Tile 4 draws it at 517 and tile 5 at 5, and adding 2048 or
    // 2560 gives 2565 again.
    const edge = Math.round(x / TILE_SIZE)
    const places = [edge - 1, edge].map((column) => {
      const [, left] =
        new RegExp(`<text x="([-\\d.]+)"[^>]*>${text}<`).exec(
          drawTile('zh-Hant', 17, column, Math.floor(y / TILE_SIZE)),
        ) ?? []
      // A tile that lacks the name leaves `left` undefined, so NaN fails the comparison below.
      return Number(left) + column * TILE_SIZE
    })
    expect(places[0]).toBeCloseTo(x, 0)
    expect(places[1]).toBeCloseTo(x, 0)
  }
})

test('no name covers another one', () => {
  for (const scale of [12, 15, 17, 19]) {
    const labels = labelsAt('en', scale).filter(({ angle }) => angle === 0)
    // The filter also finds the label itself at distance 0, so one result means no neighbour.
    for (const label of labels)
      expect(labels.filter(({ x, y }) => Math.hypot(x - label.x, y - label.y) < 12)).toEqual([label])
  }
})

test('the town is named in three languages; other addresses have no tile', async () => {
  const api = new Hono()
  tileCalls(api)
  const { x, y } = project({ latitude: 22.19057, longitude: 113.54481 }, 17)
  const place = `16/${Math.floor(x / TILE_SIZE)}/${Math.floor(y / TILE_SIZE)}`
  for (const [language, name] of [
    ['zh-Hant', '議事亭前地'],
    ['zh-Hans', '议事亭前地'],
    ['en', 'Senado Square'],
  ]) {
    expect(await (await api.request(`/tiles/${language}/${place}.svg`)).text()).toContain(`>${name}<`)
  }
  for (const address of [`pt/${place}.svg`, 'en/3/8/0.svg', 'en/16/1.svg', 'en/99/0/0.svg'])
    expect((await api.request(`/tiles/${address}`)).status).toBe(404)
})
