import { randomUUID } from 'node:crypto'
import type { Conversation, ConversationDetail, ScrollState } from '../../src/wire/conversations.ts'
import { Refusal } from '../api.ts'
import type { Turn } from '../chat/turn.ts'
import type { Company } from '../company.ts'
import { untitled } from './titles.ts'

/** A conversation as it is kept. What follows from the running turns and the queue is added when it is shown. */
export interface KeptConversation extends Conversation {
  title: string
  project_id: string
  subproject_id: string | null
  created_at: number
  msg_count: number
  unread_count: number
  last_prompt_at: number
  scroll_state: Partial<ScrollState>
  /** The number of the last step that an agent took here. */
  last_step: number
  /** After a stop the queue waits until it is asked to go on. */
  is_queue_held: boolean
  /** What was added to the latest turn while it ran. */
  additions: string[]
}

const now = () => Date.now() / 1000

export function createConversations(
  company: Pick<Company, 'records' | 'transcripts' | 'turns' | 'ledger' | 'tasks' | 'queue' | 'topics'>,
) {
  const conversations = company.records.shelf<KeptConversation>('conversations')
  /** Those that are no more, each with the one into which it was merged. */
  const gone = company.records.shelf<{ mergedInto?: string }>('gone_conversations')
  const find = (id: string) => conversations.get(id)

  function need(id: string): KeptConversation {
    const conversation = find(id)
    if (!conversation) throw new Refusal(404, 'Sohbet bulunamadı.')
    return conversation
  }

  /** The conversation that this one has become, if it was not deleted. */
  function follow(id: string): string | undefined {
    const left = gone.get(id)
    return left ? left.mergedInto && follow(left.mergedInto) : id
  }

  /** The conversation that takes what is meant for this one. What is meant for a deleted one is its writer's again. */
  function currentIdOf(id: string): string {
    const current = follow(id)
    if (!current) throw new Refusal(404, 'Bu sohbet silinmiş.')
    return current
  }

  const projectOf = (id: string) => find(follow(id) ?? '')?.project_id

  function create(facts: Partial<KeptConversation>): KeptConversation {
    const conversation = {
      id: randomUUID(),
      title: untitled,
      project_id: 'tovin',
      subproject_id: null,
      created_at: now(),
      mtime: now(),
      msg_count: 0,
      unread_count: 0,
      last_prompt_at: now(),
      scroll_state: {},
      last_step: 0,
      is_queue_held: false,
      additions: [],
      ...facts,
    }
    conversations.put(conversation.id, conversation, conversation.project_id)
    gone.remove(conversation.id)
    return conversation
  }

  function change(id: string, facts: Partial<KeptConversation>): KeptConversation {
    const conversation = { ...need(id), ...facts, updated_at: now() }
    conversations.put(id, conversation, conversation.project_id)
    return conversation
  }

  function remove(id: string, mergedInto?: string) {
    company.turns.cancel(id)
    company.records.together(() => {
      company.queue.clear(id)
      company.transcripts.clear(id)
      conversations.remove(id)
      gone.put(id, { mergedInto })
    })
  }

  /** Newest prompt first. Without a sub-project the whole project is listed. */
  function list(projectId: string, subprojectId?: string): KeptConversation[] {
    return conversations
      .list(projectId)
      .filter(({ subproject_id }) => subprojectId === undefined || subproject_id === subprojectId)
      .toSorted((one, other) => other.last_prompt_at - one.last_prompt_at)
  }

  function show(kept: KeptConversation): Conversation {
    const {
      scroll_state: _scroll,
      last_step: _step,
      is_queue_held: _held,
      additions: _additions,
      ...conversation
    } = kept
    const task = company.tasks.of(kept.id)
    return {
      ...conversation,
      turn_count: kept.msg_count,
      has_unread_response: kept.unread_count > 0,
      is_running: Boolean(task),
      tunnel_state: task ? (task.tunnel_state === 'waiting' ? 'waiting' : 'processing') : 'idle',
      queue_position: task?.queue_position ?? 0,
      queue_total: task?.queue_total ?? 0,
      locked_file: task?.locked_file ?? null,
      queued_prompts_count: company.queue.list(kept.id).length,
    }
  }

  /** Everything that a page needs to open the conversation. Reading it marks nothing as read. */
  function open(askedFor: string): ConversationDetail {
    const id = currentIdOf(askedFor)
    const kept = need(id)
    const writesHere = (turn: Turn) => [turn.conversation_id, turn.parent_conversation_id].includes(id)
    // A full disk keeps nobody from reading.
    company.records.ifPossible(() => company.turns.all().filter(writesHere).forEach(company.ledger.save))
    return {
      ...show(kept),
      messages: company.transcripts.read(id),
      queue: company.queue.list(id),
      active_task: company.tasks.of(id, 'whole') ?? null,
      scroll_state: kept.scroll_state as ScrollState,
      had_unread_before_open: kept.unread_count > 0,
      next_part_number: company.topics.nextPart(kept),
    }
  }

  return { find, need, currentIdOf, projectOf, create, change, remove, list, show, open }
}

export type Conversations = ReturnType<typeof createConversations>
