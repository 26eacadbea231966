import { shallowReactive, watch } from 'vue'
import { untilAnswered } from '@/platform/requests/patience'
import type { ConversationDetail } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { Prompt } from '../contract'
import type { Drafts } from './drafts'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'delivery' | 'server' | 'toast'>

const ASK_AGAIN_AFTER_MS = 5000

/** What has come back to its writer and finds the field taken, by an edit or for another conversation, waits for its place. */
export function createWaiting(workspace: Neighbours, drafts: Drafts, hasPlace: (prompt: Prompt) => boolean) {
  const { composer, conversations, delivery, server, toast } = workspace
  /** By their records. */
  const waiting = shallowReactive(new Map<string, Prompt>())
  /** Their conversations never began, or were deleted: any new chat will do. */
  const homeless = shallowReactive(new Set<string>())

  const isFree = (id: string, prompt: Prompt) =>
    hasPlace(prompt) ||
    // What somebody is writing there is another prompt.
    (homeless.has(id) &&
      conversations.isNewChatDraft.value &&
      !composer.inputPrompt.value.trim() &&
      hasPlace(placeless(prompt)))

  watch(
    () => [...waiting].filter(([id, prompt]) => isFree(id, prompt)).map(([id]) => id),
    (ready) => ready.forEach(giveBack),
  )

  function giveBack(id: string) {
    const prompt = waiting.get(id)
    if (!prompt) return
    waiting.delete(id)
    composer.returnToWriter(placeless(prompt))
    drafts.forget(id)
  }

  async function wait(id: string, prompt: Prompt, reason: string) {
    waiting.set(id, prompt)
    if (!prompt.conversationId) return
    const title = await titleOf(prompt.conversationId, () => waiting.has(id))
    if (title === null) homeless.add(id)
    // At a start, its own conversation may be about to come.
    await until(() => conversations.loadedConversationId.value !== null || conversations.isNewChatDraft.value)
    const isOpen = conversations.currentIdOf(prompt.conversationId) === conversations.activeConversationId.value
    if (!waiting.has(id) || isOpen) return
    const where = title === null ? 'Yeni sohbet için' : `"${title}" sohbetine`
    const lead = { label: title === null ? 'Yeni Sohbet Aç' : 'Sohbeti Aç', go: () => void goTo(id, prompt) }
    toast.showGuideToast(`${where} yazdıklarınız duruyor. ${reason}`.trim(), 'İstem Gönderilmedi', '↩️', lead)
  }

  /** Nothing where the server has no such conversation. */
  async function titleOf(conversationId: string, isStillMeant: () => boolean): Promise<string | null> {
    const id = conversations.currentIdOf(conversationId)
    const listed = conversations.conversations.value.find((one) => one.id === id)
    if (listed?.title) return listed.title
    const address = `/api/conversations/${encodeURIComponent(id)}`
    const ask = () => server.get<ConversationDetail>(address)
    const { body, status } = await untilAnswered(ask, { pauseMs: ASK_AGAIN_AFTER_MS, isStillMeant })
    return status === 404 && !delivery.hasPendingDelivery(id) ? null : (body?.title ?? 'Sohbet')
  }

  async function goTo(id: string, { conversationId }: Prompt) {
    const isThere =
      !homeless.has(id) && (await conversations.loadConversation(conversationId!, { userTriggered: true }))
    if (isThere || conversations.activeConversationId.value === conversationId) return
    conversations.startNewChat()
    giveBack(id)
  }

  return wait
}

const placeless = (prompt: Prompt): Prompt => ({ ...prompt, conversationId: null })

const until = (isSo: () => boolean) =>
  new Promise<void>((resolve) => {
    const stop = watch(isSo, (so) => so && (resolve(), queueMicrotask(() => stop())), { immediate: true })
  })
