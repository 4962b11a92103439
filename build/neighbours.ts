import type { Plugin } from 'vite'

const SCRIPT_LINK = /const scriptRel = [\s\S]*?;(?=const assetsURL)/

/**
 * A page's files are asked for at once, not one after the other as the browser finds them in each other.
 * These are no module preloads: one that fails would make every later import of its file fail too.
 */
export function neighbours(): Plugin {
  /** The page has loaded it with itself, which a plain preload doesn't know. */
  let program = ''
  const resolveDependencies = (_: string, files: string[], { hostType }: { hostType: 'html' | 'js' }) =>
    hostType === 'html' ? [] : files.filter((file) => file !== program)
  return {
    name: 'neighbours',
    apply: 'build',
    config: () => ({ build: { modulePreload: { polyfill: false, resolveDependencies } } }),
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler(code) {
        if (!SCRIPT_LINK.test(code)) this.error('Vite loads files in a new way')
        return code.replace(SCRIPT_LINK, "const scriptRel = 'preload';")
      },
    },
    generateBundle: {
      order: 'pre',
      handler(_, bundle) {
        program = Object.values(bundle).find((file) => file.type === 'chunk' && file.isEntry)?.fileName ?? ''
      },
    },
  }
}
