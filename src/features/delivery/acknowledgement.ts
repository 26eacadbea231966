import { normalizePromptMatch } from '@/text/prompts/matching'
import type { ChatEvent, ChatEventOf, ChatEventType, TurnReference } from '@/wire/events'
import type { ServerTask } from '@/wire/tasks'
import type { Parcel } from './outbox'

const acknowledgingTypes = new Set<ChatEventType>([
  'ack',
  'init',
  'step_update',
  'sync_state',
  'result',
  'done',
  'already_completed',
  'code_tunnel_waiting',
  'code_tunnel_active',
])

/** What an event says about prompts that have arrived. */
interface Evidence {
  itemId?: string
  /** Where no item is named: the conversations whose prompt it may be. */
  conversationIds: (string | null | undefined)[]
  /** The words of the prompt, where the event repeats them. */
  prompt?: string
}

/**
 * The prompts that an event shows to have arrived. An event that names a prompt's item speaks of that prompt alone; any
 * other speaks of what was sent to its conversation, or to the open one where it names none or concerns the open view.
 */
export function acknowledgedBy(
  event: ChatEvent,
  parcels: readonly Parcel[],
  openConversationId: string | null,
  concernsOpenView: () => boolean,
): Parcel[] {
  if (!parcels.length || !acknowledgingTypes.has(event.type)) return []
  const evidence = event.type === 'sync_state' ? evidenceOfTasks(event) : [evidenceOf(event)]
  return parcels.filter((parcel) => evidence.some((piece) => proves(piece, parcel)))

  function evidenceOf(about: ChatEvent): Evidence {
    const { conversation_id, prompt } = about
    const { old_conversation_id } = about as ChatEventOf<'init'>
    const isAboutOpenOne = !conversation_id || concernsOpenView()
    return {
      itemId: itemOf(about),
      conversationIds: [conversation_id, old_conversation_id, isAboutOpenOne ? openConversationId : null],
      prompt,
    }
  }
}

/** A snapshot comes with every opening of the socket: it speaks only of the turns that it lists. */
function evidenceOfTasks({ tasks, task, last_finished }: ChatEventOf<'sync_state'>): Evidence[] {
  const ofTask = (one: ServerTask, conversationId = one.conversation_id): Evidence => ({
    itemId: itemOf(one),
    conversationIds: [conversationId],
    prompt: one.prompt ?? '',
  })
  const listed = Object.entries(tasks ?? {}).map(([id, one]) => ofTask(one, id))
  const single = [task, last_finished].flatMap((one) => (one ? ofTask(one) : []))
  return [...listed, ...single].filter(({ itemId, prompt }) => itemId || prompt)
}

const itemOf = ({ queue_item_id, item_id }: Pick<TurnReference, 'queue_item_id' | 'item_id'>) =>
  queue_item_id || item_id

function proves({ itemId, conversationIds, prompt }: Evidence, { id, lane, payload, wasSent }: Parcel): boolean {
  if (itemId) return itemId === id
  const isOfConversation = conversationIds.includes(lane) || conversationIds.includes(payload.conversation_id)
  // While a turn runs, its events go on whether or not an addition to it has arrived.
  if (!wasSent || !isOfConversation || payload.action === 'append') return false
  return !prompt || normalizePromptMatch(prompt) === normalizePromptMatch(payload.prompt)
}
