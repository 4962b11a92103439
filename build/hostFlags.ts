import type { Plugin } from 'vite'

const IMPORT = /^import \{([^}]+)\} from ('(?:\.{1,2}|@\/platform)\/host')$/m

/**
 * Gives each module the flags of platform/host.ts as constants of its own. If they were imported, the bundler would
 * drop the branches that they rule out, but still write the files which those branches load.
 */
export function hostFlags(mode: string): Plugin {
  const flags: Record<string, boolean> = {
    isInstalled: mode === 'phone',
    isWeb: mode === 'web',
    isPlayed: mode !== 'phone' && mode !== 'web',
  }
  const declare = (name: string, file: string) =>
    name in flags ? `const ${name} = ${flags[name]};` : `import { ${name} } from ${file};`
  return {
    name: 'host-flags',
    apply: 'build',
    enforce: 'pre',
    transform: {
      filter: { id: /\/src\/.*\.(ts|vue)$/, code: /\/host'/ },
      handler: (code) =>
        code.replace(IMPORT, (_, names: string, file: string) =>
          names
            .split(',')
            .map((name) => declare(name.trim(), file))
            .join(' '),
        ),
    },
  }
}
