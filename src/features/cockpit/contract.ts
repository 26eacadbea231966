import type { Ref } from 'vue'
import type { RadarInsight } from '@/wire/insights'
import type { LibraryJob } from './jobs/libraryJob'

/** The owner's cockpit: what the agents did, what is due, what waits for a word, and the jobs that stand ready. */
export interface Cockpit {
  /** Reads everything that the cockpit shows. */
  fetchCockpitTelemetry(): Promise<void>
  /** The job whose sheet is open. */
  selectedJob: Ref<LibraryJob | null>
  /** Puts what the radar found into the job library, and asks the founder about it at the approval desk. */
  addInsight(insight: RadarInsight): Promise<void>
  showEfficiencyReportModal: Ref<boolean>
  closeEfficiencyReport(): void
}
