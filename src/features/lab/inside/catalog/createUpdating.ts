import { watch } from 'vue'
import { inTime } from '@/platform/requests/patience'
import type { Reply } from '@/platform/server'
import type { DuviVozItem } from '@/wire/lab'
import type { Workspace } from '@/workspace'
import type { Catalog } from './createCatalog'
import { forgetUntaken, markTaken, untakenChanges, type ChangeableField } from './overrides'

type Neighbours = Pick<Workspace, 'delivery' | 'server'>

const FIRST_PAUSE_MS = 2500
const LONGEST_PAUSE_MS = 60_000

/**
 * Tells the server what was changed about the finds, one change after the other, again and again until it has it or
 * refuses it. What it refuses is tried again with the next catalog. While the site's copy stands in, nothing is told: the
 * copy's notes may be older than the server's.
 */
export function createUpdating({ delivery, server }: Neighbours, { duviVozData, isFromServer }: Catalog) {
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

  /** What was changed while the server could not be reached, perhaps before the page was loaded. */
  function tellUntaken() {
    const known = new Set(duviVozData.value.repos.map(({ id }) => id))
    for (const [id, fields] of Object.entries(untakenChanges())) {
      if (!known.has(id)) forgetUntaken(id)
      else if (fields.length) tell(id, fields)
    }
  }

  async function tellAll() {
    if (isTelling || !isFromServer()) return
    clearTimeout(timer)
    isTelling = true
    for (const [id, fields] of untold) {
      for (let values = nextChange(id, fields); values; values = nextChange(id, fields)) {
        const told = [...fields].filter((field) => field in values!)
        for (const field of told) fields.delete(field)
        const reply = await update(id, values)
        if (reply.ok) markTaken(id, values)
        else if (!isRefusal(reply)) {
          for (const field of told) fields.add(field)
          return tryLater()
        }
        pause = FIRST_PAUSE_MS
      }
      untold.delete(id)
    }
    isTelling = false
  }

  /** The server takes one kind of change at a time; a decision brings the note along. */
  function nextChange(id: string, fields: ReadonlySet<ChangeableField>): Partial<DuviVozItem> | undefined {
    const item = duviVozData.value.repos.find((one) => one.id === id)
    if (!item) return undefined
    const { status, phase, user_note = '', applied = false, department_code, group_id } = item
    if (fields.has('status') || fields.has('phase')) return { status, phase, user_note }
    if (fields.has('user_note')) return { user_note }
    if (fields.has('applied')) return { applied }
    if (fields.has('department_code')) return { department_code }
    return fields.has('group_id') ? { group_id } : undefined
  }

  const update = (repo_id: string, values: Partial<DuviVozItem>) =>
    server.post('/api/repo-lab/update', { repo_id, ...values }, inTime())

  function tryLater() {
    isTelling = false
    timer = setTimeout(tellAll, pause)
    pause = Math.min(2 * pause, LONGEST_PAUSE_MS)
  }

  watch(delivery.isLineUp, (isUp) => isUp && void tellAll())

  return { tell, tellUntaken }
}

/** The server has understood and does not want it: the same would be refused again. */
const isRefusal = ({ status }: Reply) => status >= 200 && status < 500 && ![408, 425, 429].includes(status)
