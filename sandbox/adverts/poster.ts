const drawings = import.meta.glob<string>('../../pictures/static/sandbox/{launch,popup,banner,float}/*.svg', {
  eager: true,
  query: '?raw',
  import: 'default',
})

export type Words = [chinese: string, english: string]

/**
 * The field of the words as x, y, width and height, the size of the words, and the distance that the drawing moves to
 * make room.
 */
type Layout = { field: [number, number, number, number]; size: number; shift?: [number, number] }

/** The layouts by the drawing's width and height. */
const LAYOUTS: Record<string, Layout> = {
  '750 1624': { field: [75, 1190, 600, 230], size: 64 },
  '710 946': { field: [55, 690, 600, 200], size: 60 },
  '710 480': { field: [55, 320, 600, 136], size: 44 },
  '710 240': { field: [-40, 0, 420, 240], size: 40, shift: [190, 0] },
  '710 160': { field: [-40, 0, 380, 160], size: 36, shift: [190, 0] },
  '750 180': { field: [-40, 0, 420, 180], size: 36, shift: [190, 0] },
  '680 80': { field: [-40, 0, 560, 80], size: 26, shift: [260, 0] },
  '345 500': { field: [16, 350, 313, 126], size: 34 },
  '345 240': { field: [-20, 156, 385, 104], size: 30, shift: [0, -38] },
  '140 140': { field: [4, 82, 132, 55], size: 22 },
}

const CARD = 'rx="24" fill="#fff" stroke="#1A1A1A"'
const BAND = 'fill="#FFF7D1"'
export const FONT = "-apple-system, Roboto, 'PingFang TC', 'Noto Sans CJK TC', sans-serif"

/** A drawing with a headline. The browser sets the letters, so the server needs no font. */
export function poster(name: string, [chinese, english]: Words): string {
  const drawing = drawings[`../../pictures/static/sandbox/${name}.svg`]!
  const [, head, sizes, body] = /^(<svg[^>]*viewBox="0 0 (\d+ \d+)"[^>]*>)([\s\S]*)<\/svg>/.exec(drawing)!
  const { field, size, shift = [0, 0] } = LAYOUTS[sizes!]!
  const [fullWidth, fullHeight] = sizes!.split(' ').map(Number) as [number, number]
  const [x, y, width, height] = field
  // A field may reach over the poster's edge. The words stand in the middle of its visible part.
  const middle = (Math.max(x, 0) + Math.min(x + width, fullWidth)) / 2
  const line = (y + Math.min(y + height, fullHeight)) / 2
  const small = Math.max(size * 0.56, 17)
  return `${head}<g transform="translate(${shift.join(' ')})">${body}</g>
<g stroke="none" text-anchor="middle" font-family="${FONT}">
<rect x="${x}" y="${y}" width="${width}" height="${height}" ${x < 0 ? BAND : CARD}/>
<text x="${middle}" y="${line}" font-size="${size}" font-weight="700" fill="#1A1A1A">${chinese}</text>
<text x="${middle}" y="${line + small * 1.3 + (size - 22) * 0.3}" font-size="${small}" fill="#1A1A1A">${english}</text>
</g></svg>`
}
