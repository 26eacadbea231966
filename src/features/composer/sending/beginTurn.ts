import { statusTexts } from '@/text/turns/turnStatus'
import { MEDIA_URL_REGEX } from '@/text/mediaLinks'
import type { Attachment } from '@/wire/attachments'
import { promptCard, untitled } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import { answerTo } from './answerTo'
import type { PromptOutcome } from '../contract'
import { type Accepted, payloadOf, refused, type SendingSteps, type Neighbours } from './steps'

/** The prompt starts a turn of its own. */
export function createTurnStart(workspace: Neighbours, { isOnScreen, upload, settle, markDraftSent }: SendingSteps) {
  async function begin(accepted: Accepted): Promise<PromptOutcome> {
    const { conversations, delivery, turns } = workspace
    if (delivery.getChatWs()?.readyState !== WebSocket.OPEN) delivery.initChatWs()
    redirectMediaLink(accepted)
    const { files } = accepted
    if (isOnScreen(accepted.conversationId)) {
      const { runningConversations, updateRunning } = workspace.running
      const isNew = !(accepted.conversationId in runningConversations.value)
      if (isNew) updateRunning(accepted.conversationId, { isStarting: true, startedAt: Date.now() })
      turns.showTurnStep({ status: files.length ? 'Ekli dosyalar yükleniyor...' : 'Komut başlatılıyor...' })
    }
    let attachments: Attachment[] = []
    if (files.length) {
      const { arrived, failure } = await upload(accepted)
      accepted.conversationId = conversations.currentIdOf(accepted.conversationId)
      if (failure) {
        const { endRunning, runningConversations } = workspace.running
        if (runningConversations.value[accepted.conversationId]?.isStarting) endRunning(accepted.conversationId)
        return refused(accepted.conversationId, failure)
      }
      attachments = arrived
    }
    return send(accepted, attachments)
  }

  /** In the root project, links to posts and videos are collected in a conversation of their own. */
  function redirectMediaLink(accepted: Accepted) {
    const { prompt, text, conversationId, projectId, subprojectId } = accepted
    const { isStatelessOrCatalogConv, resolveTargetMediaConversation, showConversation } = workspace.conversations
    const isFree = !prompt.conversationId && projectId === 'tovin' && !subprojectId
    if (!isFree || !MEDIA_URL_REGEX.test(text) || isStatelessOrCatalogConv(conversationId)) return
    const catalog = resolveTargetMediaConversation()
    if (!catalog || catalog.id === conversationId) return
    accepted.conversationId = catalog.id
    showConversation(catalog.id, catalog.title)
  }

  function send(accepted: Accepted, attachments: Attachment[]): PromptOutcome {
    const { conversationId, prompt, text, reply } = accepted
    const { delivery, catchingUp, turns } = workspace
    const voice = { _isVoicePrompt: Boolean(prompt.isVoice) }
    const id = prompt.id && { id: `user_${prompt.id}` }
    const card = promptCard({
      text,
      attachments,
      reply_to: reply,
      ...id,
      ...voice,
      taskCardMeta: prompt.taskCard,
    })
    const isShown = isOnScreen(conversationId)
    const entry = nameConversation(accepted, attachments)
    if (isShown) showCards(accepted, card)
    workspace.reading.startAfresh(conversationId)
    register(accepted, entry.title, card)
    delivery.deliverPromptWithSilentRecovery({
      action: 'send',
      item_id: card.id,
      ...payloadOf(accepted, attachments),
      title: entry.isChosen ? entry.title : null,
      effort: turns.chatEffort.value,
      model: turns.chatModel.value,
    })
    markDraftSent(accepted)
    catchingUp.syncNativeBackgroundState(true)
    if (isShown) workspace.reading.showOwnPrompt(true)
    return { outcome: 'sent', conversationId, cardId: card.id, detail: '' }
  }

  function showCards(accepted: Accepted, card: ChatMessage) {
    const { conversationId } = accepted
    const { addCard, isStatelessOrCatalogConv, messages } = workspace.conversations
    settle(conversationId)
    const hasMoved = workspace.projects.moveTo(accepted)
    if (hasMoved) void workspace.conversations.fetchConversations(false, true)
    const shown = addCard(card)
    addCard(answerTo(card.id, messages.value, isStatelessOrCatalogConv(conversationId)), shown)
    workspace.turns.showTurn({ status: statusTexts.answering })
  }

  /** Brings the conversation to the top of its list, under the title that it has or that its first prompt gives it. */
  function nameConversation(
    { conversationId, projectId, subprojectId, prompt, text, reply }: Accepted,
    files: Attachment[],
  ) {
    const { conversations } = workspace
    const listed = () => conversations.conversations.value.find(({ id }) => id === conversationId)
    const known = listed()
    const header = isOnScreen(conversationId) ? conversations.activeConversationTitle.value : ''
    const given = [known?.title, header, prompt.title]
      .map((title) => title?.trim())
      .find((title) => title && title !== untitled)
    const isTyped = isOnScreen(conversationId) && conversations.isTitleTyped.value
    const title = given || conversations.proposeTitle(text, reply, files)
    conversations.touchConversationPromptTime(conversationId, Date.now() / 1000, title, projectId, subprojectId)
    conversations.updateConversation(conversationId, isTyped ? { title, custom_title: true } : { title })
    if (title === untitled) void nameLater(conversationId, conversations.titleWhenKnown(text, reply, files))
    return { title, isChosen: isTyped || Boolean(listed()?.custom_title) }
  }

  async function nameLater(conversationId: string, titleWhenKnown: Promise<string>) {
    const title = await titleWhenKnown
    const { activeConversationTitle, conversations, currentIdOf, updateConversation } = workspace.conversations
    const id = currentIdOf(conversationId)
    const present = isOnScreen(id)
      ? activeConversationTitle.value
      : conversations.value.find((one) => one.id === id)?.title
    if (present === untitled) updateConversation(id, { title })
  }

  function register({ conversationId, projectId, subprojectId, text }: Accepted, title: string, card: ChatMessage) {
    const { projects, running } = workspace
    const present = running.runningConversations.value[conversationId]
    if (present && !present.isStarting && present.tunnelState !== 'waiting') return
    const project = projects.projectsList.value.find(({ id }) => id === projectId)
    const subproject = project?.subprojects?.find(({ id }) => id === subprojectId)
    running.updateRunning(
      conversationId,
      {
        conversationId,
        projectId,
        projectName: project?.name ?? 'Tovin',
        projectIcon: project ? project.icon || '📁' : '🚀',
        subprojectId,
        subprojectName: subproject?.name ?? null,
        subprojectIcon: subproject ? subproject.icon || '📁' : null,
        title,
        prompt: text,
        firstPromptText: text,
        firstPromptId: card.id,
        startedAt: Date.now(),
        statusText: statusTexts.answering,
        activeTool: null,
      },
      'replace',
    )
  }

  return begin
}
