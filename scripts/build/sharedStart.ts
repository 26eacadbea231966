import type { Rolldown } from 'vite'

/** They are all named where one is imported, but each belongs to those who draw it. */
const isIcon = (id: string) => id.includes('/icons/')

/**
 * Puts what a page needs before it begins, and others need too, into one file. The build would make a dozen small ones,
 * and on a slow line each of them costs as much as a large one.
 */
export function sharedStart(page: string, pages: string[]): Rolldown.CodeSplittingGroup {
  let shared: Set<string> | undefined

  function findShared(graph: Rolldown.ChunkingContext) {
    const own = neededBy([page], graph)
    const others = neededBy(
      pages.filter((one) => one !== page),
      graph,
    )
    return new Set([...own].filter((id) => others.has(id) && !isIcon(id)))
  }

  return { debugName: 'shared', name: (id, graph) => ((shared ??= findShared(graph)).has(id) ? 'shared' : null) }
}

/**
 * The same for the icons that the page can begin without: there are fifty, each of them smaller than the request for it,
 * and the page's first script lists all files that may follow.
 */
export function laterIcons(page: string): Rolldown.CodeSplittingGroup {
  let first: Set<string> | undefined

  /** `ArrowUpRight` stands in `arrow-up-right.mjs`. */
  const findFirst = (graph: Rolldown.ChunkingContext) =>
    new Set(
      [...neededBy([page], graph)].flatMap((id) => {
        const imports = /import \{([^}]+)\} from ['"]@lucide\/vue['"]/.exec(graph.getModuleInfo(id)?.code ?? '')
        return imports?.[1]!.split(',').map((name) => name.trim().split(' ')[0]!.toLowerCase()) ?? []
      }),
    )
  const nameOf = (id: string) => id.split('/').at(-1)!.split('.')[0]!.replaceAll('-', '')

  return {
    debugName: 'icons',
    name: (id, graph) => (isIcon(id) && !(first ??= findFirst(graph)).has(nameOf(id)) ? 'icons' : null),
  }
}

/** The modules themselves and all that they import, but for what is only fetched later. */
function neededBy(modules: string[], graph: Rolldown.ChunkingContext) {
  const needed = new Set(modules)
  for (const id of needed) for (const imported of graph.getModuleInfo(id)?.importedIds ?? []) needed.add(imported)
  return needed
}
