import type { Workspace } from '@/workspace'
import { createActivity } from './activity/createActivity'
import { createEfficiency } from './efficiency/createEfficiency'
import { createReminders } from './reminders/createReminders'

/** Everything that the cockpit reads from the server: how the agents worked, what is due, what came of it. */
export function createReadings({ insideOf }: Pick<Workspace, 'insideOf'>) {
  const activity = insideOf(createActivity)
  const reminders = insideOf(createReminders)
  const efficiency = insideOf(createEfficiency)

  async function fetchCockpitTelemetry() {
    void reminders.fetchCockpitReminders()
    void efficiency.fetchCockpitEfficiency()
    await activity.readActivity()
  }

  return { fetchCockpitTelemetry }
}
