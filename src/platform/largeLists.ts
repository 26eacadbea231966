import { toRaw } from 'vue'

/**
 * Finds a record in a reactive list without touching all the others, which a long list makes dear. It observes nothing:
 * for operations, not for computed values.
 */
export function peekById<T extends { id: string }>(list: T[], id: string | null): T | undefined {
  const place = toRaw(list).findIndex((record) => record.id === id)
  return list[place]
}

/** Writes only what is different, so that nobody is called who has nothing new to see. */
export function assignChanges<T extends object>(record: T, changes: Partial<T>) {
  const known = toRaw(record)
  for (const key of Object.keys(changes) as (keyof T)[]) {
    if (!isSame(toRaw(known[key]), changes[key])) record[key] = changes[key]!
  }
}

/** Records that arrive again and again as fresh copies count as the same while they say the same. */
const isSame = (known: unknown, fresh: unknown) =>
  Object.is(known, fresh) || (isRecord(known) && isRecord(fresh) && JSON.stringify(known) === JSON.stringify(fresh))

const isRecord = (value: unknown) => typeof value === 'object' && value !== null
