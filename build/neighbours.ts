import type { Plugin, Rolldown } from 'vite'

/** A line of Vite's own helper. A new minor version may change it, so package.json allows only patches. */
const AHEAD = 'preloadOnce(seen, dep.href, () => {'

/** Runs in the app. It asks for a path, since a phone would look for a whole address in the internet. */
function fetchProgram({ pathname, href }: URL) {
  // In private windows Safari keeps no files, and would load each one twice. It asks again for a lost import.
  if (/Apple/.test(navigator.vendor)) return import(/* @vite-ignore */ href)
  return fetch(pathname).then((answer) => (answer.ok ? answer.blob() : Promise.reject(answer)))
}

/**
 * Fetches all programs of a page at once, and imports them from the browser's cache when all have come. By itself the
 * browser would find them one after the other, in each other. And most browsers never ask again for a program that got
 * lost while it was being imported. Preloads don't help: Safari would hand a lost one to every later import of its file.
 */
export function neighbours(): Plugin {
  let bundle: Rolldown.OutputBundle = {}

  /** Whether it is a program that is still to come. The app's own has come with the start page. */
  function isFurther(file: string) {
    const program = bundle[file]
    return program?.type === 'chunk' && !program.isEntry
  }

  return {
    name: 'neighbours',
    apply: 'build',
    // Vite has then taken out the programs of which only a stylesheet is left.
    enforce: 'post',
    generateBundle: (_, files) => void (bundle = files),
    config: () => ({
      build: {
        modulePreload: {
          polyfill: false,
          // Vite itself leaves out a program that imports no others.
          resolveDependencies: (file, imported, { hostType }) =>
            hostType === 'js' ? [...new Set([file, ...imported])].filter(isFurther) : imported,
        },
      },
    }),
    transform: {
      filter: { id: /vite\/preload-helper/ },
      handler(code) {
        const [before, after] = code.split(AHEAD)
        if (!after) return this.error('Vite loads files in a new way')
        // Only stylesheets get as far as Vite's own way, so the bundler can drop what it does for programs.
        return `${before}${AHEAD} if (!isCss) return (${fetchProgram})(dep);${after.replace(/\bisCss\b/g, 'true')}`
      },
    },
  }
}
