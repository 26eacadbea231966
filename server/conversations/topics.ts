import type { ChatMessage, Conversation } from '../../src/wire/conversations.ts'
import { mergedTopic } from '../../src/features/conversations/merging/mergedTopic.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import type { KeptConversation } from './conversations.ts'
import { topicOf } from './titles.ts'

interface Continuation {
  new_conversation: Conversation
  base_title: string
  part_number: number
  reused_existing: boolean
}

/** A topic that outgrows a conversation goes on in a new one; conversations of one topic can become one again. */
export function createTopics(
  company: Pick<Company, 'records' | 'conversations' | 'transcripts' | 'turns' | 'queue' | 'closing'>,
) {
  const rootOf = ({ id, family_root_id }: KeptConversation) => family_root_id ?? id

  function parts(conversation: KeptConversation): KeptConversation[] {
    const root = rootOf(conversation)
    return company.conversations.list(conversation.project_id).filter((other) => rootOf(other) === root)
  }

  /** The number under which the conversation would be put away now. */
  function nextPart(conversation: KeptConversation): number {
    return 1 + Math.max(0, ...parts(conversation).map(({ part_number }) => part_number ?? 0))
  }

  /** Puts the conversation away as a numbered part and hands out an empty one with the topic's name. */
  function carryOn(id: string, asker: string): Continuation {
    const old = company.conversations.need(id)
    const base_title = topicOf(old.title)
    const part_number = old.part_number ?? nextPart(old)
    const isFree = (part: KeptConversation) => part.id !== id && !part.is_closed && part.msg_count === 0
    const unused = parts(old).find((part) => isFree(part) && !company.queue.list(part.id).length)
    const next = company.records.together(() => {
      company.conversations.change(id, { part_number, title: `${base_title} #${part_number}` })
      if (unused) return company.conversations.change(unused.id, marksOf(old))
      const { project_id, subproject_id } = old
      const place = { project_id, subproject_id, parent_conv_id: id, family_root_id: rootOf(old) }
      return company.conversations.create({ ...place, ...marksOf(old), title: base_title, custom_title: true })
    })
    company.closing.close(id, asker)
    const new_conversation = company.conversations.show(next)
    return { new_conversation, base_title, part_number, reused_existing: Boolean(unused) }
  }

  /** The open conversation that takes the prompts which still reach a closed one. */
  function successorOf(closed: KeptConversation, deviceId: string): KeptConversation {
    const open = parts(closed).find((part) => !part.is_closed)
    return open ?? company.conversations.need(carryOn(closed.id, deviceId).new_conversation.id)
  }

  /** Makes one conversation of several, in the order in which things were said. */
  function merge(ids: string[], targetId: string | null, deletesSources: boolean) {
    const sources = [...new Set(ids)].map(company.conversations.need)
    const target = sources.find(({ id }) => id === targetId) ?? sources.find((one) => !one.is_closed) ?? sources[0]
    if (!target || sources.length < 2) throw new Refusal(400, 'Birleştirmek için en az iki sohbet seçin.')
    const isBusy = ({ id }: KeptConversation) =>
      company.turns.all().some((turn) => [turn.conversation_id, turn.parent_conversation_id].includes(id))
    if (sources.some(isBusy))
      throw new Refusal(409, 'Yanıtı süren bir sohbet birleştirilemez. Yanıt bitince yeniden deneyin.')

    const askedAt = ([prompt]: ChatMessage[]) => Date.parse(prompt?.created_at ?? '')
    const said = sources
      .flatMap(({ id }) => turnsOf(company.transcripts.read(id)))
      .toSorted((one, other) => askedAt(one) - askedAt(other))
      .flat()
    const sum = (count: (conversation: KeptConversation) => number) =>
      sources.reduce((total, source) => total + count(source), 0)
    const latest = (time: (conversation: KeptConversation) => number) => Math.max(...sources.map(time))

    const merged = company.records.together(() => {
      company.transcripts.clear(target.id)
      let step = 0
      const taken = new Set<string>()
      for (const [place, message] of said.entries()) {
        const own = taken.has(message.id) ? `${message.id}_${place}` : message.id
        const id = message.sender === 'tovin' ? `step_${++step}` : own
        taken.add(id)
        company.transcripts.write(target.id, id, { ...message, id })
      }
      for (const { id } of sources) if (id !== target.id) company.queue.move(id, target.id)
      for (const { id } of sources) if (id !== target.id && deletesSources) company.conversations.remove(id, target.id)
      return company.conversations.change(target.id, {
        title: mergedTopic(sources.map(({ title }) => title)),
        part_number: undefined,
        mtime: Date.now() / 1000,
        msg_count: sum(({ msg_count }) => msg_count),
        unread_count: sum(({ unread_count }) => unread_count),
        last_prompt_at: latest(({ last_prompt_at }) => last_prompt_at),
        last_step: Math.max(
          step,
          latest(({ last_step }) => last_step),
        ),
        input_tokens: sum(({ input_tokens }) => input_tokens ?? 0),
        output_tokens: sum(({ output_tokens }) => output_tokens ?? 0),
        total_tokens: sum(({ total_tokens }) => total_tokens ?? 0),
        scroll_state: {},
      })
    })
    return {
      target_conversation_id: target.id,
      conversation: company.conversations.show(merged),
      total_turns: merged.msg_count,
    }
  }

  return { nextPart, carryOn, successorOf, merge }
}

/** Whom or what a conversation is about, and that its prompts run without context, holds for all its parts. */
const marksOf = ({
  crm_contact_id,
  is_crm_contact_chat,
  is_zen_room_chat,
  is_stateless,
  stateless,
  no_context,
}: KeptConversation) => ({
  crm_contact_id,
  is_crm_contact_chat,
  is_zen_room_chat,
  is_stateless,
  stateless,
  no_context,
})

/** Who asked in two conversations at once finds each answer behind its own prompt. */
function turnsOf(messages: ChatMessage[]): ChatMessage[][] {
  const turns: ChatMessage[][] = []
  for (const message of messages)
    if (message.sender === 'user' || !turns.length) turns.push([message])
    else turns.at(-1)!.push(message)
  return turns
}

export type Topics = ReturnType<typeof createTopics>
