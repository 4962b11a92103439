import type { Plugin } from 'vite'

const AHEAD = 'preloadOnce(seen, dep.href, () => {'

/**
 * A page's programs are imported at once, not one after the other as the browser finds them in each other.
 * No preload does that: Safari would hand one that was lost to every later import of its file.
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
