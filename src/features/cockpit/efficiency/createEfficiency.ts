/*
 * Reads the efficiency report and opens its modal by setting the flag that the shared cockpit owns
 * and closes again.
 */
import type { EfficiencyReport } from '@/wire/efficiency'
import type { Workspace } from '@/workspace'
import { createWholeReading } from '../wholeReading'

/** The headlines of the efficiency report, and the way to the whole of it. */
export function createEfficiency({ cockpit, server }: Pick<Workspace, 'cockpit' | 'server'>) {
  // With forceRefresh the path ends in ?refresh=true. The check asks only that a summary is there:
  // an empty object passes, null or undefined does not.
  const { answer, hasFailed, read } = createWholeReading<[forceRefresh?: boolean], EfficiencyReport>(
    server,
    (forceRefresh) => `/api/telemetry/efficiency${forceRefresh ? '?refresh=true' : ''}`,
    ({ summary }) => Boolean(summary),
    'Cockpit efficiency fetch error:',
  )
  return {
    cockpitEfficiency: answer,
    hasMissedEfficiency: hasFailed,
    fetchCockpitEfficiency: read,
    openEfficiencyReport: () => void (cockpit.showEfficiencyReportModal.value = true),
  }
}
