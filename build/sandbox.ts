import type { IncomingMessage, ServerResponse } from 'node:http'
import { getRequestListener } from '@hono/node-server'
import { type Connect, type Plugin, runnerImport } from 'vite'

type Sandbox = typeof import('../sandbox/index')

const PATHS = /^\/(prod-api|tolvik-api|amap-api|tencent-api|translate-api|tiles|sandbox)(\/|\?|$)/
const WEB_HOST = /^(operator|backend|partner|stranger)\.localhost(:\d+)?$/

function middleware(load: () => Promise<Sandbox>): Connect.NextHandleFunction {
  return (request: IncomingMessage, response: ServerResponse, next) => {
    const isForSandbox = PATHS.test(request.url ?? '') || WEB_HOST.test(request.headers.host ?? '')
    if (!isForSandbox) return next()
    load()
      .then(({ sandbox }) => getRequestListener(sandbox.fetch)(request, response))
      .catch(next)
  }
}

/** The operator's back ends, played by the server that serves the app. */
export function sandbox(): Plugin {
  return {
    name: 'sandbox',
    configureServer(server) {
      server.middlewares.use(middleware(() => server.ssrLoadModule('/sandbox/index.ts') as Promise<Sandbox>))
    },
    configurePreviewServer(server) {
      let loaded: Promise<Sandbox> | undefined
      const load = () =>
        (loaded ??= runnerImport<Sandbox>('/sandbox/index.ts', { root: server.config.root }).then(
          (result) => result.module,
        ))
      server.middlewares.use(middleware(load))
    },
  }
}
