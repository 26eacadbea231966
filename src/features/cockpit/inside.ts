import type { Workspace } from '@/workspace'
import { createEfficiency } from './efficiency/createEfficiency'
import { createReminders } from './reminders/createReminders'
import { createTelemetry } from './telemetry/createTelemetry'

/** What the cockpit reads from the server. */
export function createReadings({ insideOf }: Pick<Workspace, 'insideOf'>) {
  const telemetry = insideOf(createTelemetry)
  const reminders = insideOf(createReminders)
  const efficiency = insideOf(createEfficiency)

  async function fetchCockpitTelemetry() {
    void reminders.fetchCockpitReminders()
    void efficiency.fetchCockpitEfficiency()
    await telemetry.readTelemetry()
  }

  return { fetchCockpitTelemetry }
}
