import type { Plugin } from 'vite'

type Graph = { getModuleInfo: (id: string) => { importedIds: readonly string[] } | null }

/** These modules and all that they import at once. */
function importsOf(first: string[], graph: Graph): Set<string> {
  const all = new Set(first)
  for (const id of all) for (const imported of graph.getModuleInfo(id)?.importedIds ?? []) all.add(imported)
  return all
}

/**
 * Left alone, each module that the taxi map shares with some other screen becomes a file of its own, and on a slow
 * network thirty small files wait for each other. They come as two: what any screen may need, and the taxi's own.
 */
export function taxiMapFiles(source: string): Plugin {
  const page = `${source}/pages/travel/macao.vue`
  let shared: Set<string> | undefined

  function name(id: string, graph: Graph): string | null {
    if (!shared) {
      // The first screen waits for neither, nor do the first run's consent card and a driver app's sign-in.
      const beside = ['pages/index/AgreementPopup.vue', 'store/driverSignIn.ts']
      const start = importsOf(
        ['main.ts', ...beside].map((file) => `${source}/${file}`),
        graph,
      )
      shared = new Set([...importsOf([page], graph)].filter((module) => !start.has(module)))
    }
    if (!shared.has(id) || id.startsWith(`${source}/pages/`)) return null
    return /\/(features|components)\/travel\//.test(id) ? 'taxi' : 'basics'
  }

  // Once there are groups, the program stays in one piece only as a group of its own.
  return {
    name: 'taxi-map-files',
    apply: 'build',
    config: () => ({
      build: {
        rolldownOptions: {
          output: {
            codeSplitting: {
              includeDependenciesRecursively: false,
              groups: [
                { name: 'index', tags: ['$initial'] },
                { name, debugName: 'taxi map' },
              ],
            },
          },
        },
      },
    }),
  }
}
