import type { ToolCall } from '../../src/wire/tasks.ts'

/**
 * One thing that the agent does in a turn. A script is a list of them, played in order.
 * A step is used up while it is played, so what is left of a script is what is left of the work.
 */
export type Step =
  | { think: string }
  | { say: string }
  | { use: ToolCall; seconds: number }
  | { ask: string }
  | { decide: string }
  /** Waits for a file that another turn is writing, so many places from the front. */
  | { waitFor: string; place: number; seconds: number }
  /** Loses its connection and tries again, so many times. */
  | { retry: number }
  /** The turn breaks off; it can be taken up again where it stopped. */
  | { breakOff: true }
  /** The quota of the account is used up, and the turn waits until another account takes over. */
  | { usesUp: 'quota' | 'nothing more' }
  | { fail: string }

export interface TunnelPlace {
  position: number
  total: number
  file: string
}

/** Where a script is played: whoever runs the turn shows and keeps what happens on it. */
export interface Stage {
  beginStep(): void
  think(piece: string): void
  say(piece: string): void
  /** The same tool is shown again when its state changes. */
  use(tool: ToolCall): void
  ask(question: string): void
  decide(decision: string): void
  waitInTunnel(place: TunnelPlace | null): void
  retry(attempt: number, attempts: number): void
  useUpQuota(): void
  hasQuota(): boolean
}

export interface Ending {
  status: 'done' | 'interrupted' | 'error'
  message?: string
  /** It can go on as soon as another account takes over. */
  lacksQuota?: boolean
}
