import type { EventHandlers } from '@/features/turns/events/dispatch'
import type { Workspace } from '@/workspace'

/** The agents look at a web page from this device. The answer goes out whenever it is ready. */
export function browsingEvents(workspace: Pick<Workspace, 'browsing'>): EventHandlers {
  return { client_browser_task: (task) => void workspace.browsing.runClientBrowserTask(task) }
}
