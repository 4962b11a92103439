import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'

export async function freePort(): Promise<number> {
  const server = createServer().listen(0, '127.0.0.1')
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  await new Promise((resolve) => server.close(resolve))
  return port
}

/**
 * Each run starts servers of its own, since one that was left behind may serve an old build. The workers read the ports
 * in the environment.
 */
const portOf = async (server: string) => Number((process.env[server] ??= String(await freePort())))

export const appPort = await portOf('TEST_APP_PORT')
export const sourcePort = await portOf('TEST_SOURCE_PORT')

/** Serves the pages that only tests open. */
export const sourceServer = `http://localhost:${sourcePort}`
