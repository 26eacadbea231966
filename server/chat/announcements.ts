import type { ChatEvent, ChatEventOf } from '../../src/wire/events.ts'
import type { Company } from '../company.ts'
import { titleFor } from '../conversations/titles.ts'
import { type Finish, isoOf, referTo, textOf, type Turn } from './turn.ts'

/** How the devices learn where a turn stands. */
export function createAnnouncements({ conversations, projects }: Pick<Company, 'conversations' | 'projects'>) {
  /** A prompt runs. Every copy of it is answered with this. */
  function running(turn: Turn): ChatEventOf<'ack'> {
    const { title, project_id, subproject_id } = conversations.need(turn.conversation_id)
    return {
      type: 'ack',
      status: 'running',
      ...referTo(turn),
      title,
      project_id,
      subproject_id,
      started_at: turn.started_at,
      last_prompt_at: turn.started_at,
      prompt_directives: turn.directives,
      baseline_step_max: turn.baseline,
    }
  }

  function beginning(turn: Turn): ChatEvent[] {
    const { directives: prompt_directives, baseline: baseline_step_max, model } = turn
    const { title } = conversations.need(turn.conversation_id)
    const is_parallel = Boolean(turn.parent_conversation_id)
    return [
      running(turn),
      { type: 'chat_task_started', ...referTo(turn), prompt_directives, baseline_step_max },
      { type: 'init', ...referTo(turn), model, title, is_parallel },
    ]
  }

  function ending(turn: Turn, { status, message }: Finish, at: number): ChatEvent[] {
    const { conversation_id, model, answer } = turn
    const { title, project_id, subproject_id, unread_count } = conversations.need(conversation_id)
    const reference = { ...referTo(turn), model }
    const finished_at = isoOf(at)
    const naming: ChatEvent[] = turn.gives_title ? [{ type: 'title_updated', conversation_id, title }] : []
    if (status === 'cancelled') return [...naming, { type: 'cancelled', ...reference }]
    if (status === 'error') return [...naming, { type: 'error', ...reference, message, finished_at }]
    const done: ChatEvent = {
      type: 'done',
      ...reference,
      ...projects.describe(project_id, subproject_id),
      title,
      conversation_title: title,
      status,
      finished_at,
      unread_count,
      can_resume: status === 'interrupted',
      response: textOf(turn),
      prompt_topic: titleFor(turn.prompt, []),
      prompt_directives: turn.directives,
      duration_seconds: answer.duration,
    }
    return [...naming, done]
  }

  return { running, beginning, ending }
}

export type Announcements = ReturnType<typeof createAnnouncements>
