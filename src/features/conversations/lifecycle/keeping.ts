import { type Ref, watch } from 'vue'
import { inTime, PATIENCE_MS } from '@/platform/requests/patience'
import { createDrafts } from '@/ui/fields/drafts'
import { untitled } from '@/wire/cards'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { OpenConversation } from '../opening/openConversation'

type Neighbours = Pick<Workspace, 'server' | 'toast' | 'conversations' | 'questions' | 'queue'>

interface ClosingReply {
  status?: string
  conversation?: Conversation
}

const addressOf = (id: string) => `/api/conversations/${encodeURIComponent(id)}`

/** What the dialogs for it show. */
export interface KeepingCells {
  showRenameModal: Ref<boolean>
  renamingConv: Ref<{ id: string | null; title?: string } | null>
  renameInput: Ref<string>
  showCloseConvModal: Ref<boolean>
  convToClose: Ref<Conversation | null>
}

/** Names, closes, reopens and deletes conversations. */
export function createKeeping(
  workspace: Neighbours,
  view: OpenConversation,
  { showRenameModal, renamingConv, renameInput, showCloseConvModal, convToClose }: KeepingCells,
) {
  const { activeConversationId, activeConversationTitle, activeConversationIsClosed, activeConversationPendingClose } =
    view.cells
  const titles = createDrafts()
  const typedTitle = titles.field(
    () => renamingConv.value?.id ?? '',
    () => renamingConv.value?.title ?? '',
  )
  watch(renameInput, (text) => (typedTitle.value = text), { flush: 'sync' })

  function openRenameModal({ id, title = '' }: { id: string | null; title?: string }) {
    renamingConv.value = { id, title }
    renameInput.value = typedTitle.value
    showRenameModal.value = true
  }

  const openRenameModalCurrent = () =>
    openRenameModal({ id: activeConversationId.value, title: activeConversationTitle.value })

  async function submitRename() {
    const title = renameInput.value.trim()
    const id = renamingConv.value?.id
    if (!title) return
    showRenameModal.value = false
    if (!id) {
      titles.forget('')
      return view.typeTitle(title)
    }
    const reply = await workspace.server.patch(addressOf(id), { title })
    const isUnknownToServer = reply.status === 404 && id === activeConversationId.value
    if (isUnknownToServer) view.typeTitle(title)
    if (!reply.ok && !isUnknownToServer) {
      workspace.toast.tellOutcome(reply, '', {
        otherwise: '',
        before: 'Sohbet adı değiştirilemedi. ',
        unanswered: 'Sohbet adı: ',
      })
      return void workspace.conversations.fetchConversations()
    }
    titles.forget(id)
    workspace.conversations.updateConversation(id, { title, custom_title: true })
  }

  async function confirmDeleteConv(id: string) {
    const isSure = await workspace.questions.ask({
      title: 'Sohbeti Sil',
      text: 'Bu sohbeti silmek istediğinizden emin misiniz?',
      quote: workspace.conversations.conversations.value.find((one) => one.id === id)?.title || untitled,
      confirm: 'Sil',
      isDangerous: true,
    })
    if (!isSure) return
    const { ok, status } = await workspace.server.delete(addressOf(id))
    // Without the server's own answer, it may be gone all the same. Its owner does not wait for ever to hear that.
    const isMissing = async () => (await workspace.server.get(addressOf(id), inTime(PATIENCE_MS))).status === 404
    const isGone = ok || status === 404 || (await isMissing())
    if (isGone) void workspace.queue.removeAllFromQueue(id)
    else alert('Sohbet silinirken hata oluştu.')
    if (isGone && id === activeConversationId.value) workspace.conversations.startNewChat()
    await workspace.conversations.fetchConversations()
  }

  async function toggleCloseConv(conversation: Conversation) {
    if (conversation.is_closed || conversation.pending_close) return reopen(conversation)
    convToClose.value = conversation
    showCloseConvModal.value = true
  }

  async function toggleCloseCurrentConv() {
    if (activeConversationId.value) await toggleCloseConv(openConversation())
  }

  function openConversation(): Conversation {
    const id = activeConversationId.value ?? ''
    const listed = workspace.conversations.conversations.value.find((one) => one.id === id)
    return (
      listed ?? {
        id,
        title: activeConversationTitle.value || untitled,
        is_closed: activeConversationIsClosed.value,
        pending_close: activeConversationPendingClose.value,
      }
    )
  }

  async function reopen({ id, title: known, pending_close }: Conversation) {
    const title = known || 'Sohbet'
    const question = pending_close
      ? {
          title: 'Kapatmayı İptal Et',
          text: `"${title}" için planlanan kapanmayı iptal etmek ve açık tutmak istediğinize emin misiniz?`,
          confirm: 'Açık Tut',
        }
      : {
          title: 'Sohbeti Tekrar Aç',
          text: `"${title}" sohbetini tekrar istem gönderimine açmak istediğinize emin misiniz?`,
          confirm: 'Tekrar Aç',
        }
    if (!(await workspace.questions.ask(question))) return
    const reply = await requestClosing(id, false, 'Sohbet durumu güncellenirken hata oluştu.')
    if (!reply) return
    workspace.conversations.applyClosing(id, 'open', reply.conversation)
    await workspace.conversations.fetchConversations()
    workspace.toast.showGuideToast(`"${title}" açık tutuldu.`, 'Sohbet Açık 🔓')
  }

  async function confirmCloseOnly() {
    const { id, title: known } = convToClose.value ?? openConversation()
    const title = known || untitled
    showCloseConvModal.value = false
    if (!id) return
    const reply = await requestClosing(id, true, 'Sohbet kapatılırken hata oluştu.')
    if (!reply) return
    const isPlanned = reply.status === 'pending_close'
    workspace.conversations.applyClosing(id, isPlanned ? 'closing' : 'closed', reply.conversation)
    await workspace.conversations.fetchConversations()
    if (isPlanned)
      workspace.toast.showGuideToast(
        `Devam eden yanıt ve sıradaki kuyruk işlemleri bittiğinde "${title}" kilitlenecek ve compact çalıştırılacaktır.`,
        'Kapanış Planlandı ⏳',
      )
    else workspace.toast.showGuideToast(`"${title}" kapatıldı ve Depo'ya aktarıldı.`, "Depo'ya Aktarıldı 🔒")
  }

  /** Null when it was not done, as far as anybody knows; that is said here, and the list shows what holds. */
  async function requestClosing(id: string, isClosed: boolean, failure: string): Promise<ClosingReply | null> {
    const { ok, body, detail } = await workspace.server.patch<ClosingReply>(addressOf(id), { is_closed: isClosed })
    if (ok && body) return body
    void workspace.conversations.fetchConversations()
    alert(`${failure} ${detail}`.trim())
    return null
  }

  async function confirmCloseAndStartNewSameName() {
    const { id } = convToClose.value ?? openConversation()
    showCloseConvModal.value = false
    if (!id) return
    workspace.conversations.recordLocalClosedAt(id, workspace.server.now() / 1000)
    await workspace.conversations.continueTopicConversation(id)
  }

  return {
    openRenameModal,
    openRenameModalCurrent,
    submitRename,
    confirmDeleteConv,
    toggleCloseConv,
    toggleCloseCurrentConv,
    confirmCloseOnly,
    confirmCloseAndStartNewSameName,
  }
}
