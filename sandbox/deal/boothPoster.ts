/*
 * Builds a poster as SVG text by nesting a deal's raw drawing inside an outer SVG and setting two
 * lines of words on a ground of the drawing's own colour.
 */
import { FONT, type Words } from '../adverts/poster'

const drawings = import.meta.glob<string>('../../pictures/static/sandbox/deal/*.svg', {
  eager: true,
  query: '?raw',
  import: 'default',
})

/**
 * A deal's square drawing with a headline, in any size. The words stand beside the drawing, or under it if the poster
 * is narrow.
 */
export function boothPoster(name: string, [chinese, english]: Words, width: number, height: number): string {
  const drawing = drawings[`../../pictures/static/sandbox/deal/${name}.svg`]!
  // The first hex fill in the drawing colours the whole poster, so the two blend. An unknown name
  // or a drawing without such a fill throws here.
  const ground = /fill="(#\w+)"/.exec(drawing)![1]
  const isNarrow = width < 2 * height
  const side = isNarrow ? height * 0.6 : height * 0.9
  // At 710 by 240 the drawing's side is 216 and the type min(48, 77.2) = 48. At 240 by 160 the
  // poster is narrow: side 96, type 26.
  const size = isNarrow ? 26 : Math.min(height * 0.2, (width - side) / 6.4)
  const [left, top] = isNarrow ? [(width - side) / 2, 0] : [width - side - width * 0.03, (height - side) / 2]
  const [x, y] = isNarrow ? [width / 2, side + 24] : [left / 2 + 6, height / 2]
  const placed = drawing.replace(/width="\d+" height="\d+"/, `x="${left}" y="${top}" width="${side}" height="${side}"`)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">
<rect width="100%" height="100%" fill="${ground}"/>${placed}
<g text-anchor="middle" font-family="${FONT}" fill="#1A1A1A">
<text x="${x}" y="${y}" font-size="${size}" font-weight="700">${chinese}</text>
<text x="${x}" y="${y + size * 0.95}" font-size="${Math.max(size * 0.56, 18)}">${english}</text>
</g></svg>`
}
