import { randomUUID } from 'node:crypto'
import { failedWith, stoppedElsewhere } from '../../src/text/turns/endings.ts'
import type { Attachment } from '../../src/wire/attachments.ts'
import type { ChatMessage } from '../../src/wire/conversations.ts'
import type { PromptDirective, ReplyTo } from '../../src/wire/prompts.ts'
import type { ServerTask } from '../../src/wire/tasks.ts'
import { inNewWords } from '../agent/agent.ts'
import type { Step } from '../agent/stage.ts'
import type { Company } from '../company.ts'
import type { KeptConversation } from '../conversations/conversations.ts'
import { titleFor, untitled } from '../conversations/titles.ts'
import { enveloped } from './envelope.ts'
import { type Finish, isoOf, lastStepOf, now, textOf, tokensFor, type Turn } from './turn.ts'

export interface Prompt {
  text: string
  attachments: Attachment[]
  reply_to: ReplyTo | null
  model?: string
  asked_by?: string
}

/** What else is known of a prompt when its turn begins. */
export interface Origin {
  /** The id under which the prompt is stored. */
  message_id: string
  item_id?: string
  parent_conversation_id?: string
}

export interface Work {
  steps: Step[]
  directives: PromptDirective[]
}

/** A turn without its answer, which is kept in the transcript. */
type KeptTurn = Omit<Turn, 'answer'>

const defaultModel = 'gemini-4-argon'
const finishedTurnsKept = 30

