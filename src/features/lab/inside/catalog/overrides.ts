import { localStore } from '@/platform/storage'
import { bothNotes } from '@/text/bothNotes'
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
type Changeable = Partial<Pick<DuviVozItem, ChangeableField>>

/** These are decided together. */
const decision: readonly ChangeableField[] = ['status', 'phase']

/**
 * What the owner has changed about a find on this device. `untaken` names the fields that the server does not have yet.
 * Entries of earlier versions hold every field and name none.
 */
export interface DuviVozOverride extends Changeable {
  untaken?: ChangeableField[]
  /**
   * For each of those, what the server holds unless somebody else has decided since: the value from before the change,
   * and all that it was told since then. Missing where nobody knows.
   */
  held?: Partial<Record<ChangeableField, unknown[]>>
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

const fieldsOf = (values: Changeable) => changeableFields.filter((field) => field in values)
const valueOf = (values: Changeable, field: ChangeableField) =>
  field === 'applied' ? Boolean(values.applied) : (values[field] ?? '')

/** For a change that is about to be made: what the find shows until then is what the server holds, if it has sent it. */
export function rememberChange(item: DuviVozItem, values: Changeable, isFromServer: boolean) {
  const fields = fieldsOf(values)
  change(item.id, (entry) => {
    const before = untakenOf(entry)
    const held = { ...entry.held }
    for (const field of fields)
      if (!before.includes(field)) held[field] = isFromServer ? [valueOf(item, field)] : undefined
    return { ...entry, ...values, held, untaken: [...before.filter((field) => !fields.includes(field)), ...fields] }
  })
}

/** The server is about to hear of these values. Whether it has, may never be known. */
export function markTold(id: string, values: Changeable) {
  change(id, (entry) => {
    const held = { ...entry.held }
    for (const field of fieldsOf(values)) held[field] = held[field] && [...held[field], valueOf(values, field)]
    return { ...entry, held }
  })
}

/** The server has these values now. What has been changed again since is still to come. */
export function markTaken(id: string, values: Changeable) {
  change(id, (entry) => {
    const isNewer = (field: ChangeableField) => field in values && valueOf(entry, field) !== valueOf(values, field)
    const held = Object.fromEntries(fieldsOf(values).map((field) => [field, [valueOf(values, field)]]))
    const untaken = untakenOf(entry).filter((field) => !(field in values) || isNewer(field))
    return { ...entry, held: { ...entry.held, ...held }, untaken }
  })
}

/** The server itself has made this change. */
export function rememberTaken(id: string, values: Changeable) {
  change(id, (entry) => ({ ...entry, ...values }))
  markTaken(id, values)
}

/** The owner has deleted the find: there is nobody to tell of it any more. */
export const forgetUntaken = (id: string) => change(id, (entry) => ({ ...entry, untaken: [] }))

const untakenOf = ({ untaken }: DuviVozOverride): ChangeableField[] =>
  Array.isArray(untaken) ? changeableFields.filter((field) => untaken.includes(field)) : []

/** By the ids of their finds, the fields that the server has not taken yet. */
export const untakenChanges = (): [id: string, fields: ChangeableField[]][] =>
  Object.entries(readOverrides()).flatMap(([id, entry]) => {
    const fields = untakenOf(entry)
    return fields.length ? [[id, fields]] : []
  })

/**
 * The server's finds have come. Where it holds something else by now than when a change was made, somebody has decided
 * later, on another device, and that stays. Of two notes, both do.
 */
export function settleUntaken(items: readonly DuviVozItem[]) {
  const waiting = new Set(untakenChanges().map(([id]) => id))
  for (const item of items) if (waiting.has(item.id)) change(item.id, (entry) => settled(entry, item))
}

function settled(entry: DuviVozOverride, item: DuviVozItem): DuviVozOverride {
  const untaken = untakenOf(entry)
  const isOvertaken = (field: ChangeableField) => {
    const held = entry.held?.[field] ?? (field === 'user_note' ? [''] : undefined)
    return untaken.includes(field) && held && ![...held, valueOf(entry, field)].includes(valueOf(item, field))
  }
  if (isOvertaken('user_note')) {
    const { user_note: theirs = '' } = item
    const user_note = bothNotes(theirs, entry.user_note ?? '', entry.held?.user_note?.map(String))
    entry = { ...entry, user_note, held: { ...entry.held, user_note: [theirs] } }
  }
  const isLost = (field: ChangeableField) => (decision.includes(field) ? decision : [field]).some(isOvertaken)
  const isOpen = (field: ChangeableField) => valueOf(entry, field) !== valueOf(item, field) && !isLost(field)
  return { ...entry, untaken: untaken.filter(isOpen) }
}

/**
 * Lays the owner's changes over finds that were just loaded: over the server's only what it does not have yet, over
 * others everything.
 */
export function applyDuviVozLocalOverrides(items: DuviVozItem[], isFromServer: boolean) {
  const overrides = readOverrides()
  for (const item of items) {
    const entry = overrides[item.id] ?? {}
    for (const field of isFromServer ? untakenOf(entry) : changeableFields) lay(item, field, entry[field])
  }
}

function lay(item: DuviVozItem, field: ChangeableField, value: unknown) {
  if (field === 'applied') {
    if (value !== undefined) item.applied = Boolean(value)
  } else if (typeof value === 'string' && (value || field === 'user_note')) item[field] = value
}
