import { randomUUID } from 'node:crypto'
import type { Attachment } from '../../src/wire/attachments.ts'
import type { ChatMessage } from '../../src/wire/conversations.ts'
import type { ChatEvent } from '../../src/wire/events.ts'
import type { ReplyTo } from '../../src/wire/prompts.ts'
import { stepsForAddition } from '../agent/agent.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { enveloped, wordsOf } from './envelope.ts'
import type { Prompt } from './ledger.ts'
import { now, referTo, textOf, type Turn } from './turn.ts'

export interface PromptEdit {
  conversation_id: string
  message_id: string
  db_task_id?: string | null
  prev_text?: string
  text: string
  /** Without a list, the prompt keeps the files that it has. */
  attachments?: Attachment[]
  reply_to: ReplyTo | null
}

/** Stands before the words that have joined a prompt. */
const mark = '[Eklenen İstem]: '

const markOf = ({ text, attachments }: Prompt) => JSON.stringify([text, attachments.map(({ url }) => url)])

const hasWords = ({ text }: ChatMessage, words: string) => wordsOf(text).trim() === words.trim()

/** A stored prompt with new contents. */
const inTranscript = (stored: ChatMessage, news: Pick<ChatMessage, 'text' | 'attachments' | 'reply_to'>) => ({
  ...stored,
  ...news,
  text: enveloped(news),
})

const contentOf = ({ text, attachments = [], reply_to }: Pick<ChatMessage, 'text' | 'attachments' | 'reply_to'>) =>
  JSON.stringify([wordsOf(text), attachments.map(({ url }) => url), reply_to?.id])

export function mergeAttachments(mine: Attachment[], added: Attachment[]): Attachment[] {
  return [...mine, ...added.filter(({ url }) => !mine.some((attachment) => attachment.url === url))]
}

