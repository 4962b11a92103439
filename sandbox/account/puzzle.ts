import { randomInt } from 'node:crypto'
import { Resvg } from '@resvg/resvg-js'

const WIDTH = 600
const HEIGHT = 300
const PIECE = 112
/** The px of the picture by which the piece may miss the gap. */
const TOLERANCE = 12

/** The piece: a square with a knob above and one at its right, PIECE wide and high. */
const SHAPE = 'M2 24H30A16 16 0 1 1 58 24H88V54A16 16 0 1 1 88 82V110H2Z'
const SKIES = ['#FFF7D1', '#DCEBF5', '#E6F2E1', '#F8E3DA']
const WALLS = ['#FFFFFF', '#FFD102', '#F2B8A0', '#A9CFE4', '#B9D9B0']

const oneOf = (list: string[]) => list[randomInt(list.length)]!

function house(x: number): string {
  const [width, height] = [randomInt(50, 90), randomInt(70, 190)]
  const top = 240 - height
  const windows = Array.from(
    { length: Math.floor((height - 20) / 30) },
    (_, row) => `M${x + 12} ${top + 20 + row * 30}h${width - 24}`,
  )
  return `<path d="M${x} 240V${top}h${width}v${height}" fill="${oneOf(WALLS)}"/><path d="${windows.join('')}"/>`
}

/** Draws another street at each call. */
function street(): string {
  const houses = Array.from({ length: 8 }, (_, place) => house(place * 75 + randomInt(-10, 10)))
  const taxi = randomInt(60, 440)
  return `
    <path d="M0 0H${WIDTH}V${HEIGHT}H0Z" fill="${oneOf(SKIES)}" stroke="none"/>
    <circle cx="${randomInt(60, 540)}" cy="${randomInt(30, 70)}" r="26" fill="#FFD102"/>
    ${houses.join('')}
    <path d="M0 240H${WIDTH}V${HEIGHT}H0Z" fill="#D5D5D5"/>
    <g transform="translate(${taxi} 196)"><path d="M16 34 34 8H82L102 34Z" fill="#fff"/><path d="M0 66V44Q0 34 10 34H112Q126 34 126 50V66Z" fill="#FFD102"/><circle cx="30" cy="66" r="12" fill="#fff"/><circle cx="96" cy="66" r="12" fill="#fff"/></g>`
}

function png(width: number, height: number, content: string): string {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" fill="none" stroke="#1A1A1A" stroke-width="4" stroke-linejoin="round">${content}</svg>`
  return new Resvg(svg, { font: { loadSystemFonts: false } }).render().asPng().toString('base64')
}

/** A picture with a gap and the piece that was cut from it; `gap` is where the piece's left edge belongs. */
export function drawPuzzle() {
  const picture = street()
  const [gap, yposition] = [randomInt(150, WIDTH - PIECE - 20), randomInt(20, HEIGHT - PIECE - 20)]
  const hole = `<path transform="translate(${gap} ${yposition})" d="${SHAPE}" fill="#1A1A1A" fill-opacity="0.6" stroke="#fff"/>`
  const piece = `<clipPath id="piece"><path d="${SHAPE}"/></clipPath><g clip-path="url(#piece)"><g transform="translate(${-gap} ${-yposition})">${picture}</g></g><path d="${SHAPE}" stroke="#fff"/>`
  return {
    gap,
    image: {
      srcImage: png(WIDTH, HEIGHT, picture + hole),
      cutImage: png(PIECE, PIECE, piece),
      srcImageWidth: WIDTH,
      srcImageHeight: HEIGHT,
      cutImageWidth: PIECE,
      cutImageHeight: PIECE,
      xposition: 0,
      yposition,
    },
  }
}

export const fits = (x: unknown, gap: number) => Math.abs(Number(x) - gap) <= TOLERANCE
