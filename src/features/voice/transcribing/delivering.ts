import type { VoiceDraft } from '@/wire/voice'
import type { Workspace } from '@/workspace'
import { destinationOf, type Situation } from './destination'
import type { createDraftCard } from '../draft/draftCard'
import type { createDraftKeeping } from '../draft/draftKeeping'
import { showDraft } from '../draft/showDraft'
import type { Placeholders } from './placeholders'
import type { VoiceRequestMeta } from './request'
import { createSentPrompts } from './sentPrompts'

export type DeliveringNeighbours = Pick<
  Workspace,
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'documents'
  | 'queue'
  | 'reading'
  | 'replies'
  | 'server'
  | 'toast'
  | 'turns'
>

interface Places {
  card: ReturnType<typeof createDraftCard>
  keeping: ReturnType<typeof createDraftKeeping>
  placeholders: Placeholders
}

/** After a blank line, as one goes on speaking. */
const join = (...texts: string[]) =>
  texts
    .map((text) => text.trim())
    .filter(Boolean)
    .join('\n\n')

/** Brings the words of a recording to where they belong. */
export function createDelivering(workspace: DeliveringNeighbours, { card, keeping, placeholders }: Places) {
  const showSent = createSentPrompts(workspace)
  const say = (message: string, title: string) => workspace.toast.showGuideToast(message, title)

  const situation = (): Situation => ({
    isViewerOpen: workspace.documents.showMdViewerModal.value,
    askedAbout: workspace.documents.askedAbout.value,
    openConversationId: workspace.conversations.activeConversationId.value,
    editedId: workspace.composer.editedPrompt.value?.id ?? null,
    isOccupied: keeping.isSomebodyBusy(),
  })

  async function deliver(heard: VoiceDraft, made: VoiceRequestMeta | null) {
    const result = made ? { ...heard, prompt: withDocument(heard.prompt.trim(), made) } : heard
    // A conversation that began here may have another id by now.
    const request = made && {
      ...made,
      originConvId: workspace.conversations.currentIdOf(made.originConvId),
      attachments: result.attachments?.length ? result.attachments : made.attachments,
      reply_to: result.reply_to ?? made.reply_to,
    }
    const destination = destinationOf(result, request, situation())
    if (destination === 'foreignDraft') return (await keeping.otherDevices()).openServerDraft(result)
    if (destination === 'nowhere' || !request) return
    const text = result.prompt
    switch (destination) {
      case 'card':
        placeholders.remove(request)
        return openCard(result, request)
      case 'viewer':
        writeToViewer(text)
        // There it is kept, and sent past the card: other devices would offer it for good.
        void workspace.server.delete('/api/voice/last-draft')
        return say('🎙️ Ses analiz edildi ve istem kutusuna yazıldı! İnceleyip düzenleyebilirsiniz.', 'Ses Yazdırıldı')
      case 'viewerSend':
        return sendFromViewer(text, request)
      case 'edit':
        workspace.composer.setDraft(text)
        return workspace.composer.saveEditedPrompt()
      case 'turn':
        showSent(result, request)
        return void workspace.queue.resendUnconfirmed(request.originConvId)
      case 'notice':
        placeholders.handOver(request)
        return tellSent(request, 'başarıyla gönderildi ve işlem başlatıldı.')
      case 'send':
        return send(text, request)
      case 'background':
        return sendPastScreen(result, request)
    }
  }

  /** Away from its document, a question names it. */
  function withDocument(text: string, request: VoiceRequestMeta): string {
    const { askedAbout, showMdViewerModal } = workspace.documents
    const isThere = showMdViewerModal.value && request.askedAbout === askedAbout.value
    return request.isForViewer && !isThere ? join(request.documentLine ?? '', text) : text
  }

  function openCard(result: VoiceDraft, request: VoiceRequestMeta) {
    const { originConvId: convId, originConvTitle: convTitle, originProjId: projId, originSubId: subId } = request
    const { attachments, isRefiningNow, reply_to, tookThemAlong } = request
    const { replyingToMessage } = workspace.replies
    const text = isRefiningNow ? result.prompt.trim() : join(workspace.composer.inputPrompt.value, result.prompt)
    if (tookThemAlong) {
      workspace.attachments.attachedFiles.value.unshift(...attachments)
      replyingToMessage.value ??= reply_to
    }
    const heard = { id: request.requestId, at: workspace.server.now(), isOffered: false }
    const manner = { isRefined: isRefiningNow, seconds: result.duration_seconds }
    showDraft(card, text, { convId, convTitle, projId, subId }, heard, manner)
    void keeping.otherDevices()
    const openId = workspace.conversations.activeConversationId.value
    if (!convId || convId === openId) return
    say(
      `✨ "${convTitle}" sohbetinde başlattığınız sesli istem hazır! Sağ alttaki "Oraya Gönder" butonuyla ilk sohbete iletebilirsiniz.`,
      'Sesli İstem Hazır',
    )
  }

  function writeToViewer(text: string) {
    const { mdViewerPrompt } = workspace.documents
    mdViewerPrompt.value = join(mdViewerPrompt.value, text)
  }

  async function sendFromViewer(text: string, { directSendMode }: VoiceRequestMeta) {
    writeToViewer(text)
    const isMode = directSendMode === 'queue' || directSendMode === 'append'
    await workspace.documents.sendMdViewerPrompt(isMode ? directSendMode : 'direct')
  }

  function tellSent({ originConvId, originConvTitle }: VoiceRequestMeta, what: string) {
    const { activeConversationId, markConversationUnread } = workspace.conversations
    say(`🎙️ Sesli komutunuz "${originConvTitle}" sohbetine ${what}`, 'Sesli İstem İletildi')
    if (originConvId !== activeConversationId.value) markConversationUnread(originConvId)
  }

  /** What was written behind it has waited, and goes on waiting. */
  async function sendFromItsPlace(text: string, request: VoiceRequestMeta): Promise<boolean> {
    const { attachments, directSendMode, originConvId, placeholderQueueId: id, reply_to } = request
    if (directSendMode !== 'queue' || !id) return false
    return workspace.queue.finishInQueue(originConvId, id, { text, attachments, reply_to, _isVoicePrompt: true })
  }

  async function send(text: string, request: VoiceRequestMeta) {
    const { composer, toast } = workspace
    if (await sendFromItsPlace(text, request)) return
    placeholders.remove(request)
    const how = request.directSendMode === 'append' ? 'append' : 'send'
    const prompt = { ...promptOf(text, request), how } as const
    const { outcome, detail } = await composer.sendPrompt(prompt)
    if (outcome !== 'refused') return
    composer.returnToWriter(prompt)
    toast.showGuideToast(`Dosya yükleme hatası: ${detail}`, 'Uyarı', '⚠️')
  }

  /** Its speaker is elsewhere by now, and stays there. */
  async function sendPastScreen(result: VoiceDraft, request: VoiceRequestMeta) {
    if (await sendFromItsPlace(result.prompt.trim(), request)) return tellSent(request, 'başarıyla iletildi.')
    placeholders.remove(request)
    const how = ['queue', 'append'].includes(request.directSendMode ?? '') ? 'queue' : 'send'
    const prompt = { ...promptOf(result.prompt.trim(), request), how, isInBackground: true } as const
    const { outcome } = await workspace.composer.sendPrompt(prompt)
    if (outcome === 'refused') openCard(result, request)
    else tellSent(request, 'başarıyla iletildi.')
  }

  return deliver
}

const promptOf = (text: string, request: VoiceRequestMeta) => ({
  text,
  attachments: request.attachments,
  replyTo: request.reply_to,
  conversationId: request.originConvId || null,
  projectId: request.originProjId,
  subprojectId: request.originSubId,
  title: request.originConvTitle,
  isVoice: true,
})
