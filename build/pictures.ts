import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { Resvg } from '@resvg/resvg-js'
import type { Connect, Plugin } from 'vite'

const TIMES = 3

/** The drawing behind a picture's address: /static/a.png is drawn in pictures/static/a.svg. */
export function drawingOf(root: string, address: string): string | null {
  const path = decodeURIComponent(address.split('?')[0] ?? '')
  if (!/^(\/pagesMall)?\/static\/[\w./-]+\.(png|jpe?g|svg)$/.test(path) || path.includes('..')) return null
  const file = join(root, path.replace(/\.\w+$/, '.svg'))
  return existsSync(file) ? file : null
}

const rendered = new Map<string, Buffer>()

export function render(drawing: string): Buffer {
  const svg = readFileSync(drawing, 'utf8')
  const known = rendered.get(svg) ?? draw(svg)
  rendered.set(svg, known)
  return known
}

function draw(svg: string): Buffer {
  return new Resvg(svg, { fitTo: { mode: 'zoom', value: TIMES }, font: { loadSystemFonts: false } }).render().asPng()
}

/**
 * Renders the pictures, which are drawn as SVG. Screens name them as .png, .jpg or .svg. In development a picture is
 * rendered when it is asked for; a build writes the pictures that the code names.
 */
export function pictures(folder: string): Plugin {
  const named = new Set<string>()
  const note = (code: string) => {
    for (const match of code.matchAll(/(?:\/pagesMall)?\/static\/[\w./-]+\.(?:png|jpe?g|svg)/g)) named.add(match[0])
  }
  const serve: Connect.NextHandleFunction = (request, response, next) => {
    const drawing = drawingOf(folder, request.url ?? '')
    if (!drawing) return next()
    const asSvg = /\.svg(\?|$)/.test(request.url ?? '')
    response.setHeader('content-type', asSvg ? 'image/svg+xml' : 'image/png')
    response.end(asSvg ? readFileSync(drawing) : render(drawing))
  }
  return {
    name: 'pictures',
    // Otherwise the build warns of each picture that a style names.
    config: () => ({ build: { rolldownOptions: { external: /^\/static\// } } }),
    configureServer: (server) => void server.middlewares.use(serve),
    // Pictures that only the sandbox names are in no build of the app.
    configurePreviewServer: (server) => void server.middlewares.use(serve),
    transform(code, id) {
      if (!id.includes('/node_modules/')) note(code)
      return null
    },
    transformIndexHtml: { order: 'pre', handler: (html) => note(html) },
    generateBundle() {
      for (const address of named) {
        const drawing = drawingOf(folder, address)
        if (!drawing) continue
        const source = address.endsWith('.svg') ? readFileSync(drawing) : render(drawing)
        this.emitFile({ type: 'asset', fileName: address.slice(1), source })
      }
    },
  }
}