/** Words that reach a turn after it began: added to it, changed in it, or asking it to go on. */
export function createAdditions(company: Company) {
  const { conversations, transcripts, sockets } = company

  /** For additions without an id: the latest turn takes the same words only once, also when it is over. */
  const hasTaken = (conversationId: string, prompt: Prompt) =>
    Boolean(conversations.find(conversationId)?.additions.includes(markOf(prompt)))

  function remember(conversationId: string, prompt: Prompt) {
    const { additions } = conversations.need(conversationId)
    conversations.change(conversationId, { additions: [...additions, markOf(prompt)] })
  }

  /** What a device needs to go on in the same answer. */
  function continuation(turn: Turn) {
    const { answer, started_at } = turn
    const progress = { partial_text: textOf(turn), thought: answer.thought, tool_calls: answer.toolCalls }
    return { ...referTo(turn), ...progress, started_at, last_prompt_at: now() }
  }

  /** Answers what the devices are to hear once it is kept. */
  function append(turn: Turn, prompt: Prompt): ChatEvent {
    const { conversation_id, parent_conversation_id, prompt_key } = turn
    const { text: added, attachments, reply_to } = prompt
    const stored = transcripts.get(conversation_id, prompt_key)!
    const text = [wordsOf(stored.text), added && mark + added].filter(Boolean).join('\n\n')
    turn.steps.push(...stepsForAddition(added))
    const files = mergeAttachments(stored.attachments ?? [], attachments)
    const joined = inTranscript(stored, { text, attachments: files, reply_to: reply_to ?? stored.reply_to })
    company.records.together(() => {
      transcripts.write(conversation_id, prompt_key, joined)
      if (parent_conversation_id) transcripts.write(parent_conversation_id, prompt_key, joined)
      remember(conversation_id, prompt)
      conversations.change(conversation_id, { last_prompt_at: now() })
      company.ledger.save(turn)
    })
    const addition = { added_prompt: enveloped(prompt), attachments, reply_to: reply_to ?? undefined }
    return { type: 'appending_prompt', ...continuation(turn), ...addition }
  }

  /** A card that the page drew itself has another id here: then its words find it, the newest first. */
  function findPrompt({ conversation_id, message_id, db_task_id, prev_text, text }: PromptEdit) {
    const prompts = transcripts.entries(conversation_id).filter(({ message }) => message.sender === 'user')
    return (
      prompts.find(({ message }) => message.id === message_id) ??
      prompts.find(({ message }) => db_task_id && message.db_task_id === db_task_id) ??
      prompts.findLast(({ message }) => prev_text && hasWords(message, prev_text)) ??
      // The edit has arrived before, and its answer was lost.
      prompts.findLast(({ message }) => prev_text && hasWords(message, text))
    )
  }

  /** What was added after its editor had read the prompt stays in it. */
  function withLaterAdditions({ text, prev_text = '' }: PromptEdit, stored: string): string {
    // A page takes what joins files without words for their own words.
    const known = prev_text && stored.startsWith(mark + prev_text) ? mark + prev_text : prev_text
    const later = stored.split(mark).slice(known.split(mark).length)
    return [text.trim(), ...later.map((words) => mark + words.trim())].filter(Boolean).join('\n\n')
  }

  function edit(told: PromptEdit, asker: string) {
    const change = { ...told, text: wordsOf(told.text), prev_text: wordsOf(told.prev_text ?? '') }
    const { conversation_id, message_id, reply_to } = change
    const found = findPrompt(change)
    if (!found) throw new Refusal(404, 'Düzenlenecek istem bulunamadı.')
    const text = withLaterAdditions(change, wordsOf(found.message.text))
    const { db_task_id } = found.message
    const { attachments = found.message.attachments ?? [] } = change
    // A repeated request must not make the agent hear the same words again.
    const isNews = contentOf(found.message) !== contentOf({ text, attachments, reply_to })
    if (!isNews) return { db_task_id, active_turn_updated: false }
    const edited = inTranscript(found.message, { text, attachments, reply_to })
    transcripts.write(conversation_id, found.key, edited)
    conversations.change(conversation_id, { mtime: now() })
    const facts = { text: edited.text, prev_text: found.message.text, attachments, reply_to }
    sockets.sendToOthers(asker, {
      type: 'prompt_edited',
      conversation_id,
      message_id: found.message.id,
      db_task_id,
      ...facts,
    })

    const turn = company.turns.of(conversation_id)
    const active_turn_updated = Boolean(turn && turn.prompt_key === found.key)
    if (turn && active_turn_updated) {
      turn.prompt = edited.text
      turn.steps.push(...stepsForAddition(text))
      company.ledger.save(turn)
      const event = { ...continuation(turn), message_id, prev_prompt: found.message.text, attachments }
      sockets.sendToAll({ type: 'appending_prompt', ...event, added_prompt: edited.text, is_edit: true })
    }
    return { db_task_id, active_turn_updated }
  }

  /** Takes up the turn that broke off, in the answer that it began. */
  function resume(conversationId: string, prompt?: string, asked_by?: string) {
    if (company.turns.of(conversationId)) return
    const turn = company.records.together(() => {
      const old = company.ledger.removeBrokenOff(conversationId)
      if (!old) throw new Refusal(409, 'Bu sohbette sürdürülecek yarım kalmış bir yanıt yok.')
      const id = randomUUID()
      const { last_step } = conversations.change(conversationId, { last_prompt_at: now(), is_queue_held: false })
      const again: Turn = {
        ...old,
        id,
        prompt: prompt ? enveloped({ text: prompt }) : old.prompt,
        asked_by: asked_by ?? old.asked_by,
        item_id: undefined,
        started_at: now(),
        baseline: last_step,
        step: last_step,
        answer: { ...old.answer, db_task_id: id, isStreaming: true, can_resume: false },
        text_start: old.answer.text.length,
        gives_title: false,
      }
      company.ledger.save(again)
      return again
    })
    company.turns.launch(turn)
  }

  return { hasTaken, remember, append, edit, resume }
}

export type Additions = ReturnType<typeof createAdditions>
