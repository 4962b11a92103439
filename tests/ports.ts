import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'

/** TEST_PORT moves both servers, so that two checkouts can be tested side by side. */
export const appPort = Number(process.env.TEST_PORT ?? 5174)
export const sourcePort = appPort + 1

/** Serves the pages that only tests open. */
export const sourceServer = `http://localhost:${sourcePort}`

/** A free port, for a server that only one worker talks to. */
export async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  await new Promise((resolve) => server.close(resolve))
  return port
}
