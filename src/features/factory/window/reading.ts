import type { Server } from '@/platform/server'

interface Question<Field extends string> {
  path: string
  field: Field
  /** Stands on the console when no readable answer comes. */
  failure: string
}

/**
 * A list of the project on show. The body alone says whether it counts. Answers null where it does not, and nothing
 * where a newer question has overtaken it, or its project is no longer the one on show.
 */
export function createListReading<Field extends string, Item>(
  server: Server,
  project: { id: string },
  { path, field, failure }: Question<Field>,
) {
  let newest = 0
  return async function read(projectId: string): Promise<Item[] | null | undefined> {
    const question = ++newest
    const { body } = await server.get<{ ok?: boolean } & Partial<Record<Field, Item[]>>>(
      `${path}?project_id=${encodeURIComponent(projectId)}`,
    )
    if (!body) console.warn(failure, projectId)
    if (question !== newest || projectId !== project.id) return undefined
    const list = body?.ok === true ? body[field] : undefined
    return Array.isArray(list) ? list : null
  }
}
