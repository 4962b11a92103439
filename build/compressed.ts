import { existsSync, readFileSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Plugin } from 'vite'

const TYPES: Record<string, string> = { js: 'text/javascript', css: 'text/css', json: 'application/json' }

/** Compresses the programs, styles and texts of the built app, as a web host would. */
export function compressed(): Plugin {
  const known = new Map<string, Buffer>()
  return {
    name: 'compressed',
    configurePreviewServer(server) {
      const folder = server.config.build.outDir
      server.middlewares.use((request, response, next) => {
        const path = (request.url ?? '').split('?')[0]!
        const type = TYPES[path.split('.').at(-1)!]
        const file = join(server.config.root, folder, path)
        const isWanted =
          type &&
          /^(\/\w+)?\/assets\/[\w.-]+$/.test(path) &&
          /gzip/.test(String(request.headers['accept-encoding'])) &&
          existsSync(file)
        if (!isWanted) return next()
        const key = `${file} ${statSync(file).mtimeMs}`
        if (!known.has(key)) known.set(key, gzipSync(readFileSync(file), { level: 9 }))
        // With Vite's `Vary: Origin` a browser would load a program again to import it.
        response.removeHeader('vary')
        response.writeHead(200, {
          'content-type': type,
          'content-encoding': 'gzip',
          'cache-control': 'max-age=31536000',
        })
        response.end(known.get(key))
      })
    },
  }
}
