import { inTime } from '@/platform/requests/patience'
import { createReading } from '@/platform/requests/reading'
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
  const reading = createReading((projectId: string) =>
    server.get<{ ok?: boolean } & Partial<Record<Field, Item[]>>>(
      `${path}?project_id=${encodeURIComponent(projectId)}`,
      inTime(),
    ),
  )
  return async function read(projectId: string): Promise<Item[] | null | undefined> {
    const reply = await reading.read(projectId)
    if (reply && !reply.body) console.warn(failure, projectId)
    if (!reply || projectId !== project.id) return undefined
    const list = reply.body?.ok === true ? reply.body[field] : undefined
    return Array.isArray(list) ? list : null
  }
}
