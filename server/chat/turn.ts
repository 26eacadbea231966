import type { ChatMessage, TokenUse } from '../../src/wire/conversations.ts'
import type { TurnReference } from '../../src/wire/events.ts'
import type { PromptDirective } from '../../src/wire/prompts.ts'
import type { ToolCall } from '../../src/wire/tasks.ts'
import type { Step, TunnelPlace } from '../agent/stage.ts'

/** One prompt being answered. Times are epoch seconds. */
export interface Turn {
  id: string
  conversation_id: string
  /** The conversation beside whose own turn this one runs. */
  parent_conversation_id?: string
  /** The id that the prompt had on its device. One that did not wait is stored under another. */
  item_id?: string
  /** In its envelope. */
  prompt: string
  directives: PromptDirective[]
  model: string
  /** The person whose devices tell when it is done. */
  asked_by?: string
  started_at: number
  saved_at: number
  /** The number of the last step before this turn, and of the one it is at. */
  baseline: number
  step: number
  /** What is left of the script. */
  steps: Step[]
  status: 'running' | 'thinking' | 'tunnel_waiting'
  tunnel: TunnelPlace | null
  tool: ToolCall | null
  /** The key of the stored prompt, and of the answer. */
  prompt_key: string
  answer_key: string
  answer: ChatMessage
  /** Where this turn's own words begin: an answer that was taken up again has older ones before them. */
  text_start: number
  /** The title of the conversation follows from this turn. */
  gives_title: boolean
}

export interface Finish {
  status: 'done' | 'interrupted' | 'cancelled' | 'error'
  /** What went wrong. */
  message?: string
  lacksQuota?: boolean
}

export const now = () => Date.now() / 1000
export const isoOf = (seconds: number) => new Date(seconds * 1000).toISOString()
export const textOf = (turn: Turn) => turn.answer.text.slice(turn.text_start).trimStart()

/** An answer is named after its last step; a turn takes at least one. */
export const lastStepOf = (turn: Turn) => Math.max(turn.step, turn.baseline + 1)

/** How every event of a turn names it. */
export function referTo(turn: Turn): TurnReference & Pick<Turn, 'asked_by'> {
  const { id: task_db_id, conversation_id, parent_conversation_id, item_id, prompt, asked_by } = turn
  return { conversation_id, parent_conversation_id, queue_item_id: item_id, item_id, task_db_id, prompt, asked_by }
}

const charactersPerToken = 4
const instructionTokens = 900

/** A plausible bill: there is no model here that could write a real one. */
export function tokensFor(prompt: string, answer: string, earlier: number): Required<TokenUse> {
  const input = instructionTokens + Math.ceil(prompt.length / charactersPerToken)
  const output = Math.ceil(answer.length / charactersPerToken)
  const context = input + output + earlier
  return {
    input,
    output,
    cache: earlier,
    total: context,
    net: input + output,
    context,
    effective_context: context,
    wire_cache: earlier,
  }
}
