import { ref } from 'vue'
import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import { formatDuration, LONGEST_TURN_SEC } from '@/text/turns/durations'
import { formatTokenBadgeSummary, getTokenQuotaExplanation } from '@/text/turns/tokens'
import { isAnswer, isPrompt } from '@/wire/cards'
import type { ChatMessage, TokenUse } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { CardBadge, TokenDetail, Tokens } from './contract'

const SNIPPET_LENGTH = 120

type Card = ChatMessage | null | undefined

/**
 * The seconds between a prompt and its answer, in tenths: cards that were drawn together lie a moment apart. Not a number
 * where a time is missing.
 */
const secondsBetween = (prompt: ChatMessage | null, answer: ChatMessage | null) =>
  Math.round((Date.parse(answer?.created_at ?? '') - Date.parse(prompt?.created_at ?? '')) / 100) / 10

export function createTovinTokensModule(workspace: Pick<Workspace, 'queue' | 'running' | 'turns'>): Tokens {
  function getPromptTokens(prompt: Card): TokenUse | null {
    const candidates = [prompt?.tokens, workspace.turns.getLinkedTovinMessage(prompt)?.tokens]
    return candidates.find((tokens) => tokens && ((tokens.total ?? 0) > 0 || (tokens.input ?? 0) > 0)) ?? null
  }

  const believable = (durations: (number | undefined)[]) =>
    durations.find((seconds) => seconds !== undefined && seconds > 0 && seconds <= LONGEST_TURN_SEC) ?? 0

  function getPromptCompletedDuration(prompt: Card): number {
    if (!workspace.turns.isAskedPrompt(prompt) || workspace.turns.isPromptActiveStreaming(prompt)) return 0
    const answer = workspace.turns.getLinkedTovinMessage(prompt)
    if (answer?.isStreaming) return 0
    return believable([prompt.duration, answer?.duration, secondsBetween(prompt, answer)])
  }

  function getTovinMessageDuration(answer: Card): number {
    if (!isAnswer(answer)) return 0
    const prompt = workspace.turns.getLinkedUserPrompt(answer)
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
    if (workspace.turns.isPromptActiveStreaming(message)) {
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
    if (isAsked && workspace.queue.isMessageQueued(message)) return []
    const isLive = isAsked ? workspace.turns.isPromptActiveStreaming(message) : Boolean(message.isStreaming)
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
      model: message.model || workspace.turns.getLinkedTovinMessage(message)?.model || null,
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
    getPromptCompletedDuration,
    getTovinMessageDuration,
    showTokenDetailModal,
    selectedTokenDetail,
    openTokenDetails,
  }
}
