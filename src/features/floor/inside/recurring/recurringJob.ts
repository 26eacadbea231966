/** A duty that an agent has again and again. The times are labels: nothing is scheduled here. */
export interface RecurringJob {
  id: string
  name: string
  dept: string
  agent: string
  avatar: string
  cronExpr: string
  /** The same in words. */
  cronHuman: string
  lastRun: string
  status: 'success' | 'running'
  statusText: string
  outputChannel: string
  notifyEnabled: boolean
  purpose: string
  lastOutput: string
  /** How much it may do by itself. */
  authority: string
}
