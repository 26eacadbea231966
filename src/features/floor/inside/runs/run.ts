export interface DevizadiRun {
  id: string
  trigger: 'manual' | 'webhook' | 'schedule'
  status: 'success' | 'failed' | 'running'
  target: string
  line: string
  date: string
  duration: string
  stepsCount: number
  /** What it has made ready, in short lines. */
  preparedActions: string[]
  agent: string
  canRetry?: boolean
  steps: DevizadiRunStep[]
}

export interface DevizadiRunStep {
  name: string
  status: 'success' | 'failed'
  duration: string
  output?: string
  error?: string
}

/** A building block of workflows, as the test bench tries it. */
export interface DevizadiBlock {
  id: string
  category: 'trigger' | 'model' | 'logic' | 'action'
  name: string
  icon: string
  desc: string
  testOutput: string
}
