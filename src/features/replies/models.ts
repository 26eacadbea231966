import { isNamedModel } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'

const router = 'ZIZ Smart Router'
const otherwise = 'Gemini 3.8 Flash'

/** Which model a card names: its own, that of its turn, or the one that is at work. */
export function createModels(workspace: Pick<Workspace, 'conversations' | 'running' | 'turns'>) {
  function runningModel(): string {
    const id = workspace.conversations.activeConversationId.value ?? ''
    const model = workspace.running.runningConversations.value[id]?.model
    return isNamedModel(model) ? model : router
  }

  function getPromptRespondingModel(prompt: ChatMessage | null): string {
    if (!prompt) return ''
    const answer = workspace.turns.getLinkedTovinMessage(prompt)
    const known = [prompt.model, answer?.model].find(isNamedModel)
    if (known) return known
    const isAnswered = workspace.turns.isGenerating.value && workspace.turns.isPromptActiveStreaming(prompt)
    return isAnswered ? runningModel() : prompt.model || otherwise
  }

  function getTovinResponseModel(answer: ChatMessage | null): string {
    if (!answer) return router
    const known = [answer.model, workspace.turns.getLinkedUserPrompt(answer)?.model].find(isNamedModel)
    return known ?? (answer.isStreaming ? runningModel() : answer.model || otherwise)
  }

  return { getPromptRespondingModel, getTovinResponseModel }
}
