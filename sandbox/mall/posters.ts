/*
 * Draws the long pictures of a product page as SVG, from the one drawing that a product has.
 * `postersOf` gives the addresses, and the route in `posterCalls` answers them by finding the
 * product, then its drawing, then the function in `POSTERS` that fits the file name. The names in
 * both places must therefore stay the same.
 */
import { FONT } from '../adverts/poster'
import type { Calls } from '../business'
import { type Product, productOf } from './catalogue'

/**
 * Holds the text of the drawings by path. The keys are the relative paths as written here, so the
 * lookup in `posterCalls` must build the same prefix.
 */
const drawings = import.meta.glob<string>('../../pictures/static/sandbox/mall/*.svg', {
  eager: true,
  query: '?raw',
  import: 'default',
})

/**
 * Text is anchored in the middle, so an `x` of 375 centres it on the width of 750.
 */
const svg = (height: number, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="${height}" viewBox="0 0 750 ${height}" font-family="${FONT}" text-anchor="middle" fill="#1A1A1A">${content}</svg>`

/**
 * Gives a drawing a new place and size inside a poster. `part` is the cut-out to show: '50 66 140
 * 140' enlarges a square of 140 to 750. The drawing must have width, height and viewBox in this
 * order, otherwise it stays unchanged.
 */
const placed = (drawing: string, place: string, part = '0 0 240 240') =>
  drawing.replace(/width="\d+" height="\d+" viewBox="[^"]+"/, `${place} viewBox="${part}"`)

/**
 * Takes the first hex fill in the drawing as its background, so that the poster continues it
 * without an edge. A drawing needs at least one such fill.
 */
const groundOf = (drawing: string) => `<rect width="100%" height="100%" fill="${/fill="(#\w+)"/.exec(drawing)![1]}"/>`

/**
 * Three columns fit: their centres are 240 apart, at 135, 375 and 615.
 */
const PROMISES = [
  ['即日備貨', 'Packed today'],
  ['妥善包裝', 'Wrapped with care'],
  ['售後無憂', 'Easy returns'],
]

/** The posters that a merchant makes from a product's only drawing. */
const POSTERS: Record<string, (product: Product, drawing: string) => string> = {
  'close.svg': (_, drawing) => svg(750, placed(drawing, 'width="750" height="750"', '50 66 140 140')),
  'story.svg': ({ name, slogan }, drawing) =>
    svg(
      940,
      `${groundOf(drawing)}${placed(drawing, 'y="190" width="750" height="750"')}
<text x="375" y="120" font-size="50" font-weight="700">${slogan}</text>
<text x="375" y="180" font-size="28" fill="#4D4D4D">${name.split('（')[0]}</text>`,
    ),
  'promises.svg': () =>
    svg(
      300,
      `<rect width="100%" height="100%" fill="#fff"/>${PROMISES.map(
        ([chinese, english], at) => `<g transform="translate(${135 + at * 240} 100)">
<circle r="42" fill="#FFD102"/><path d="M-17 1l12 12 22-24" fill="none" stroke="#1A1A1A" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>
<text y="98" font-size="32" font-weight="700">${chinese}</text><text y="134" font-size="22" fill="#4D4D4D">${english}</text></g>`,
      ).join('')}`,
    ),
}

/** The posters of a product. A product without a drawing has none. */
export const postersOf = ({ id, pictures }: Product, ...names: ('close' | 'story' | 'promises')[]) =>
  pictures.length ? names.map((name) => `/sandbox/goods-posters/${id}/${name}.svg`) : []

export const posterCalls: Calls = (api) => {
  api.get('/sandbox/goods-posters/:id/:file', (context) => {
    const product = productOf(context.req.param('id'))
    // An unknown product leads to a key that no drawing has, and so to a 404. Only drawings in
    // `mall/` are loaded, so a picture's name must begin with that folder.
    const drawing = drawings[`../../pictures/static/sandbox/${product?.pictures[0]}.svg`]
    const poster = product && drawing && POSTERS[context.req.param('file')]?.(product, drawing)
    return poster ? context.body(poster, 200, { 'content-type': 'image/svg+xml' }) : context.notFound()
  })
}
