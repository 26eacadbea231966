import { computed, ref } from 'vue'
import { normalizePromptMatch } from '@/text/prompts/matching'
import { isPrompt, isStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'

/** More cards than these make scrolling on a phone sluggish. */
export const OPTIMUM_MSG_WINDOW = 120

type IsQueued = (message: ChatMessage) => boolean

/** Which cards of the open conversation are drawn: the newest. */
export function createMessageWindow(workspace: Pick<Workspace, 'conversations' | 'queue' | 'reading' | 'running'>) {
  const visibleMessageLimit = ref(OPTIMUM_MSG_WINDOW)
  const messages = () => workspace.conversations.messages.value
  const isQueued: IsQueued = (message) => workspace.queue.isMessageQueued(message)

  const runningPrompt = computed(() => {
    const id = workspace.conversations.activeConversationId.value ?? ''
    return workspace.running.runningConversations.value[id]?.prompt ?? ''
  })
  const visibleMessages = computed(() => {
    const listedIds = new Set(workspace.queue.displayedMessageQueue.value.map(({ id }) => id))
    const cards = orderedCards(messages(), { isQueued, listedIds, runningPrompt: runningPrompt.value })
    return cards.slice(-Math.max(1, visibleMessageLimit.value))
  })

  const countPrompts = (cards: readonly ChatMessage[]) =>
    cards.reduce((count, card) => count + Number(isPrompt(card) && !isQueued(card)), 0)
  const currentTurnCount = computed(() => countPrompts(messages()))
  const visiblePromptsCount = computed(() => countPrompts(visibleMessages.value))

  const widen = (limit: number) => workspace.reading.keepLinesWhile(() => (visibleMessageLimit.value = limit))

  return {
    visibleMessageLimit,
    visibleMessages,
    hiddenMessagesCount: computed(() => Math.max(0, messages().length - visibleMessageLimit.value)),
    currentTurnCount,
    visiblePromptsCount,
    hiddenPromptsCount: computed(() => Math.max(0, currentTurnCount.value - visiblePromptsCount.value)),
    loadOlderMessages: (step = 30) => widen(Math.min(messages().length, visibleMessageLimit.value + step)),
    showAllMessages: () => widen(messages().length + 50),
    revealMessage(id: string) {
      const index = messages().findIndex((card) => card.id === id)
      if (index >= 0) visibleMessageLimit.value = limitToReach(index, messages().length, visibleMessageLimit.value)
    },
  }
}

/** How many cards must be drawn so that the one at this index is among them, with some before it. */
export function limitToReach(index: number, count: number, limit: number): number {
  const needed = count - index + 4
  return limit >= needed ? limit : Math.min(count + 10, needed)
}

interface Waiting {
  isQueued: IsQueued
  /** The entries of the queue, without the one that has started. */
  listedIds: Set<string>
  runningPrompt: string
}

/** The transcript, then what waits; each waiting prompt once, and none that is being answered already. */
export function orderedCards(
  messages: readonly ChatMessage[],
  { isQueued, listedIds, runningPrompt }: Waiting,
): readonly ChatMessage[] {
  const waiting = messages.filter(isQueued)
  if (!waiting.length) return messages
  const asked = messages.filter((card) => !isQueued(card))
  const isStarted = startedTest(asked, runningPrompt)
  const seen = new Set<string>()
  const isNew = (card: ChatMessage) => {
    const key = keyOf(card) || normalizePromptMatch(card.text)
    return !seen.has(key) && Boolean(seen.add(key))
  }
  return [...asked, ...waiting.filter((card) => (listedIds.has(keyOf(card)) || !isStarted(card)) && isNew(card))]
}

const keyOf = ({ id, queueId }: ChatMessage) => id || queueId || ''

/** Tells whether a waiting card is a copy of the prompt that is being answered, which has a card of its own. */
function startedTest(asked: ChatMessage[], runningPrompt: string): IsQueued {
  const streaming = asked.findIndex(isStreamingAnswer)
  const owner = streaming > 0 ? asked.slice(0, streaming).findLast(isPrompt) : undefined
  const words = [normalizePromptMatch(runningPrompt), normalizePromptMatch(owner?.text)].filter(Boolean)
  const started = words.filter((one) => asked.some((card) => isPrompt(card) && normalizePromptMatch(card.text) === one))
  return (card) => keyOf(card) === owner?.id || started.includes(normalizePromptMatch(card.text))
}
