import { localStore } from '@/platform/storage'
import type { DuviVozItem } from '@/wire/lab'
import { changesKey } from '../../lab'

export const changeableFields = [
  'status',
  'applied',
  'phase',
  'group_id',
  'department_code',
  'agent_role',
  'user_note',
] as const
export type ChangeableField = (typeof changeableFields)[number]

/**
 * What the owner has changed about a find on this device. `untaken` names the fields that the server does not have yet.
 * Entries of earlier versions hold every field and name none.
 */
export interface DuviVozOverride extends Partial<Pick<DuviVozItem, ChangeableField>> {
  untaken?: ChangeableField[]
}

const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

function readOverrides(): Record<string, DuviVozOverride> {
  const stored = localStore.readJson(changesKey)
  return isRecord(stored) ? Object.fromEntries(Object.entries(stored).filter(([, entry]) => isRecord(entry))) : {}
}

function change(id: string, make: (entry: DuviVozOverride) => DuviVozOverride) {
  const overrides = readOverrides()
  localStore.writeJson(changesKey, { ...overrides, [id]: make(overrides[id] ?? {}) })
}

/** Remembers what these fields of a find hold now. */
export function saveDuviVozLocalOverride(item: DuviVozItem, fields: readonly ChangeableField[], isTaken = false) {
  if (!item.id) return
  const { user_note = '' } = item
  const values = Object.fromEntries(fields.map((field) => [field, { ...item, user_note }[field]]))
  change(item.id, (entry) => {
    const others = untakenOf(entry).filter((field) => !fields.includes(field))
    return { ...entry, ...values, untaken: isTaken ? others : [...others, ...fields] }
  })
}

/** The server has these values now. What has been changed again since is still to come. */
export function markTaken(id: string, values: Partial<DuviVozItem>) {
  change(id, (entry) => ({
    ...entry,
    untaken: untakenOf(entry).filter((field) => !(field in values) || entry[field] !== values[field]),
  }))
}

/** The owner has deleted the find: there is nobody to tell of it any more. */
export const forgetUntaken = (id: string) => change(id, (entry) => ({ ...entry, untaken: [] }))

const untakenOf = ({ untaken }: DuviVozOverride): ChangeableField[] =>
  Array.isArray(untaken) ? changeableFields.filter((field) => untaken.includes(field)) : []

/** By the ids of their finds, the fields that the server has not taken yet. */
export type Untaken = Record<string, ChangeableField[]>

export const untakenChanges = (): Untaken =>
  Object.fromEntries(Object.entries(readOverrides()).map(([id, entry]) => [id, untakenOf(entry)]))

/**
 * Lays the owner's changes over finds that were just loaded: over the server's only what it did not have when it was
 * asked for them, over others everything.
 */
export function applyDuviVozLocalOverrides(items: DuviVozItem[], untaken?: Untaken) {
  const overrides = readOverrides()
  for (const item of items) {
    const fields = untaken ? (untaken[item.id] ?? []) : changeableFields
    for (const field of fields) lay(item, field, overrides[item.id]?.[field])
  }
}

function lay(item: DuviVozItem, field: ChangeableField, value: unknown) {
  if (field === 'applied') {
    if (value !== undefined) item.applied = Boolean(value)
  } else if (typeof value === 'string' && (value || field === 'user_note')) item[field] = value
}
