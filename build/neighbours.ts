import type { Plugin } from 'vite'

const AHEAD = 'preloadOnce(seen, dep.href, () => {'

/** Runs in the app. It asks for a path, since a phone would look for a whole address in the internet. */
function fetchProgram({ pathname }: URL) {
  // The app's own program has come with the start page.
  if (document.querySelector(`script[src="${pathname}"]`)) return
  return fetch(pathname).then((answer) => (answer.ok ? answer.blob() : Promise.reject(answer)))
}

/**
 * Fetches all programs of a page at once, and imports them from the browser's cache when all have come. By itself the
 * browser would find them one after the other, in each other. And Chrome 111 never asks again for a program that got
 * lost while it was being imported. Preloads don't help: Safari would hand a lost one to every later import of its file.
 */
export const neighbours = (): Plugin => ({
  name: 'neighbours',
  apply: 'build',
  config: () => ({
    build: {
      modulePreload: {
        polyfill: false,
        // Vite itself leaves out a program that imports no others.
        resolveDependencies: (file, files, { hostType }) => (hostType === 'js' && files.length === 0 ? [file] : files),
      },
    },
  }),
  transform: {
    filter: { id: /vite\/preload-helper/ },
    handler(code) {
      if (!code.includes(AHEAD)) this.error('Vite loads files in a new way')
      return code.replace(AHEAD, () => `${AHEAD} if (!isCss) return (${fetchProgram})(dep);`)
    },
  },
})
