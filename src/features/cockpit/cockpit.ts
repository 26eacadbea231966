/*
 * Holds the cockpit's small page state itself and brings in the readings and the radar intake
 * through dynamic imports, so that their code is not part of what loads with this module.
 * createEfficiency sets the modal's flag that is kept here.
 */
import { ref } from 'vue'
import { later, offer } from '@/platform/later'
import type { RadarInsight } from '@/wire/insights'
import type { Workspace } from '@/workspace'
import type { Cockpit } from './contract'

export function createTovinCockpitModule(workspace: Pick<Workspace, 'insideOf'>): Cockpit {
  const readings = later(async () => workspace.insideOf((await import('./inside')).createReadings))
  const intake = later(() => import('./jobs/createInsightIntake'))
  const showEfficiencyReportModal = ref(false)

  async function addInsight(insight: RadarInsight) {
    const { createInsightIntake } = await intake()
    workspace.insideOf(createInsightIntake).addInsight(insight)
  }

  return {
    ...offer(readings, 'fetchCockpitTelemetry'),
    selectedJob: ref(null),
    addInsight,
    showEfficiencyReportModal,
    // The void makes the handler return undefined instead of the assigned false.
    closeEfficiencyReport: () => void (showEfficiencyReportModal.value = false),
  }
}
