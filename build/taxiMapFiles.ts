import type { Plugin } from 'vite'

type Graph = { getModuleInfo: (id: string) => { importedIds: readonly string[] } | null }

/** The modules, and all that they import at once. */
function importsOf(first: string[], graph: Graph): Set<string> {
  const all = new Set(first)
  for (const id of all) for (const imported of graph.getModuleInfo(id)?.importedIds ?? []) all.add(imported)
  return all
}

/**
 * Packs the small modules that the taxi map shares with other screens into two files: one for any screen, and one for
 * the taxi's own. By default each of them becomes a file, and on a slow network thirty small files wait for each other.
 */
export function taxiMapFiles(source: string): Plugin {
  const page = `${source}/pages/travel/macao.vue`
  let shared: Set<string> | undefined

  function name(id: string, graph: Graph): string | null {
    if (!shared) {
      // Neither file may delay the first screen, the consent card of the first run, or a driver app's sign-in.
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

  // Once there are groups, the program stays in one file only if it has a group of its own.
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
