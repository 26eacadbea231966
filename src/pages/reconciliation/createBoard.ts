import { ref, shallowRef } from 'vue'
import { createReading } from '@/platform/requests/reading'
import type { Server } from '@/platform/server'
import type { ReconciliationDashboard } from '@/wire/reconciliation'
import { LIMIT_MS } from '../shared/limits'
import { untilNewest } from '../shared/untilNewest'
import { boardOf, type Board } from './board'
import { address } from './requests'

/** So long after a reading nobody else is expected to have decided. */
const FRESH_MS = 60_000

/** The month on show, as it was read last. `onMonth` hears when another one has come. */
export function createBoard(server: Server, onRead: (next: Board) => void, onMonth: (next: Board) => void) {
  const board = shallowRef<Board | null>(null)
  /** Why nothing can be shown. */
  const failure = ref('')
  /** 0 after a reading that failed. */
  let readAt = 0

  // Asked without a month, the server tells of the one that is due: a page may stay open over the end of one.
  const reading = createReading(() =>
    server.get<ReconciliationDashboard>(address, { signal: AbortSignal.timeout(LIMIT_MS) }),
  )

  const load = untilNewest(async (keepsOld = false) => {
    const reply = await reading.read()
    if (!reply) return
    try {
      if (!reply.status) throw new Error('sunucuya ulaşılamadı')
      if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
      const next = boardOf(reply.body)
      const isAnother = board.value !== null && next.batch.period !== period()
      onRead(next)
      board.value = next
      failure.value = ''
      readAt = Date.now()
      if (isAnother) onMonth(next)
    } catch (error) {
      readAt = 0
      if (!keepsOld || !board.value) failure.value = `Veri yüklenemedi: ${(error as Error).message}`
    }
  })
  let loading: Promise<void> | undefined
  const loadDashboard = (keepsOld?: boolean) => (loading = load(keepsOld))

  /** Its key; empty where none is prepared. */
  const period = () => board.value?.batch.period ?? ''

  return {
    board,
    failure,
    period,
    loadDashboard,
    /** Other devices decide about the month, too. Where no answer comes, what was on show stays. */
    lookAgain: () => loadDashboard(true),
    isShown: () => loading,
    isFresh: () => Date.now() - readAt < FRESH_MS,
  }
}

export type BoardOnShow = ReturnType<typeof createBoard>
