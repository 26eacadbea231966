import { computed } from 'vue'
import { normalizePromptMatch } from '@/text/prompts/matching'
import { bearsId, isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { Queue } from './contract'
import { isUnconfirmed, runningEntry } from './lists/mergeQueue'
import type { QueueList } from './lists/queueList'

const wordsOf = (text: string | null | undefined) => text?.trim() ?? ''

/** Which prompts wait, and at which place. */
export function createWaiting(workspace: Pick<Workspace, 'conversations' | 'running' | 'turns'>, list: QueueList) {
  const { items } = list
  const cards = () => workspace.conversations.messages.value

  /** Entries that have no card yet: only they may be recognised by their words. */
  const wordsWithoutCard = computed(() => {
    const ids = new Set(cards().flatMap(({ id, queueId }) => [id, queueId]))
    return new Set(items.value.filter(({ id }) => !ids.has(id)).map(({ text }) => wordsOf(text)))
  })

  function isMessageQueued(message: ChatMessage | null | undefined): boolean {
    if (!isPrompt(message)) return false
    if (message.isQueued !== undefined) return message.isQueued
    if (message.queueId || items.value.some(({ id }) => id === message.id)) return true
    const words = wordsOf(message._originalText ?? message.text)
    return words !== '' && wordsWithoutCard.value.has(words)
  }

  const displayedMessageQueue = computed((): QueueItem[] => {
    const entry = workspace.running.runningConversations.value[list.owner.value ?? '']
    if (!entry) return items.value
    const { firstPromptId, startedAt = 0 } = entry
    const prompt = workspace.turns.isGenerating.value ? entry.prompt : ''
    const running = { item_id: firstPromptId, prompt, started_at: startedAt / 1000 }
    const started = runningEntry(items.value, running, (seconds) => seconds * 1000)
    return items.value.filter((item) => item !== started)
  })

  function getQueuePositionNum(messageOrId: ChatMessage | string | null | undefined): number {
    if (!messageOrId) return 1
    const message = typeof messageOrId === 'string' ? null : messageOrId
    const id = message ? message.queueId || message.id : (messageOrId as string)
    const words = wordsOf(message?._originalText ?? message?.text)
    const named = items.value.findIndex((item) => item.id === id)
    if (named >= 0) return named + 1
    const isMeant = (text: string) => words !== '' && wordsOf(text) === words
    const inQueue = items.value.findIndex(({ text }) => isMeant(text))
    if (inQueue >= 0) return inQueue + 1
    const waiting = cards().filter(isMessageQueued)
    return (
      Math.max(
        0,
        waiting.findIndex((card) => bearsId(card, id) || isMeant(card.text)),
      ) + 1
    )
  }

  const getQueueTotalCount = () => Math.max(items.value.length, cards().filter(isMessageQueued).length, 1)

  /**
   * A started prompt leaves by its id. Where none is known, its words take away one entry and one card, no more, and only
   * what the server has: were it another prompt of the same words, the server's next list brings it back.
   */
  const purgeQueuedPromptFromLocalState: Queue['purgeQueuedPromptFromLocalState'] = (prompt, itemId, target) => {
    const conversationId = target || list.owner.value
    if (!conversationId) return false
    const words = normalizePromptMatch(prompt)
    const hasWords = (text: string) => !itemId && words !== '' && normalizePromptMatch(text) === words
    const unknown = new Set(list.listOf(conversationId).flatMap((item) => (isUnconfirmed(item) ? item.id : [])))
    const isIt = (id: string, text: string) => id === itemId || (hasWords(text) && !unknown.has(id))

    let isChanged = false
    list.change(conversationId, (queue) => {
      const started = queue.find(({ id, text }) => isIt(id, text))
      isChanged = Boolean(started) && list.isOpen(conversationId)
      if (started) list.sendEditsOf(conversationId, [started])
      return started ? queue.filter((item) => item !== started) : queue
    })
    if (!list.isOpen(conversationId)) return false
    const card = cards().find((one) => isMessageQueued(one) && (bearsId(one, itemId) || isIt(one.id, one.text)))
    if (!card) return isChanged
    card.isQueued = false
    delete card.queueId
    return true
  }

  return {
    isMessageQueued,
    displayedMessageQueue,
    getQueuePositionNum,
    getQueuePosition: (messageOrId: ChatMessage | string | null | undefined) => `#${getQueuePositionNum(messageOrId)}`,
    getQueueTotalCount,
    purgeQueuedPromptFromLocalState,
  }
}
