import type { Rolldown } from 'vite'

/** They are all named where one is imported, but each belongs to those who draw it. */
const isIcon = (id: string) => id.includes('/icons/')

/**
 * Puts what a page needs before it begins, and others need too, into one file, and all icons that it draws then. The build
 * would make a dozen small ones, and on a slow line each of them costs as much as a large one.
 */
export function sharedStart(page: string, pages: string[]): Rolldown.CodeSplittingGroup {
  let shared: Set<string> | undefined

  function findShared(graph: Rolldown.ChunkingContext) {
    const own = neededBy([page], graph)
    const others = neededBy(
      pages.filter((one) => one !== page),
      graph,
    )
    const icons = iconsIn(own, graph)
    return new Set([...own].filter((id) => (isIcon(id) ? icons.has(nameOf(id)) : others.has(id))))
  }

  return { debugName: 'shared', name: (id, graph) => ((shared ??= findShared(graph)).has(id) ? 'shared' : null) }
}

/**
 * The same for all other icons: there are fifty, each of them smaller than the request for it, and the page's first script
 * lists all files that may follow.
 */
export const laterIcons: Rolldown.CodeSplittingGroup = {
  debugName: 'icons',
  name: (id) => (isIcon(id) ? 'icons' : null),
}

/** `ArrowUpRight` stands in `arrow-up-right.mjs`. */
const nameOf = (id: string) => id.split('/').at(-1)!.split('.')[0]!.replaceAll('-', '')

const iconsIn = (modules: Set<string>, graph: Rolldown.ChunkingContext) =>
  new Set(
    [...modules].flatMap((id) => {
      const imports = /import \{([^}]+)\} from ['"]@lucide\/vue['"]/.exec(graph.getModuleInfo(id)?.code ?? '')
      return imports?.[1]!.split(',').map((name) => name.trim().split(' ')[0]!.toLowerCase()) ?? []
    }),
  )

/** The modules themselves and all that they import, but for what is only fetched later. */
function neededBy(modules: string[], graph: Rolldown.ChunkingContext) {
  const needed = new Set(modules)
  for (const id of needed) for (const imported of graph.getModuleInfo(id)?.importedIds ?? []) needed.add(imported)
  return needed
}
