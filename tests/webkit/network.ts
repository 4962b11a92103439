import { type IncomingMessage, type ServerResponse, createServer, request } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'

/** Runs in the page before the app. It reports errors, since the browser's driver doesn't. */
function tellFaults() {
  const tell = (fault: string) => void navigator.sendBeacon(`/fault?${encodeURIComponent(fault)}`)
  addEventListener('unhandledrejection', ({ reason }) => tell(`${reason}\n${reason?.stack}`))
  addEventListener('error', ({ message }) => {
    // This message only says that a box was measured again while it was being measured.
    if (message && !message.startsWith('ResizeObserver loop')) tell(message)
  })
}

export type Network = Awaited<ReturnType<typeof openNetwork>>

/** A server between the browser and the app. It leads to one world of back ends, and can lose files. */
export async function openNetwork(app: string, world: string) {
  const faults: string[] = []
  const files: string[] = []
  const lost: string[] = []
  let weak: RegExp | undefined
  const delays = new Map<string, { time: number; notice: () => void }>()

  /** Breaks an answer off after its first bytes. If it broke off earlier, the browser would quietly ask again. */
  function lose(path: string, answer: ServerResponse) {
    lost.push(path)
    answer.writeHead(200, { 'content-length': 1000 }).write('/', () => answer.destroy())
  }

  function forward(asked: IncomingMessage, answer: ServerResponse) {
    const isApp = asked.url === '/'
    const headers = { ...asked.headers, cookie: `world=${world}`, ...(isApp && { 'accept-encoding': 'identity' }) }
    const onward = request(new URL(asked.url!, app), { method: asked.method, headers }, async (response) => {
      if (isApp) delete response.headers['content-length']
      answer.writeHead(response.statusCode!, response.headers)
      if (isApp) answer.end((await text(response)).replace('<head>', `<head><script>(${tellFaults})()</script>`))
      else response.pipe(answer)
    })
    onward.on('error', () => answer.destroy())
    asked.pipe(onward)
  }

  function forwardLater(path: string, asked: IncomingMessage, answer: ServerResponse) {
    const delay = delays.get(path)
    delay?.notice()
    setTimeout(forward, delay?.time ?? 0, asked, answer)
  }

  const server = createServer((asked, answer) => {
    const [path, query = ''] = asked.url!.split('?')
    if (path!.startsWith('/assets/')) files.push(path!)
    if (path === '/fault') {
      faults.push(decodeURIComponent(query))
      answer.end()
    } else if (weak?.test(path!) && !lost.includes(path!)) lose(path!, answer)
    else forwardLater(path!, asked, answer)
  })
  await new Promise<void>((resolve) => server.listen(0, 'localhost', resolve))

  return {
    address: `http://localhost:${(server.address() as AddressInfo).port}`,
    faults,
    /** The files that the browser has asked for, each as often as it did. */
    files,
    /** Loses each of these files once. Gives the growing list of the lost ones. */
    loseOnce(files: RegExp) {
      weak = files
      lost.length = 0
      return lost
    },
    /** Delays the answers from a path by so many milliseconds from now on. Resolves when the first call has come. */
    delay: (path: string, time: number) => new Promise<void>((notice) => void delays.set(path, { time, notice })),
    close() {
      server.close()
      server.closeAllConnections()
    },
  }
}
