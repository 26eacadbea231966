import { inject, ref, shallowRef, type InjectionKey } from 'vue'
import { inTime } from '@/platform/requests/patience'
import { createReading } from '@/platform/requests/reading'
import type { Server } from '@/platform/server'
import type { EfficiencyReport } from '@/wire/efficiency'
import { createOrders } from '../shared/createOrders'
import { LIMIT_MS, LONG_LIMIT_MS } from '../shared/limits'
import { untilNewest } from '../shared/untilNewest'
import { createLedger } from './ledger/createLedger'
import { viewOf, type ReportView } from './reportView'

const LOOK_AGAIN_MS = 5000

/** The report on show, and what can be changed in it. */
export function createReport(server: Server) {
  const view = shallowRef<ReportView | null>(null)
  /** Why there is no report. */
  const failure = ref('')
  const period = ref('')
  const focusOrder = ref<'desc' | 'asc'>('desc')
  let lookAgain: ReturnType<typeof setTimeout> | undefined
  const reading = createReading((isForced: boolean) =>
    server.get<EfficiencyReport>(
      `/api/telemetry/efficiency${isForced ? '?refresh=true' : ''}`,
      inTime(isForced ? LONG_LIMIT_MS : LIMIT_MS),
    ),
  )

  /** `isForced` has the server count everything anew. With `keepsOld`, what is on show stays where no answer comes. */
  const loadData = untilNewest(async (isForced: boolean = false, keepsOld: boolean = false) => {
    clearTimeout(lookAgain)
    if (isForced) ledger.statusFailure.value = ''
    const reply = await reading.read(isForced)
    if (!reply) return
    try {
      if (!reply.status) throw new Error('sunucuya ulaşılamadı')
      if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
      const next = viewOf(reply.body)
      const { days_active = 0, early_window_label = 'İlk', recent_window_label = 'Bugün' } = next.period
      period.value = `${days_active} Gün · ${early_window_label} → ${recent_window_label}`
      view.value = next
      failure.value = ''
      ledger.refused.clear()
    } catch (error) {
      // The line may be down still, and who looks there for a delivery whose answer was lost would save it again.
      if (keepsOld && view.value) return void (lookAgain = setTimeout(loadData, LOOK_AGAIN_MS, false, true))
      view.value = null
      failure.value = `Verimlilik verisi yüklenemedi: ${(error as Error).message}`
    }
  })

  const orders = createOrders(server)
  const ledger = createLedger(orders, loadData)

  return { view, failure, period, focusOrder, isLoading: reading.isReading, loadData, ledger, orders }
}

export type Report = ReturnType<typeof createReport>

export const reportKey: InjectionKey<Report> = Symbol('report')
export const useReport = () => inject(reportKey)!
