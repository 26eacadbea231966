import { ref } from 'vue'
import { persistently } from '@/platform/later'
import type { RadarInsight } from '@/wire/insights'
import type { Workspace } from '@/workspace'
import type { Cockpit, CockpitTelemetry } from './contract'

export function createTovinCockpitModule(workspace: Pick<Workspace, 'insideOf' | 'server'>): Cockpit {
  const cockpitStats = ref<CockpitTelemetry | null>(null)
  const showEfficiencyReportModal = ref(false)

  async function fetchCockpitTelemetry() {
    const { ok, status, body } = await workspace.server.get<CockpitTelemetry>('/api/telemetry/cockpit?days=14')
    if (ok && body?.daily_series) cockpitStats.value = body
    else if (status === 0) console.warn('Cockpit telemetry fetch error:', 'yanıt gelmedi')
  }

  async function takeInsight(insight: RadarInsight) {
    const { createInsightIntake } = await persistently(() => import('./radar/createInsightIntake'))
    workspace.insideOf(createInsightIntake).takeInsight(insight)
  }

  const closeEfficiencyReport = () => void (showEfficiencyReportModal.value = false)

  return {
    cockpitStats,
    fetchCockpitTelemetry,
    selectedJob: ref(null),
    takeInsight,
    showEfficiencyReportModal,
    closeEfficiencyReport,
  }
}
