import type { ServerTask } from '../../src/wire/tasks.ts'
import type { Company } from '../company.ts'
import { wordsOf } from './envelope.ts'
import { now, textOf, type Turn } from './turn.ts'

const summaryLength = 80

/** The running turns as the devices know them. */
export function createTasks(company: Pick<Company, 'turns' | 'queue' | 'conversations' | 'projects'>) {
  function describe(turn: Turn): ServerTask {
    const { title, part_number, project_id, subproject_id } = company.conversations.need(turn.conversation_id)
    const { tunnel } = turn
    const queued_prompts = company.queue.list(turn.conversation_id)
    return {
      ...company.projects.describe(project_id, subproject_id),
      conversation_id: turn.conversation_id,
      title,
      part_number,
      status: turn.status,
      tunnel_state: tunnel ? 'waiting' : 'processing',
      queue_position: tunnel?.position,
      queue_total: tunnel?.total,
      locked_file: tunnel?.file,
      started_at: turn.started_at,
      elapsed_seconds: Math.round(now() - turn.started_at),
      prompt: turn.prompt,
      prompt_summary: wordsOf(turn.prompt).slice(0, summaryLength),
      prompt_directives: turn.directives,
      queued_prompts,
      queued_prompts_count: queued_prompts.length,
      queue_item_id: turn.item_id,
      item_id: turn.item_id,
      model: turn.model,
      current_tool: turn.tool,
      baseline_step_max: turn.baseline,
    }
  }

  const describeWhole = (turn: Turn): ServerTask => ({
    ...describe(turn),
    text: textOf(turn),
    thought: turn.answer.thought,
    tool_calls: turn.answer.toolCalls,
  })

  /** The whole task holds the answer so far; the short one is what is told again and again. */
  function of(conversationId: string, size: 'short' | 'whole' = 'short'): ServerTask | undefined {
    const turn = company.turns.of(conversationId)
    return turn && (size === 'whole' ? describeWhole(turn) : describe(turn))
  }

  function all(size: 'short' | 'whole' = 'short'): Record<string, ServerTask> {
    return Object.fromEntries(
      company.turns
        .all()
        .map((turn) => [turn.conversation_id, size === 'whole' ? describeWhole(turn) : describe(turn)]),
    )
  }

  return { of, all }
}

export type Tasks = ReturnType<typeof createTasks>
