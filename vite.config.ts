import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import { compressed } from './build/compressed.ts'
import { firstScreen } from './build/firstScreen.ts'
import { hostFlags } from './build/hostFlags.ts'
import { namedFiles } from './build/namedFiles.ts'
import { neighbours } from './build/neighbours.ts'
import { ownElements } from './build/ownElements.ts'
import { pictures } from './build/pictures.ts'
import { isRelease, release } from './build/release.ts'
import { rpx } from './build/rpx.ts'
import { sandbox } from './build/sandbox.ts'
import { taxiMapFiles } from './build/taxiMapFiles.ts'
import { texts } from './build/texts.ts'

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** The store's library as built for production: its usual file leaves a part of its developer tools in the app. */
const leanPinia = { pinia: here('./node_modules/pinia/dist/pinia.esm-browser.prod.js') }

/** The sandbox plays back ends of Macau, wherever this machine is. */
process.env.TZ = 'Asia/Macau'

export default defineConfig(({ command, mode }) => ({
  // An unknown address gets a 404, as from a web host, and not the start page.
  appType: 'mpa',
  plugins: [
    hostFlags(mode),
    rpx(),
    texts(here('./src/locale')),
    vue({
      features: { optionsAPI: false },
      template: { transformAssetUrls: { includeAbsolute: false }, compilerOptions: { nodeTransforms: [ownElements] } },
    }),
    pictures(here('./pictures')),
    firstScreen(),
    neighbours(),
    namedFiles(),
    taxiMapFiles(here('./src')),
    compressed(),
    isRelease(mode) ? release(mode) : sandbox(),
  ],
  resolve: { alias: { '@': here('./src'), ...(command === 'build' && leanPinia) } },
  server: {
    port: 5173,
    host: 'localhost',
    // Otherwise each release build would clear the terminal of `npm start`.
    watch: { ignored: here('./release/**') },
    // A test must not lose its page because a file was saved.
    ...(mode === 'walk' && { hmr: false, watch: null }),
  },
  preview: { port: 5174, host: 'localhost' },
  build: { target: 'es2022', chunkSizeWarningLimit: 700, rolldownOptions: { checks: { pluginTimings: false } } },
  test: {
    environment: 'happy-dom',
    // A worker loads happy-dom once, yet each file has globals and modules of its own; only a single worker would share them.
    pool: 'vmThreads',
    maxWorkers: Math.max(2, availableParallelism() - 1),
    include: ['{src,build,sandbox,scripts}/**/*.test.ts'],
    setupFiles: ['./tests/unit-setup.ts'],
    restoreMocks: true,
    // Only a test that hangs should run out of time, also on a busy machine.
    testTimeout: 30_000,
  },
}))
