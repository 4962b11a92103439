import { installPackages } from './install.mjs'

installPackages()
const { createServer } = await import('vite')
/** A Linux machine may have no screen, for example if it is used remotely. */
const hasScreen = process.platform !== 'linux' || Boolean(process.env.DISPLAY || process.env.WAYLAND_DISPLAY)
const server = await createServer({ server: { open: hasScreen && !process.env.CI } })
await server.listen()
server.printUrls()
console.log('  ➜  Sandbox: /sandbox/ steers the phone and the back ends\n')
server.bindCLIShortcuts({ print: true })
