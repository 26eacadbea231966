import { untitled } from '@/wire/cards'
import type { Conversation, ConversationDetail } from '@/wire/conversations'
import type { Place } from '@/features/projects/contract'
import type { Workspace } from '@/workspace'
import type { OpenConversation } from '../opening/openConversation'

type Neighbours = Pick<Workspace, 'conversations' | 'delivery' | 'projects' | 'queue' | 'toast' | 'turns'>

/** What has just happened here is read anew by itself. */
const LOOK_AFTER_MS = 1000
const ASK_AGAIN_AFTER_MS = 3000

/** What others have done to conversations, as far as no event has told of it: it was lost, or there is none. */
export function createChangedElsewhere(workspace: Neighbours, view: OpenConversation) {
  const { conversations, queue, toast } = workspace
  /** All that the server has ever listed: what it does not list yet has only just begun. */
  const known = new Set<string>()
  const isOpen = (id: string) => id === conversations.activeConversationId.value
  const readAnew = (id: string) => void conversations.loadConversation(id, { skipScroll: true })

  function followList(before: readonly Conversation[], listed: readonly Conversation[]) {
    const ids = new Set(listed.map(({ id }) => id))
    if (!known.size) void queue.returnLeftBehind(ids)
    for (const { id } of before)
      if (!known.has(id) || ids.has(id)) continue
      else if (isOpen(id)) readAnew(id)
      else void queue.returnFromRemoved(id)
    for (const id of ids) known.add(id)
    const open = listed.find(({ id }) => isOpen(id))
    if (open) setTimeout(() => mayReadAnew(open.id) && isOutdated(open) && readAnew(open.id), LOOK_AFTER_MS)
  }

  /** What is still on its way, or being written, comes by itself. */
  const mayReadAnew = (id: string) =>
    conversations.isAtRest(id) && conversations.loadedConversationId.value === id && !workspace.turns.isGenerating.value

  function isOutdated({ id, mtime = 0, queued_prompts_count }: Conversation): boolean {
    const { mtime: readAt = Infinity } = view.recall(id) ?? {}
    return mtime > readAt || (queued_prompts_count ?? 0) !== queue.messageQueue.value.length
  }

  /**
   * Into an empty chat: in the newest one, the next words would go where nobody has meant them to. Answers whether the
   * conversation is gone, and not only unknown yet.
   */
  async function leaveRemoved(id: string): Promise<boolean> {
    if (!known.has(id)) return false
    if (workspace.delivery.hasPendingDelivery(id)) {
      // The server takes it after all, or refuses it, and then its writer has it back.
      setTimeout(() => isOpen(id) && readAnew(id), ASK_AGAIN_AFTER_MS)
      return true
    }
    await queue.returnFromRemoved(id)
    await leave(id, 'Başka bir cihazda silinmiş veya birleştirilmiş.', 'Bu Sohbet Artık Yok', '🗑️')
    return true
  }

  /** Its project is not his who has opened it, or is not any more. */
  async function leaveForbidden(id: string, reason: string) {
    await leave(id, reason, 'Bu Sohbet Size Açık Değil', '🔒')
    view.forget(id)
  }

  async function leave(id: string, ...news: Parameters<typeof toast.showGuideToast>) {
    if (!isOpen(id)) return
    view.openEmptyChat()
    toast.showGuideToast(...news)
    await conversations.fetchConversations()
  }

  /** Whoever has followed a quote in vain reads on where it stands, be that a chat in which nothing was asked yet. */
  async function returnToQuote(id: string, quotedIn: string | null, place: Place) {
    if (!isOpen(id)) return
    if (workspace.projects.moveTo(place)) void conversations.fetchConversations(false, true)
    const isListed = conversations.conversations.value.some((one) => one.id === quotedIn)
    if (quotedIn && (isListed || view.recall(quotedIn))) void conversations.loadConversation(quotedIn)
    else view.openEmptyChat()
    view.forget(id)
    toast.showGuideToast('Alıntının geldiği sohbet silinmiş veya size açık değil.', 'Alıntı Açılamadı', '⚠️')
    if (!workspace.delivery.hasPendingDelivery(id)) await queue.returnFromRemoved(id)
  }

  /** All that was said there stands in another conversation now, and so does who reads it. */
  async function followMerged({ id, title = untitled }: ConversationDetail) {
    view.cells.adoptConversationId(id)
    toast.showGuideToast(`"${title}" sohbetine yönlendirildi.`, 'Yönlendirildi 🚀')
    await conversations.fetchConversations()
  }

  return { followList, leaveRemoved, leaveForbidden, returnToQuote, followMerged }
}

export type ChangedElsewhere = ReturnType<typeof createChangedElsewhere>
