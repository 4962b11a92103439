import type { Plugin } from 'vite'

const SCRIPT_LINK = /const scriptRel = [\s\S]*?;(?=const assetsURL)/

/**
 * Runs in the page. The browser hands a preload that failed to the next import of its file;
 * this import takes it, so that a person's second try asks the network.
 */
function takeFailures() {
  const take = ({ target }: Event) => {
    if (target instanceof HTMLLinkElement && target.rel === 'preload' && target.as === 'script')
      import(/* @vite-ignore */ target.href).catch(() => {})
  }
  document.addEventListener('error', take, true)
}

/**
 * A page's files are asked for at once, not one after the other as the browser finds them in each other.
 * These are no module preloads: one that fails would make every later import of its file fail too.
 */
export function neighbours(): Plugin {
  /** The programs come with their web pages, which a plain preload doesn't know. */
  const programs = new Set<string>()
  const resolveDependencies = (_: string, files: string[], { hostType }: { hostType: 'html' | 'js' }) =>
    hostType === 'html' ? [] : files.filter((file) => !programs.has(file))
  return {
    name: 'neighbours',
    apply: 'build',
    config: () => ({ build: { modulePreload: { polyfill: false, resolveDependencies } } }),
    // First of all: the first screen's preloads may fail before the styles have come.
    transformIndexHtml: () => [{ tag: 'script', children: `(${takeFailures})()`, injectTo: 'head-prepend' }],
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
        for (const file of Object.values(bundle)) if (file.type === 'chunk' && file.isEntry) programs.add(file.fileName)
      },
    },
  }
}
