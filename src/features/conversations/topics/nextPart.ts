import type { Ref } from 'vue'
import { orderFailureText } from '@/platform/requests/orderFailure'
import type { Reply } from '@/platform/server'
import { untitled } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import { bringChatForward } from '../opening/chatInFront'
import type { OpenConversation } from '../opening/openConversation'

export type NextPartNeighbours = Pick<
  Workspace,
  'server' | 'toast' | 'conversations' | 'transcript' | 'factory' | 'turns'
>

interface NextPart {
  new_conversation?: { id?: string; title?: string }
  base_title?: string
  part_number?: number
  reused_existing?: boolean
}

interface Cells {
  activeNextPartNumber: Ref<number>
  isRollingOverConversation: Ref<boolean>
  isContinuingTopic: Ref<boolean>
}

const notContinued = {
  otherwise: 'Bilinmeyen hata',
  before: 'Konuya devam edilirken hata oluştu: ',
  unanswered: 'İşlem sırasında hata oluştu. ',
}

/** Archives a conversation as a part of its topic, and goes on in the next one. */
export function createNextPart(
  workspace: NextPartNeighbours,
  view: OpenConversation,
  { activeNextPartNumber, isRollingOverConversation, isContinuingTopic }: Cells,
) {
  const { activeConversationId } = view.cells

  async function continueTopicConversation(id = activeConversationId.value) {
    if (!id || isContinuingTopic.value) return
    const mayOpen = workspace.conversations.mayTakeAlong()
    isContinuingTopic.value = true
    try {
      const reply = await askForNextPart(id, 'continue-topic')
      if (!reply.ok || !reply.body) {
        void workspace.conversations.fetchConversations()
        return alert(orderFailureText(reply, notContinued))
      }
      const { base_title, new_conversation, part_number, reused_existing } = reply.body
      const title = base_title || new_conversation?.title || 'Sohbet'
      if (!(await goOnIn(id, reply.body, title, mayOpen))) return tellPlace(title, part_number)
      const opened = reused_existing
        ? `ve mevcut boş '${title}' sohbetine geçildi.`
        : `ve '${title}' adıyla yeni sohbet açıldı.`
      workspace.toast.showGuideToast(
        `Önceki sohbet #${part_number || 1} olarak arşivlendi ${opened}`,
        'Konuya Devam Ediliyor 💬',
      )
    } finally {
      isContinuingTopic.value = false
    }
  }

  async function rolloverToNewConversation(id = activeConversationId.value) {
    if (!id || isRollingOverConversation.value) return
    const mayOpen = workspace.conversations.mayTakeAlong()
    isRollingOverConversation.value = true
    try {
      const reply = await askForNextPart(id, 'rollover')
      if (reply.status === 0) console.warn('Yeni sohbete geçiş hatası:', id)
      if (!reply.ok || !reply.body) return
      const { base_title, part_number, reused_existing } = reply.body
      const title = base_title || untitled
      if (!(await goOnIn(id, reply.body, title, mayOpen))) return tellPlace(title, part_number)
      workspace.toast.showGuideToast(
        reused_existing
          ? `Önceki sohbet #${part_number || 1} olarak arşivlendi ve mevcut boş '${title}' sohbetine geçildi.`
          : `Mevcut sohbet #${part_number || 1} olarak arşivlendi ve '${title}' adıyla sıfırdan yeni sohbet ekranı açıldı.`,
        'Yeni Sohbete Geçildi 🚀',
      )
    } finally {
      isRollingOverConversation.value = false
    }
  }

  /** What its owner opens over the chat while he waits stays there. */
  function askForNextPart(id: string, how: 'continue-topic' | 'rollover'): Promise<Reply<NextPart>> {
    bringChatForward(workspace)
    return workspace.server.post(`/api/conversations/${encodeURIComponent(id)}/${how}`)
  }

  /** Answers whether its reader has come along. */
  async function goOnIn(previous: string, part: NextPart, title: string, mayOpen: () => boolean): Promise<boolean> {
    const id = part.new_conversation?.id
    if (id) workspace.turns.endTurn(previous)
    const comesAlong = !id || mayOpen()
    if (id && comesAlong) {
      view.open({ id, isLoaded: true, title })
      activeNextPartNumber.value = (part.part_number || 1) + 1
      workspace.transcript.visibleMessageLimit.value = 120
    }
    await workspace.conversations.fetchConversations(false, true)
    return comesAlong
  }

  const tellPlace = (title: string, partNumber = 1) =>
    workspace.toast.showGuideToast(
      `Önceki sohbet #${partNumber} olarak arşivlendi. Konu, sohbet listesindeki '${title}' ile sürüyor.`,
      'Yeni Sohbet Hazır 💬',
    )

  return { continueTopicConversation, rolloverToNewConversation }
}
