import type { Plugin } from 'vite'

type Graph = { getModuleInfo: (id: string) => { importedIds: readonly string[] } | null }

/** The modules, and all that they import at once. */
function importsOf(first: string[], graph: Graph): Set<string> {
  const all = new Set(first)
  for (const id of all) for (const imported of graph.getModuleInfo(id)?.importedIds ?? []) all.add(imported)
  return all
}

/**
 * Packs the small modules that the two taxi maps share with other screens into four files: `early` for what the consent
 * card of the first run or a driver app's sign-in needs too, `basics` for any screen, `taxi` for the taxi's own, and
 * `home` for what only the home tab needs. By default each module becomes a file, and on a slow network thirty small files
 * wait for each other.
 */
export function taxiMapFiles(source: string): Plugin {
  let files: Map<string, string> | undefined

  function sort(graph: Graph): Map<string, string> {
    const importsOfAll = (...paths: string[]) =>
      importsOf(
        paths.map((path) => `${source}/${path}`),
        graph,
      )
    // None of the files may delay the first screen.
    const start = importsOfAll('main.ts')
    const early = importsOfAll('pages/index/AgreementPopup.vue', 'store/driverSignIn.ts')
    const map = importsOfAll('pages/travel/macao.vue')
    const fileOf = (id: string) => {
      if (early.has(id)) return 'early'
      if (!map.has(id)) return 'home'
      return /\/(features|components)\/travel\//.test(id) ? 'taxi' : 'basics'
    }
    const shared = [...map, ...importsOfAll('pages/travel/index.vue')].filter(
      (id) => !start.has(id) && !id.startsWith(`${source}/pages/`),
    )
    return new Map(shared.map((id) => [id, fileOf(id)]))
  }

  const name = (id: string, graph: Graph) => (files ??= sort(graph)).get(id) ?? null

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
