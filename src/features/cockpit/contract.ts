import type { Ref } from 'vue'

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
  selectedJob: Ref<object | null>
  showEfficiencyReportModal: Ref<boolean>
  closeEfficiencyReport(): void
}
