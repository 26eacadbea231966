import { watch } from 'vue'
import { failureText } from '@/platform/requests/failures'
import { inTime } from '@/platform/requests/patience'
import type { Reply } from '@/platform/server'
import type { DuviVozItem } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import type { Catalog } from './createCatalog'
import { createTelling } from '../telling'
import { markTaken, untakenChanges, type ChangeableField } from './overrides'

type Neighbours = Pick<Workspace, 'delivery' | 'server' | 'toast'>

const FIRST_PAUSE_MS = 2500
const LONGEST_PAUSE_MS = 60_000

/**
 * Tells the server what was changed about the finds, one change after the other, again and again until it has it or
 * refuses it. What it refuses stays on the device and is tried again with the next catalog. While the site's copy stands in, nothing is told: the
 * copy's notes may be older than the server's.
 */
export function createChangeDelivery({ delivery, server, toast }: Neighbours, { duviVozData, isFromServer }: Catalog) {
  const { warn } = createTelling(toast)
  /** The changed fields of each find, by its id, in the order in which the finds were changed. */
  const untold = new Map<string, Set<ChangeableField>>()
  let isTelling = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let pause = FIRST_PAUSE_MS

  function tell(id: string, changed: readonly ChangeableField[]) {
    const fields = untold.get(id) ?? new Set()
    for (const field of changed) fields.add(field)
    untold.set(id, fields)
    void tellAll()
  }

  /**
   * What was changed while the server could not be reached, perhaps before the page was loaded. A find that this catalog
   * lacks may be in the next one.
   */
  function tellUntaken() {
    const known = new Set(duviVozData.value.repos.map(({ id }) => id))
    for (const [id, fields] of Object.entries(untakenChanges())) if (known.has(id) && fields.length) tell(id, fields)
  }

  async function tellAll() {
    if (isTelling || !isFromServer()) return
    clearTimeout(timer)
    isTelling = true
    for (const [id, fields] of untold) {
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
      else if (isRefusal(reply)) warn(failureText(reply, 'Değişiklik sunucuya kaydedilemedi; bu cihazda duruyor.'))
      else {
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

  const update = (repo_id: string, values: Partial<DuviVozItem>) =>
    server.post('/api/repo-lab/update', { repo_id, ...values }, inTime())

  function tryLater() {
    timer = setTimeout(tellAll, pause)
    pause = Math.min(2 * pause, LONGEST_PAUSE_MS)
  }

  watch(delivery.isLineUp, (isUp) => isUp && void tellAll())

  return { tell, tellUntaken }
}

/** The server has understood and does not want it: the same would be refused again. */
const isRefusal = ({ status, body }: Reply) =>
  status < 300 ? body !== null : status < 500 && ![408, 425, 429].includes(status)
