import type { Plugin } from 'vite'

const AHEAD = 'preloadOnce(seen, dep.href, () => {'

/**
 * Imports all programs of a page at once. By itself the browser would find them one after the other, in each other.
 * Preloads don't help: Safari would hand a lost one to every later import of its file.
 */
export const neighbours = (): Plugin => ({
  name: 'neighbours',
  apply: 'build',
  config: () => ({ build: { modulePreload: { polyfill: false } } }),
  transform: {
    filter: { id: /vite\/preload-helper/ },
    handler(code) {
      if (!code.includes(AHEAD)) this.error('Vite loads files in a new way')
      return code.replace(AHEAD, `${AHEAD} if (!isCss) return import(/* @vite-ignore */ dep.href);`)
    },
  },
})
