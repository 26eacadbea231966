import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'

const router = 'ZIZ Smart Router'
const otherwise = 'Gemini 3.8 Flash'

const isNamed = (model: string | null | undefined) => Boolean(model) && model !== 'auto'

/** Which model a card names: its own, that of its turn, or the one that is at work. */
export function createModels(workspace: Pick<Workspace, 'conversations' | 'running' | 'tokens' | 'turns'>) {
  function runningModel(): string {
    const id = workspace.conversations.activeConversationId.value ?? ''
    const model = workspace.running.runningConversations.value[id]?.model
    return isNamed(model) ? model! : router
  }

  function getPromptRespondingModel(prompt: ChatMessage | null): string {
    if (!prompt) return ''
    const answer = workspace.tokens.getLinkedTovinMessage(prompt)
    const known = [prompt.model, answer?.model].find(isNamed)
    if (known) return known
    const isAnswered = workspace.turns.isGenerating.value && workspace.tokens.isPromptActiveStreaming(prompt)
    return isAnswered ? runningModel() : prompt.model || otherwise
  }

  function getTovinResponseModel(answer: ChatMessage | null): string {
    if (!answer) return router
    const known = [answer.model, workspace.tokens.getLinkedUserPrompt(answer)?.model].find(isNamed)
    return known ?? (answer.isStreaming ? runningModel() : answer.model || otherwise)
  }

  return { getPromptRespondingModel, getTovinResponseModel }
}
