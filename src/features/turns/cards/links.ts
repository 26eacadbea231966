import { computed } from 'vue'
import { normalizePromptMatch } from '@/text/prompts/matching'
import { isAnswer, isPrompt, isStreamingAnswer, newestStreamingAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { TurnLinks } from '../contract'

type Card = ChatMessage | null | undefined

/** Which prompt each answer belongs to. Prompts that wait stand apart from that. */
interface Links {
  answerOf: Map<string, ChatMessage>
  promptOf: Map<string, ChatMessage>
}

function linkTurns(messages: readonly ChatMessage[], isQueued: (message: ChatMessage) => boolean): Links {
  const links: Links = { answerOf: new Map(), promptOf: new Map() }
  let prompt: ChatMessage | undefined
  for (const message of messages) {
    if (isPrompt(message)) {
      if (!isQueued(message)) prompt = message
    } else if (prompt) {
      links.promptOf.set(message.id, prompt)
      if (!links.answerOf.has(prompt.id)) links.answerOf.set(prompt.id, message)
    }
  }
  return links
}

export function createLinks(workspace: Pick<Workspace, 'conversations' | 'queue' | 'running' | 'turns'>): TurnLinks {
  const messages = () => workspace.conversations.messages.value
  const isQueued = (message: ChatMessage) => workspace.queue.isMessageQueued(message)
  const isAskedPrompt = (message: Card): message is ChatMessage => isPrompt(message) && !isQueued(message)

  const links = computed(() => linkTurns(messages(), isQueued))
  const getLinkedTovinMessage = (prompt: Card) => (isAskedPrompt(prompt) && links.value.answerOf.get(prompt.id)) || null
  const getLinkedUserPrompt = (answer: Card) => (isAnswer(answer) && links.value.promptOf.get(answer.id)) || null

  /** Every card asks whether it is the one, so it is found once for all. */
  const activePromptIds = computed((): Set<string> => {
    const { conversations, queue, running, turns } = workspace
    const conversationId = conversations.activeConversationId.value
    if (!turns.isGenerating.value || !conversationId) return new Set()
    // Its clock and its place in line are those of the conversation's own turn, if there is one beside sub-tasks.
    const streaming = newestStreamingAnswer(messages(), conversationId) ?? messages().findLast(isStreamingAnswer)
    const owner = getLinkedUserPrompt(streaming)
    if (owner) return new Set([owner.id])

    const entry = running.runningConversations.value[conversationId]
    const words = normalizePromptMatch(entry?.prompt)
    const prompts = messages().filter(isAskedPrompt)
    const named = prompts.filter(
      ({ id, queueId, text }) =>
        (entry?.firstPromptId && [id, queueId].includes(entry.firstPromptId)) ||
        (words && normalizePromptMatch(text) === words),
    )
    if (named.length) return new Set(named.map(({ id }) => id))
    const somethingWaits = queue.messageQueue.value.length > 0 || messages().some(isQueued)
    const newest = somethingWaits ? undefined : prompts.at(-1)
    // The prompt that is meant may have no card yet, because its files are still being uploaded.
    return new Set(newest && !getLinkedTovinMessage(newest) ? [newest.id] : [])
  })
  const isPromptActiveStreaming = (prompt: Card) => isAskedPrompt(prompt) && activePromptIds.value.has(prompt.id)

  return { isAskedPrompt, getLinkedTovinMessage, getLinkedUserPrompt, isPromptActiveStreaming }
}
