import type { Workspace } from '@/workspace'

/**
 * Notes where somebody stands who asks for another conversation. When it has come, the function that this returns says
 * whether it may open: not over one that was opened meanwhile, and not over a prompt that he has gone on to write or
 * speak. Only who stands in a conversation that is gone by then goes along in any case.
 */
export function mayTakeAlong(
  workspace: Pick<Workspace, 'composer' | 'conversations' | 'voice'>,
  gone: (string | null)[] = [],
) {
  const { activeConversationId } = workspace.conversations
  const { inputPrompt } = workspace.composer
  const [before, written] = [activeConversationId.value, inputPrompt.value]
  return () => {
    const isStill = inputPrompt.value === written && !workspace.voice.isVoicePromptActive()
    return gone.includes(activeConversationId.value) || (activeConversationId.value === before && isStill)
  }
}
