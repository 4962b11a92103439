import { readFileSync } from 'node:fs'
import { Resvg } from '@resvg/resvg-js'
import { PNG } from 'pngjs'

const LOGO = readFileSync('pictures/static/images/person/logo.svg', 'utf8')
const TILE = /<rect width="200"[^>]*fill="(#\w+)"[^>]*>/
export const GROUND = TILE.exec(LOGO)![1]!

type Look = {
  /** The share of the picture's shorter side that the logo takes. */
  share: number
  /** The colour around the logo. Without one the picture is clear there. */
  ground?: string
  logo: string
}

const taxi = LOGO.replace(TILE, '')

const LOOKS = {
  tile: { share: 1, logo: LOGO },
  round: { share: 1, logo: LOGO.replace(/rx="\d+"/, 'rx="100"') },
  /** Android cuts its own shape out of the picture's middle. */
  foreground: { share: 0.62, logo: taxi },
  /** An iPhone rounds the corners itself. */
  square: { share: 1, ground: GROUND, logo: taxi },
  status: { share: 1.4, logo: taxi.replace(/fill="#fff"/g, '').replace(/stroke="#\w+"/, 'stroke="#fff"') },
  splash: { share: 0.14, ground: '#FFFFFF', logo: LOGO },
} satisfies Record<string, Look>

export function icon(look: keyof typeof LOOKS, width: number, height = width): Buffer {
  const { share, ground, logo }: Look = LOOKS[look]
  const side = Math.min(width, height) * share
  const place = `translate(${(width - side) / 2} ${(height - side) / 2}) scale(${side / 200})`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><g transform="${place}">${logo}</g></svg>`
  const png = new Resvg(svg, { background: ground, font: { loadSystemFonts: false } }).render().asPng()
  // The App Store refuses an icon with an alpha channel, even an unused one.
  return look === 'square' ? PNG.sync.write(PNG.sync.read(png), { colorType: 2 }) : png
}

/** The app's logo in the size of a picture of the template, which it replaces. */
export function iconLike(file: string, look: keyof typeof LOOKS): Buffer {
  const header = readFileSync(file)
  return icon(look, header.readUInt32BE(16), header.readUInt32BE(20))
}
