import type { ChatMessage, Conversation } from '@/wire/conversations'
import type { ChatEvent, ChatEventOf, ChatEventType } from '@/wire/events'
import type { QueueItem } from '@/wire/prompts'
import { allCode } from './allCode'
import { pageWith } from './conversationPage'

type Card = Partial<ChatMessage>

export const prompt = (id: string, text: string, more: Card = {}): ChatMessage => ({
  id,
  sender: 'user',
  text,
  ...more,
})
export const answer = (id: string, text: string, more: Card = {}): ChatMessage => ({
  id,
  sender: 'tovin',
  text,
  ...more,
})
export const streaming = (id: string, text = '', more: Card = {}) => answer(id, text, { isStreaming: true, ...more })

/** A page on which the conversation "open" is shown with the given cards, beside another one called "else". */
export async function openChat(messages: ChatMessage[], queue: QueueItem[] = [], listed: Partial<Conversation> = {}) {
  const conversations = [
    { id: 'open', title: 'Ödeme', project_id: 'tovin', ...listed },
    { id: 'else', title: 'Fatura', project_id: 'tovin' },
  ]
  const page = pageWith(conversations, [{ ...conversations[0]!, messages, queue }, conversations[1]!])
  await allCode()
  await page.conversations.fetchConversations(false, true)
  await page.conversations.loadConversation('open')

  /** The server says something; about the open conversation unless another one is named. */
  const hear = <Type extends ChatEventType>(type: Type, fields: Omit<ChatEventOf<Type>, 'type'>) =>
    page.turns.handleChatEvent({ type, conversation_id: 'open', ...fields } as unknown as ChatEvent)

  /** The cards in short: "…" marks what waits, "~" what is being written. */
  const shown = () =>
    page.conversations.messages.value.map(
      ({ sender, text, isQueued, isStreaming }) =>
        `${isQueued ? '…' : isStreaming ? '~' : ''}${sender === 'user' ? 'user' : 'tovin'}: ${text}`,
    )
  const card = (id: string) => page.conversations.messages.value.find((one) => one.id === id)!
  const listedAs = (id: string) => page.conversations.conversations.value.find((one) => one.id === id)!

  return { ...page, hear, shown, card, listedAs }
}
