import { ref } from 'vue'
import type { Workspace } from '@/workspace'
import type { Cockpit, CockpitTelemetry } from './contract'

export function createTovinCockpitModule(workspace: Pick<Workspace, 'server'>): Cockpit {
  const cockpitStats = ref<CockpitTelemetry | null>(null)
  const showEfficiencyReportModal = ref(false)

  async function fetchCockpitTelemetry() {
    const { ok, status, body } = await workspace.server.get<CockpitTelemetry>('/api/telemetry/cockpit?days=14')
    if (ok && body?.daily_series) cockpitStats.value = body
    else if (status === 0) console.warn('Cockpit telemetry fetch error:', 'yanıt gelmedi')
  }

  const closeEfficiencyReport = () => void (showEfficiencyReportModal.value = false)

  return {
    cockpitStats,
    fetchCockpitTelemetry,
    selectedJob: ref(null),
    showEfficiencyReportModal,
    closeEfficiencyReport,
  }
}
