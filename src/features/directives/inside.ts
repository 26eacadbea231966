import { ref } from 'vue'
import { extractPromptDirectivesFromText, merged } from '@/text/prompts/directives'
import { normalizePromptMatch } from '@/text/prompts/matching'
import { isPrompt } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { PromptDirective } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { CardDirectives, Directives } from './contract'

const LONG_ENOUGH_TO_CONTAIN = 20

export function createDirectives(workspace: Pick<Workspace, 'conversations'>): CardDirectives {
  const expandedPromptDirectives = ref<Record<string, boolean>>({})

  const getPromptDirectives = ({ prompt_directives, text }: ChatMessage) =>
    prompt_directives?.length ? prompt_directives : extractPromptDirectivesFromText(text)

  const attachPromptDirectivesToUserMsg: Directives['attachPromptDirectivesToUserMsg'] = (
    conversationId,
    directives,
    promptText,
    queueItemId,
  ) => {
    if (!Array.isArray(directives) || !directives.length) return
    const { activeConversationId, messages } = workspace.conversations
    const isElsewhere = conversationId && activeConversationId.value && conversationId !== activeConversationId.value
    if (isElsewhere) return
    const card = findPrompt(messages.value, promptText, queueItemId)
    if (card) card.prompt_directives = merged(directives as PromptDirective[], card.prompt_directives)
  }

  const isPromptDirectivesExpanded = ({ id }: ChatMessage) => Boolean(expandedPromptDirectives.value[id])
  function togglePromptDirectives(message: ChatMessage) {
    if (message.id) expandedPromptDirectives.value[message.id] = !isPromptDirectivesExpanded(message)
  }

  return {
    getPromptDirectives,
    attachPromptDirectivesToUserMsg,
    expandedPromptDirectives,
    isPromptDirectivesExpanded,
    togglePromptDirectives,
  }
}

/** By its id, else by its words, else the newest. */
function findPrompt(
  messages: readonly ChatMessage[],
  text?: string | null,
  id?: string | null,
): ChatMessage | undefined {
  const prompts = messages.filter(isPrompt)
  const named = id ? prompts.find((card) => card.id === id || card.queueId === id) : undefined
  const words = normalizePromptMatch(text)
  const isAlike = (card: ChatMessage) => {
    const own = normalizePromptMatch(card.text)
    const mayBePart = words.length >= LONG_ENOUGH_TO_CONTAIN
    return own !== '' && (own === words || (mayBePart && (own.includes(words) || words.includes(own))))
  }
  return named ?? (words ? prompts.findLast(isAlike) : undefined) ?? prompts.at(-1)
}