/** What is written down about turns: enough to end them honestly, and to take them up again, after a restart. */
export function createLedger(company: Pick<Company, 'records' | 'conversations' | 'transcripts' | 'projects'>) {
  const { records, conversations, transcripts } = company
  const open = records.shelf<KeptTurn>('open_turns')
  const brokenOff = records.shelf<KeptTurn>('broken_off_turns')
  const finished = records.shelf<{ id: string; task: ServerTask }>('finished_turns')

  /** Keeps a turn as it stands. A sub-task's answer also stands in the conversation that it runs beside. */
  function save(turn: Turn) {
    turn.saved_at = now()
    const { answer, ...rest } = turn
    records.together(() => {
      open.put(turn.id, rest)
      transcripts.write(turn.conversation_id, turn.answer_key, { ...answer, id: `step_${lastStepOf(turn)}` })
      const { conversation_id: parallelConvId, parent_conversation_id: parentConvId } = turn
      const links = { isParallel: true, parallelConvId, parentConvId }
      if (parentConvId) transcripts.write(parentConvId, turn.answer_key, { ...answer, ...links })
    })
  }

  function writePrompt(turn: Turn, { attachments, reply_to }: Prompt) {
    const { prompt_key, prompt: text, model, id: db_task_id, directives: prompt_directives } = turn
    const message = { id: prompt_key, sender: 'user' as const, text, attachments, reply_to, model, db_task_id }
    const created_at = isoOf(turn.started_at)
    for (const home of [turn.conversation_id, turn.parent_conversation_id]) {
      if (!home) continue
      transcripts.write(home, prompt_key, { ...message, prompt_directives, created_at })
      const { msg_count } = conversations.need(home)
      const at = turn.started_at
      conversations.change(home, { msg_count: msg_count + 1, last_prompt_at: at, mtime: at })
    }
  }

  const answersIn = (conversationId: string) =>
    transcripts.read(conversationId).flatMap(({ sender, text }) => (sender === 'tovin' ? text : []))

  /** Writes down a prompt and the beginning of its answer. */
  function begin(conversation: KeptConversation, prompt: Prompt, work: Work, origin: Origin): Turn {
    const { message_id, ...names } = origin
    const id = randomUUID()
    const at = now()
    const model = prompt.model && prompt.model !== 'auto' ? prompt.model : defaultModel
    const answer_key = `answer_${id}`
    const created_at = isoOf(at)
    const gives_title = conversation.title === untitled && !conversation.custom_title
    const title = gives_title ? titleFor(prompt.text, prompt.attachments) : conversation.title
    const turn: Turn = {
      ...names,
      ...work,
      steps: inNewWords(work.steps, answersIn(conversation.id)),
      id,
      conversation_id: conversation.id,
      prompt: enveloped(prompt),
      model,
      asked_by: prompt.asked_by,
      started_at: at,
      saved_at: at,
      baseline: conversation.last_step,
      step: conversation.last_step,
      status: 'running',
      tunnel: null,
      tool: null,
      prompt_key: message_id,
      answer_key,
      answer: { id: answer_key, sender: 'tovin', text: '', created_at, isStreaming: true, model, db_task_id: id },
      text_start: 0,
      gives_title,
    }
    records.together(() => {
      writePrompt(turn, prompt)
      save(turn)
      conversations.change(conversation.id, { title, is_queue_held: false, additions: [] })
    })
    return turn
  }

  function closedAnswer(turn: Turn, { status, message }: Finish, at: number, earlierTokens: number): ChatMessage {
    const { answer } = turn
    const remarks: Partial<Record<Finish['status'], string>> = {
      cancelled: `\n\n${stoppedElsewhere}`,
      error: `\n\n${failedWith(message ?? '')}`,
    }
    const state = status === 'done' ? 'DONE' : 'CANCELLED'
    return {
      ...answer,
      text: answer.text + (remarks[status] ?? ''),
      isStreaming: false,
      can_resume: status === 'interrupted',
      finished_at_iso: isoOf(at),
      duration: Math.round(at - turn.started_at),
      tokens: tokensFor(turn.prompt, textOf(turn), earlierTokens),
      toolCalls: answer.toolCalls?.map((tool) => (tool.state === 'running' ? { ...tool, state } : tool)),
    }
  }

  /** Writes down how a turn ended. One that broke off can be taken up again, until the next one does. */
  function end(turn: Turn, finish: Finish, at: number) {
    const { conversation_id } = turn
    const before = conversations.need(conversation_id)
    const ended = { ...turn, answer: closedAnswer(turn, finish, at, before.total_tokens ?? 0) }
    const { input = 0, output = 0, net = 0 } = ended.answer.tokens ?? {}
    records.together(() => {
      save(ended)
      open.remove(turn.id)
      if (finish.status === 'interrupted') storeBrokenOff(ended)
      storeFinished(ended, finish, at, before)
      conversations.change(conversation_id, {
        mtime: at,
        last_response_at: at,
        last_step: lastStepOf(turn),
        unread_count: before.unread_count + (finish.status === 'done' ? 1 : 0),
        input_tokens: (before.input_tokens ?? 0) + input,
        output_tokens: (before.output_tokens ?? 0) + output,
        total_tokens: (before.total_tokens ?? 0) + net,
        is_queue_held: finish.status === 'cancelled',
      })
    })
    turn.answer = ended.answer
  }

  function storeBrokenOff({ answer: _answer, ...turn }: Turn) {
    const { conversation_id } = turn
    const older = removeBrokenOff(conversation_id)
    if (older) transcripts.write(conversation_id, older.answer_key, { ...older.answer, can_resume: false })
    brokenOff.put(conversation_id, turn)
  }

  function storeFinished(turn: Turn, { status }: Finish, finished_at: number, conversation: KeptConversation) {
    const { project_id, subproject_id, title: conversation_title } = conversation
    const { conversation_id, prompt, item_id, asked_by } = turn
    const task = {
      ...company.projects.describe(project_id, subproject_id),
      conversation_id,
      conversation_title,
      status,
      finished_at,
      prompt,
      queue_item_id: item_id,
      item_id,
      asked_by,
      prompt_topic: titleFor(prompt, []),
      text: textOf(turn),
    }
    finished.put(turn.id, { id: turn.id, task })
    for (const { id } of finished.list().slice(0, -finishedTurnsKept)) finished.remove(id)
  }

  /** Reads a turn back together with its answer. */
  function revive(kept: KeptTurn): Turn | null {
    const answer = transcripts.get(kept.conversation_id, kept.answer_key)
    return answer ? { ...kept, answer } : null
  }

  /** The turn that can be taken up again where it stopped. It is handed out once. */
  function removeBrokenOff(conversationId: string): Turn | null {
    const kept = brokenOff.get(conversationId)
    brokenOff.remove(conversationId)
    return kept ? revive(kept) : null
  }

  return {
    begin,
    save,
    end,
    removeBrokenOff,
    isBrokenOff: (conversationId: string) => Boolean(brokenOff.get(conversationId)),
    /** Turns that ran when the server stopped. */
    leftOpen: () => open.list().flatMap((kept) => revive(kept) ?? []),
    /** The last finished turns, newest first. */
    recent: () =>
      finished
        .list()
        .map(({ task }) => task)
        .toReversed(),
  }
}

export type Ledger = ReturnType<typeof createLedger>
