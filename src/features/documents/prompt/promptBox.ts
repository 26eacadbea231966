import { ref, watch } from 'vue'
import type { Prompt, PromptOutcome } from '@/features/composer/contract'
import type { Draft } from '@/features/composer/contract'
import type { ViewerSendMode, ViewerWorkspace } from '../contract'
import { createQuestion, namesDocument } from './question'

type Neighbours = Pick<
  ViewerWorkspace,
  'attachments' | 'composer' | 'conversations' | 'documents' | 'projects' | 'toast' | 'users'
>

const warning = '⚠️'
const returned = 'Doküman hakkındaki isteminiz gönderilmedi, doküman görüntüleyicinin istem kutusunda duruyor.'

/** Prompts about the document on show. */
export function createPromptBox(workspace: Neighbours) {
  const { mdViewerPrompt, mdViewerAttachedFiles, mdViewerIsSending } = workspace.documents
  const question = createQuestion(workspace)
  const mdViewerOriginConvId = ref('')
  const mdViewerOriginConvTitle = ref('')
  const mdViewerOriginConvIsClosed = ref(false)
  const say = (message: string, title: string, icon = '') => workspace.toast.showGuideToast(message, title, icon)

  async function sendMdViewerPrompt(mode: ViewerSendMode = 'direct') {
    if (mdViewerIsSending.value) return
    const { conversations, documents, projects } = workspace
    const text = mdViewerPrompt.value.trim()
    if (!text && !mdViewerAttachedFiles.value.length)
      return say('Lütfen göndermek için bir istem yazın, ses kaydedin veya dosya ekleyin.', 'Boş İstem', warning)
    const asked = {
      text: namesDocument(text) ? text : `${documents.documentLine.value}\n\n${text}`,
      about: documents.askedAbout.value,
      conversationId: mdViewerOriginConvId.value || conversations.activeConversationId.value,
      title: mdViewerOriginConvTitle.value || conversations.activeConversationTitle.value,
      how: mode === 'direct' ? ('send' as const) : mode,
      ...projects.placeOf(),
    }
    await send(question.press(asked), followsFrom())
  }

  /** His sender is not taken along from anything that he has turned to since. */
  function followsFrom() {
    const { conversations, documents } = workspace
    const mayTakeAlong = conversations.mayTakeAlong()
    let isSame = true
    const document = () => documents.mdViewerFile.value.rawTarget + documents.mdViewerFile.value.zipEntry
    const seen = [documents.showMdViewerModal, document, mdViewerPrompt, () => mdViewerAttachedFiles.value.length]
    watch(seen, () => (isSame = false), { flush: 'sync', once: true })
    // The event that tells of a closed conversation's next one comes first, mostly, and has brought him there.
    const isThere = (taker: string | null) => taker === conversations.activeConversationId.value
    return (taker: string | null) => isSame && (isThere(taker) || mayTakeAlong())
  }

  async function send(draft: Draft, mayFollow = (_taker: string | null) => false) {
    const { conversations, documents } = workspace
    const outcome = await handOver(draft)
    if (outcome.outcome === 'refused') {
      question.returnToBox(draft)
      return say(outcome.detail, 'Hata', warning)
    }
    const follows = mayFollow(outcome.conversationId)
    question.forget(draft)
    if (follows) documents.closeMdViewerModal()
    await conversations.fetchConversations()
    if (follows && outcome.conversationId) await conversations.loadConversation(outcome.conversationId)
    say(...newsOf(outcome, draft.question!.asked!))
  }

  async function handOver(draft: Draft): Promise<PromptOutcome> {
    const files = draft.attachments
    mdViewerIsSending.value = true
    try {
      await Promise.all(files.map(workspace.attachments.uploadAttachmentFile))
      // Should the page end now, the next one knows where they are.
      if (files.length) question.keep(draft)
      const way = { isInBackground: true, awaitsReceipt: true }
      return await workspace.composer.sendPrompt({ ...draft.question!.asked!, ...way, attachments: files })
    } finally {
      mdViewerIsSending.value = false
    }
  }

  async function takeBackQuestion(draft: Draft, isYoung: boolean) {
    const { lostFiles } = draft
    const wasPressed = draft.question?.isUnderWay
    if (wasPressed && isYoung && !lostFiles.length) return send(draft)
    question.returnToBox(draft)
    const lost = lostFiles.length ? `${lostFiles.join(', ')} sunucuya ulaşmadı. ` : ''
    if (lost || wasPressed) say(`${lost}${returned}`, 'İstem Gönderilmedi', warning)
  }

  return {
    mdViewerOriginConvId,
    mdViewerOriginConvTitle,
    mdViewerOriginConvIsClosed,
    sendMdViewerPrompt,
    takeBackQuestion,
  }
}

/** What the toast says, and its title. */
function newsOf(
  outcome: PromptOutcome,
  { how, title }: Pick<Prompt, 'how' | 'title'>,
): [message: string, title: string, icon?: string] {
  if (outcome.detail) return [`Dosya yükleme hatası: ${outcome.detail}`, 'Hata', warning]
  if (outcome.continuedIn)
    return [
      `⚡ İsteminiz gönderildi! Kilitli sohbet yerine devam sohbetine (${outcome.continuedIn}) aktarıldı.`,
      'Devam Sohbetine Eklendi',
    ]
  if (how === 'queue') return [`➕ İsteminiz "${title}" sohbetinde sıraya eklendi.`, 'Sıraya Alındı']
  if (how === 'append')
    return [`⚡ İsteminiz "${title}" sohbetinde devam eden işleme eklendi.`, 'İşlemle Birleştirildi']
  return [`✨ İsteminiz "${title}" sohbetine başarıyla gönderildi!`, 'İstem Gönderildi']
}
