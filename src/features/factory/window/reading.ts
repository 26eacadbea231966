import type { Server } from '@/platform/server'

/**
 * A list of the project on show. The body alone says whether it counts. Answers null where it does not, and nothing
 * where a newer question has overtaken it, or its project is no longer the one on show.
 */
export function createListReading<Field extends string, Item>(
  server: Server,
  path: string,
  field: Field,
  isOnShow: (projectId: string) => boolean,
) {
  let newest = 0
  return async function read(projectId: string): Promise<Item[] | null | undefined> {
    const question = ++newest
    const { body } = await server.get<{ ok?: boolean } & Partial<Record<Field, Item[]>>>(
      `${path}?project_id=${encodeURIComponent(projectId)}`,
    )
    if (question !== newest || !isOnShow(projectId)) return undefined
    const list = body?.ok === true ? body[field] : undefined
    return Array.isArray(list) ? list : null
  }
}
