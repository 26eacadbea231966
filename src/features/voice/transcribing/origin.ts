import type { Workspace } from '@/workspace'

/** The conversation in which a prompt began to be spoken. It goes there, wherever its speaker is by then. */
export interface Origin {
  /** Null in a new chat. */
  convId: string | null
  convTitle: string
  projId: string
  subId: string | null
  /** The account of its speaker. */
  writer?: string
}

export function originOnScreen({
  conversations,
  projects,
  users,
}: Pick<Workspace, 'conversations' | 'projects' | 'users'>): Origin {
  return {
    convId: conversations.activeConversationId.value,
    writer: users.currentUserAccount.value.id,
    convTitle: conversations.activeConversationTitle.value || 'Sohbet',
    projId: projects.selectedProject.value?.id ?? 'tovin',
    subId: projects.selectedSubproject.value?.id ?? null,
  }
}
