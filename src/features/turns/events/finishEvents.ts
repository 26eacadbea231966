import { writtenPrompt } from '@/text/prompts/continuation'
import { isSyntheticToolText } from '@/text/turns/toolStatus'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import type { NoticeContext } from '@/features/notices/contract'
import { isPrompt, isSentPrompt } from '@/wire/cards'
import { isSilent } from '@/wire/tasks'
import type { EventHandlers } from './dispatch'
import type { CommonSteps } from './commonSteps'

type Finish = ChatEventOf<'done' | 'result'>
type Neighbours = Pick<
  Workspace,
  'conversations' | 'delivery' | 'directives' | 'notices' | 'reading' | 'turns' | 'updates' | 'voice'
>

const RELOAD_AFTER_MS = 400

/** The owner waits for this answer and hears of it. */
export const isNews = (event: Finish) =>
  event.type === 'done' && event.status !== 'interrupted' && !event.can_resume && !isSilent(event)

/** The answer is complete. */
export function finishEvents(workspace: Neighbours, common: CommonSteps): EventHandlers {
  const cards = () => workspace.conversations.messages.value
  const openId = () => workspace.conversations.activeConversationId.value

  /** One step after the other, in this order: each reads what those before it have changed. */
  function finish(event: Finish, { currentMsg: card }: { currentMsg: ChatMessage | null }) {
    const id = event.conversation_id || openId()
    const isShown = concernsView(event, card)
    endTurn(event, card, id)
    if (isNews(event)) markUnread(event, isShown)
    if (!isShown) return finishElsewhere(event)
    if (card) complete(card, event, id)
    catchUp()
    reloadSoon(openId())
    if (card) readAloud(card, event)
    if (isNews(event)) announce(card, event)
  }

  function endTurn({ type, title, finished_at, response }: Finish, card: ChatMessage | null, id: string | null) {
    if (!id) return
    if (type === 'done') workspace.delivery.forgetPromptSentAt(id)
    workspace.turns.endTurn(id, { card, finishedAt: finished_at, answer: response })
    if (title) workspace.conversations.updateConversation(id, { title })
  }

  /** What a sub-task answers is read where it was asked. */
  function markUnread({ conversation_id: id, unread_count, prompt }: Finish, isShown: boolean) {
    const { conversations, reading } = workspace
    if (!id) return
    const readIn = isShown ? openId() : id
    if (!reading.isUserActivelyViewingConv(readIn)) {
      conversations.markConversationUnread(id, unread_count)
      reading.markAwayResponsePromptLock(readIn, writtenPrompt(prompt) || null)
      return
    }
    if (id !== openId()) return conversations.markConversationRead(id, true)
    const prompted = cards().findLast(isSentPrompt)
    const isAhead = prompted !== undefined && reading.isCardAhead(prompted.id)
    // Below the prompt its answer begins: whoever has come so far is reading it.
    if (!isAhead) conversations.markConversationRead(id, true, false)
    else if (!reading.heldAtTop(id).bookmark) reading.setBookmark(id, prompted.id)
  }

  function concernsView({ conversation_id: id, parent_conversation_id }: Finish, card: ChatMessage | null): boolean {
    const isOpen = (one: string | undefined) => Boolean(one) && one === openId()
    if (isOpen(id) || isOpen(parent_conversation_id)) return true
    return cards().some((one) => one === card || (id && one.parallelConvId === id))
  }

  function finishElsewhere(event: Finish) {
    const prompted = {
      promptText: writtenPrompt(event.prompt) || 'İstem',
      promptId: null,
      answer: event.response ?? '',
    }
    if (isNews(event)) notify(prompted, contextOf(event, false))
    catchUp()
  }

  /** What only the finishing event tells of an answer. */
  function complete(card: ChatMessage, event: Finish, id: string | null) {
    const { prompt_directives, prompt, queue_item_id } = event
    common.showModel(event.model, card)
    if (prompt_directives?.length)
      workspace.directives.attachPromptDirectivesToUserMsg(id, prompt_directives, prompt, queue_item_id)
    if (event.can_resume) card.canResume = true
    card.duration = event.duration_seconds || card.duration
    card.text = finalText(card, event.response)
  }

  /** The server's answer replaces what was streamed. An answer that was given before stays one when nothing else is left. */
  function finalText(card: ChatMessage, response: string | undefined): string {
    const { stripReplayedPriorTovinText } = workspace.turns
    const isAnswer = response && !isSyntheticToolText(response)
    if (!isAnswer) return stripReplayedPriorTovinText(card.text, card) || card.text
    const text = stripReplayedPriorTovinText(response, card)
    return text.trim() ? text : card.text.trim() ? card.text : response
  }

  /** What had to wait until the turn was over. */
  function catchUp() {
    void workspace.conversations.fetchConversations(false)
    workspace.updates.triggerPendingAutoUpdate()
  }

  /** Brings the transcript as the server has stored it, if the view still rests on it by then. */
  function reloadSoon(id: string | null) {
    const { conversations, turns } = workspace
    const isAtRest = () => id !== null && conversations.isAtRest(id)
    if (!isAtRest()) return
    setTimeout(() => {
      if (isAtRest() && !turns.isGenerating.value) void conversations.loadConversation(id!, { skipScroll: true })
    }, RELOAD_AFTER_MS)
  }

  function readAloud(card: ChatMessage, { status }: Finish) {
    const { autoTtsEnabled, readNewAnswer } = workspace.voice
    if (autoTtsEnabled.value && card.text && status !== 'interrupted') void readNewAnswer(card)
  }

  function announce(card: ChatMessage | null, event: Finish) {
    const prompt = workspace.turns.getLinkedUserPrompt(card) ?? cards().findLast(isPrompt)
    const promptText = writtenPrompt(event.prompt) || prompt?.text || 'İstem'
    const promptId = prompt?.id ?? null
    workspace.reading.markAwayResponsePromptLock(openId(), promptText, promptId)
    if (card?._notified) return
    if (card) card._notified = true
    notify({ promptText, promptId, answer: event.response || card?.text || '' }, contextOf(event, true))
  }

  function notify(
    { promptText, promptId, answer }: { promptText: string; promptId: string | null; answer: string },
    context: NoticeContext,
  ) {
    workspace.notices.showOrUpdateResponseNotification(promptText, promptId, answer, { ...context, promptText })
  }

  const contextOf = (event: Finish, concernsOpenView: boolean): NoticeContext => ({
    ...common.noticeContext(
      { ...event, conversation_title: event.conversation_title || event.title },
      concernsOpenView,
    ),
    promptTopic: event.prompt_topic || '',
    finishedAt: Date.parse(event.finished_at ?? '') / 1000 || undefined,
  })

  return { done: finish, result: finish }
}
