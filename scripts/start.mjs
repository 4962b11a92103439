import { installPackages } from './install.mjs'

installPackages()
const { createServer } = await import('vite')
const server = await createServer({ server: { open: !process.env.CI } })
await server.listen()
server.printUrls()
console.log('  ➜  Sandbox: /sandbox/ steers the phone and the back ends, and shows the last SMS code\n')
server.bindCLIShortcuts({ print: true })
