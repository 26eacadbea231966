import { computed, ref } from 'vue'
import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import { normalizePromptMatch } from '@/text/prompts/matching'
import { formatDuration, LONGEST_TURN_SEC } from '@/text/turns/durations'
import { formatTokenBadgeSummary, getTokenQuotaExplanation } from '@/text/turns/tokens'
import { isAnswer, isPrompt, isStreamingAnswer } from '@/wire/cards'
import type { ChatMessage, TokenUse } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { CardBadge, TokenDetail, Tokens } from './contract'
import { linkTurns, secondsBetween } from './links'

const SNIPPET_LENGTH = 120

type Card = ChatMessage | null | undefined

export function createTovinTokensModule(
  workspace: Pick<Workspace, 'conversations' | 'queue' | 'running' | 'turns'>,
): Tokens {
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
    const streaming = messages().findLast(isStreamingAnswer)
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

  function getPromptTokens(prompt: Card): TokenUse | null {
    const candidates = [prompt?.tokens, getLinkedTovinMessage(prompt)?.tokens]
    return candidates.find((tokens) => tokens && ((tokens.total ?? 0) > 0 || (tokens.input ?? 0) > 0)) ?? null
  }

  const believable = (durations: (number | undefined)[]) =>
    durations.find((seconds) => seconds !== undefined && seconds > 0 && seconds <= LONGEST_TURN_SEC) ?? 0

  function getPromptCompletedDuration(prompt: Card): number {
    if (!isAskedPrompt(prompt) || isPromptActiveStreaming(prompt)) return 0
    const answer = getLinkedTovinMessage(prompt)
    return believable([prompt.duration, answer?.duration, secondsBetween(prompt, answer)])
  }

  function getTovinMessageDuration(answer: Card): number {
    if (!isAnswer(answer)) return 0
    const prompt = getLinkedUserPrompt(answer)
    return believable([answer.duration, prompt?.duration, secondsBetween(prompt, answer)])
  }

  const clock = () => formatDuration(workspace.turns.chatElapsedSec.value, true)
  const badge = (
    kind: CardBadge['kind'],
    icon: string,
    text: string,
    hint: string,
    details: string[] = [],
  ): CardBadge => ({ kind, icon, text, hint, details, opensTokens: kind === 'tokens' })

  function topBadges(message: ChatMessage): CardBadge[] {
    if (isPromptActiveStreaming(message)) {
      const { isActiveConvWaitingInTunnel, activeTunnelQueuePosition } = workspace.running
      if (!isActiveConvWaitingInTunnel.value)
        return [badge('running', '⚡', 'İşleniyor', 'Bu istem şu anda tünelde işleniyor', [clock()])]
      const hint = 'Bu istem tünel kuyruğunda sırasını bekliyor (Sistem aktif)'
      const place = `Sıra #${activeTunnelQueuePosition.value}`
      return [badge('waiting', '⏳', 'Kuyrukta Sıra Bekliyor', hint, [place, clock()])]
    }
    const seconds = getPromptCompletedDuration(message)
    return seconds ? [badge('duration', '⏱', formatDuration(seconds), 'Bu istemin yanıtlanma süresi')] : []
  }

  function bottomBadges(message: ChatMessage): CardBadge[] {
    const isAsked = isPrompt(message)
    if (isAsked && isQueued(message)) return []
    const isLive = isAsked ? isPromptActiveStreaming(message) : Boolean(message.isStreaming)
    const seconds = isAsked ? getPromptCompletedDuration(message) : getTovinMessageDuration(message)
    const tokens = isAsked ? getPromptTokens(message) : message.isStreaming ? null : message.tokens
    const summary = formatTokenBadgeSummary(tokens)
    const used = summary ? [badge('tokens', '🪙', summary, getTokenQuotaExplanation(tokens))] : []
    const taken = isLive
      ? [badge('running', '⏱', clock(), isAsked ? '' : 'Yanıt üretiliyor...')]
      : seconds
        ? [badge('duration', '⏱', formatDuration(seconds), isAsked ? '' : 'Yanıtlama süresi')]
        : []
    return isAsked ? [...used, ...taken] : [...taken, ...used]
  }

  const liveClock = (answer: ChatMessage) => {
    if (answer.isStreaming) return clock()
    const seconds = getTovinMessageDuration(answer)
    return seconds ? formatDuration(seconds) : ''
  }

  const showTokenDetailModal = ref(false)
  const selectedTokenDetail = ref<TokenDetail | null>(null)

  function openTokenDetails(message: Card) {
    if (!message) return
    const isAsked = isPrompt(message)
    const tokens = (isAsked ? null : message.tokens) ?? getPromptTokens(message)
    if (!tokens) return
    const text = (isAsked ? sanitizeUserPromptText(message.text) : message.text).trim()
    selectedTokenDetail.value = {
      tokens,
      promptSnippet: text.length > SNIPPET_LENGTH ? `${text.slice(0, SNIPPET_LENGTH)}...` : text,
      model: message.model || getLinkedTovinMessage(message)?.model || null,
      duration: message.duration ?? null,
      sender: message.sender,
    }
    showTokenDetailModal.value = true
  }

  return {
    topBadges,
    bottomBadges,
    liveClock,
    getPromptTokens,
    getLinkedTovinMessage,
    getLinkedUserPrompt,
    isPromptActiveStreaming,
    getPromptCompletedDuration,
    getTovinMessageDuration,
    showTokenDetailModal,
    selectedTokenDetail,
    openTokenDetails,
  }
}
