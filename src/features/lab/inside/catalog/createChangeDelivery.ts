import { watch } from 'vue'
import { failureText, isRefusal } from '@/platform/requests/failures'
import type { DuviVozItem } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import type { Catalog } from './createCatalog'
import { createTelling } from '../telling'
import { markTaken, markTold, untakenChanges, type ChangeableField } from './overrides'

type Neighbours = Pick<Workspace, 'toast'>

const FIRST_PAUSE_MS = 2500
const LONGEST_PAUSE_MS = 60_000

/**
 * Tells the server what was changed about the finds, one change after the other, again and again until it has it or
 * refuses it. What has waited is told only after the catalog was read again: somebody may have decided otherwise since,
 * and that stays. What the server refuses stays on the device and is tried again by the next page. While the site's copy
 * stands in, nothing is told.
 */
export function createChangeDelivery({ toast }: Neighbours, catalog: Catalog) {
  const { duviVozData, isFromServer, fetchDuviVozData, order } = catalog
  const { warn } = createTelling(toast)
  /** The changed fields of each find, by its id, in the order in which the finds were changed. */
  const untold = new Map<string, Set<ChangeableField>>()
  const refused = new Set<string>()
  let isTelling = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let pause = FIRST_PAUSE_MS

  function tell(id: string, changed: readonly ChangeableField[]) {
    refused.delete(id)
    add(id, changed)
    void tellAll()
  }

  function add(id: string, changed: readonly ChangeableField[]) {
    const fields = untold.get(id) ?? new Set()
    for (const field of changed) fields.add(field)
    untold.set(id, fields)
  }

  /** A find that this catalog lacks may be in the next one. */
  function tellUntaken() {
    const known = new Set(duviVozData.value.repos.map(({ id }) => id))
    const untaken = new Map(untakenChanges())
    for (const [id, fields] of untold)
      for (const field of fields) if (!untaken.get(id)?.includes(field)) fields.delete(field)
    for (const [id, fields] of untaken) if (known.has(id) && !refused.has(id)) add(id, fields)
    void tellAll()
  }
  watch(duviVozData, tellUntaken)

  /** Reads the catalog, and then tells what is left of all that the server does not have yet. */
  async function readAndTell() {
    clearTimeout(timer)
    if (!(await fetchDuviVozData()) && untakenChanges().length) tryLater()
  }

  async function tellAll() {
    if (isTelling) return
    clearTimeout(timer)
    isTelling = true
    for (const [id, fields] of isFromServer.value ? untold : []) {
      if (await tellAbout(id, fields)) continue
      // Its turn comes after the others: it may be the only one that gets no answer.
      untold.delete(id)
      untold.set(id, fields)
      break
    }
    isTelling = false
    if (untold.size) tryLater()
  }

  /** Answers whether the server could be reached. One find that it fails at holds up no other. */
  async function tellAbout(id: string, fields: Set<ChangeableField>): Promise<boolean> {
    for (let values = nextChange(id, fields); values; values = nextChange(id, fields)) {
      const told = [...fields].filter((field) => field in values!)
      for (const field of told) fields.delete(field)
      const reply = await update(id, values)
      if (reply.ok) markTaken(id, values)
      else if (isRefusal(reply) || (reply.status < 300 && reply.body)) {
        refused.add(id)
        warn(failureText(reply, 'Değişiklik sunucuya kaydedilemedi; bu cihazda duruyor.'))
      } else {
        for (const field of told) fields.add(field)
        return reply.status !== 0
      }
      pause = FIRST_PAUSE_MS
    }
    untold.delete(id)
    return true
  }

  /** The server takes one kind of change at a time. A decision brings a new note along, but none that is only shown. */
  function nextChange(id: string, fields: ReadonlySet<ChangeableField>): Partial<DuviVozItem> | undefined {
    const item = duviVozData.value.repos.find((one) => one.id === id)
    if (!item) return undefined
    const { status, phase, user_note = '', applied = false, department_code, group_id } = item
    const note = fields.has('user_note') ? { user_note } : undefined
    if (fields.has('status') || fields.has('phase')) return { status, phase, ...note }
    if (note) return note
    if (fields.has('applied')) return { applied }
    if (fields.has('department_code')) return { department_code }
    return fields.has('group_id') ? { group_id } : undefined
  }

  function update(repo_id: string, values: Partial<DuviVozItem>) {
    markTold(repo_id, values)
    return order('POST', 'update', { repo_id, ...values })
  }

  function tryLater() {
    clearTimeout(timer)
    timer = setTimeout(readAndTell, pause)
    pause = Math.min(2 * pause, LONGEST_PAUSE_MS)
  }

  return { tell, readAndTell }
}
