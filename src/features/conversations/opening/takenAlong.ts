import type { Workspace } from '@/workspace'

/**
 * Notes where somebody stands who asks for another conversation. When it has come, the function that this returns says
 * whether it may open: not over one that was opened meanwhile, and not under a prompt that is being written. Only who
 * stands in a conversation that it replaces goes along in any case.
 */
export function mayTakeAlong(workspace: Pick<Workspace, 'conversations' | 'updates'>, replaced: string[]) {
  const openId = () => workspace.conversations.activeConversationId.value ?? ''
  const before = openId()
  return () => replaced.includes(openId()) || (openId() === before && !workspace.updates.isUserWritingPrompt())
}
