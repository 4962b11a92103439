import { loadEnv, type Plugin } from 'vite'
import { releaseFolder } from './releaseFolder.ts'
import { faultsOf } from './settings.ts'

/** The modes of the builds that passengers get. Every other mode builds the app for the sandbox. */
export const isRelease = (mode: string) => mode === 'web' || mode === 'phone'

/** Both release builds share their settings. */
export const releaseSettings = () => loadEnv('release', process.cwd())

const STAND_IN = /\/src\/platform\/(standIn\.ts|stand-in\/)/
const PHONES_ONLY = /\/node_modules\/@capacitor\//

/** A release has real settings and nothing of the stand-in phone, or it isn't built. */
export function release(mode: string): Plugin {
  const isForeign = (id: string) => STAND_IN.test(id) || (mode === 'web' && PHONES_ONLY.test(id))
  return {
    name: 'release',
    config() {
      const settings = releaseSettings()
      const faults = faultsOf(settings)
      if (faults.length > 0)
        throw new Error(
          [
            `The ${mode} build needs real settings:`,
            ...faults.map((fault) => `  ${fault}`),
            'Set them in .env.release.local; .env explains each. What you have no use for, set to nothing.',
          ].join('\n'),
        )
      Object.assign(process.env, settings)
      return { build: { outDir: releaseFolder(mode), emptyOutDir: true, license: { fileName: 'licenses.md' } } }
    },
    // The stand-in sets itself up when it is imported; where nothing uses it, that goes too.
    transform: { filter: { id: STAND_IN }, handler: () => ({ moduleSideEffects: false }) },
    generateBundle(_, bundle) {
      const foreign = Object.values(bundle).flatMap((file) =>
        file.type === 'chunk' ? file.moduleIds.filter(isForeign) : [],
      )
      if (foreign.length > 0) this.error(`These don't belong in the ${mode} build:\n${foreign.join('\n')}`)
    },
  }
}
