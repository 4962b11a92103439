/**
 * Makes the icon font from the drawings in src/common/font/glyphs and the code points in iconfont.css beside them.
 * Ink is added, white is cut out. After a change: node scripts/font.mjs
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import PathKitInit from 'pathkit-wasm/bin/pathkit.js'
import svg2ttf from 'svg2ttf'
import svgpath from 'svgpath'
import ttf2woff from 'ttf2woff'
import { compress } from 'wawoff2'

const FOLDER = new URL('../src/common/font/', import.meta.url)
const FIELD = 48
const EM = 960
/** The field of a glyph is as large as a Chinese character, so that both stand on one line. */
const ASCENT = 845
/** The size at which glyphs are worked on. Curves are cut as finely as their size asks for. */
const SMALL = 1 / 16

const wasmBinary = readFileSync(createRequire(import.meta.url).resolve('pathkit-wasm/bin/pathkit.wasm'))
const PathKit = await PathKitInit({ wasmBinary })

const attribute = (tag, name) => tag.match(new RegExp(`\\s${name}="([^"]*)"`))?.[1]

/** The outline of all strokes and filled shapes of a drawing. */
function outline(svg) {
  const [root, ...shapes] = svg.match(/<(?!\/)[^>]+>/g)
  const glyph = PathKit.NewPath()
  for (const shape of shapes) {
    const d = attribute(shape, 'd')
    if (!shape.startsWith('<path') || !d) throw new Error(`Only paths can become glyphs, not ${shape}`)
    const width = Number(attribute(shape, 'stroke-width') ?? attribute(root, 'stroke-width'))
    const line = PathKit.FromSVGString(d).stroke({
      width,
      join: PathKit.StrokeJoin.ROUND,
      cap: PathKit.StrokeCap.ROUND,
    })
    if (attribute(shape, 'fill')) line.op(PathKit.FromSVGString(d), PathKit.PathOp.UNION)
    glyph.op(line, attribute(shape, 'stroke') === '#fff' ? PathKit.PathOp.DIFFERENCE : PathKit.PathOp.UNION)
  }
  return glyph.transform(SMALL, 0, 0, 0, SMALL, 0, 0, 0, 1).toSVGString()
}

/** Fonts fill by direction: a contour inside an odd number of others is a hole, and must run the other way. */
function turnHoles(d) {
  const contours = d.match(/M[^M]+/g).map((contour) => {
    const points = []
    svgpath(contour)
      .unshort()
      .iterate(([command, ...numbers]) => void (command !== 'Z' && points.push({ command, numbers })))
    return points
  })
  const corners = contours.map((contour) => contour.map(({ numbers }) => numbers.slice(-2)))
  return contours
    .map((contour, index) => {
      const depth = corners.filter((other, at) => at !== index && contains(other, corners[index][0])).length
      return area(corners[index]) > 0 === (depth % 2 === 0) ? write(contour) : write(reverse(contour))
    })
    .join('')
}

const edges = (points) => points.map((point, index) => [point, points[(index + 1) % points.length]])
const area = (points) => edges(points).reduce((sum, [[x1, y1], [x2, y2]]) => sum + x1 * y2 - x2 * y1, 0)
const contains = (points, [x, y]) =>
  edges(points).filter(([[x1, y1], [x2, y2]]) => y1 > y !== y2 > y && x < x1 + ((y - y1) / (y2 - y1)) * (x2 - x1))
    .length %
    2 ===
  1
const write = (contour) => `${contour.map(({ command, numbers }) => command + numbers.join(' ')).join('')}Z`

function reverse(contour) {
  const ends = contour.map(({ numbers }) => numbers.slice(-2))
  const back = contour.slice(1).map(({ command, numbers }, index) => {
    const controls = numbers.slice(0, -2)
    const turned = controls.length === 4 ? [...controls.slice(2), ...controls.slice(0, 2)] : controls
    return { command, numbers: [...turned, ...ends[index]] }
  })
  return [{ command: 'M', numbers: ends.at(-1) }, ...back.reverse()]
}

const styles = readFileSync(new URL('iconfont.css', FOLDER), 'utf8')
const glyphs = [...styles.matchAll(/\.icon-([\w-]+)::before \{ content: '\\(\w+)'/g)].map(([, name, code]) => {
  const drawing = readFileSync(new URL(`glyphs/${name}.svg`, FOLDER), 'utf8')
  const scale = EM / FIELD / SMALL
  const d = svgpath(turnHoles(outline(drawing)))
    .scale(scale, -scale)
    .translate(0, ASCENT)
    .round(0)
    .toString()
  return `<glyph glyph-name="${name}" unicode="&#x${code};" d="${d}"/>`
})

const font = `<svg xmlns="http://www.w3.org/2000/svg"><defs><font id="iconfont" horiz-adv-x="${EM}">
<font-face font-family="iconfont" units-per-em="${EM}" ascent="${ASCENT}" descent="${ASCENT - EM}"/>
<missing-glyph/>${glyphs.join('')}</font></defs></svg>`
const ttf = Buffer.from(svg2ttf(font, { ts: 0, description: 'Icons of the app', url: ' ' }).buffer)
writeFileSync(new URL('iconfont.ttf', FOLDER), ttf)
writeFileSync(new URL('iconfont.woff', FOLDER), ttf2woff(ttf))
writeFileSync(new URL('iconfont.woff2', FOLDER), await compress(ttf))
console.log(`${glyphs.length} glyphs, ${ttf.length} bytes`)
