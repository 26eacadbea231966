import type { Ref } from 'vue'
import type { RadarInsight } from '@/wire/insights'
import type { LibraryJob } from './jobs/libraryJob'

/** What the cockpit's instruments show; the server computes all of it. */
export interface CockpitTelemetry {
  daily_series: object[]
}

/** The owner's cockpit: telemetry, the job library and the efficiency report. */
export interface Cockpit {
  /** Null until it has been read once. */
  cockpitStats: Ref<CockpitTelemetry | null>
  fetchCockpitTelemetry(): Promise<void>
  /** The job whose sheet is open. */
  selectedJob: Ref<LibraryJob | null>
  /** Puts what the radar found into the job library, and asks the founder about it at the approval desk. */
  takeInsight(insight: RadarInsight): Promise<void>
  showEfficiencyReportModal: Ref<boolean>
  closeEfficiencyReport(): void
}
