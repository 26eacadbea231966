import type { Workspace } from '@/workspace'

/** The conversation in which a prompt began to be spoken. It goes there, wherever its speaker is by then. */
export interface Origin {
  /** Null where it is still to be found. */
  convId: string | null
  convTitle: string
  projId: string
  subId: string | null
  /** The account of its speaker. */
  writer?: string
  /** Beside the contacts, the composer finds the conversation when it sends: the words leave from there. */
  isForContact?: boolean
}

export function originOnScreen({
  conversations,
  crm,
  documents,
  projects,
  users,
}: Pick<Workspace, 'conversations' | 'crm' | 'documents' | 'projects' | 'users'>): Origin {
  const isForContact = crm.isComposerShared.value && !documents.isMdViewerRecording.value
  return {
    isForContact,
    convId: isForContact ? null : conversations.activeConversationId.value,
    writer: users.currentUserAccount.value.id,
    convTitle: isForContact ? '' : conversations.activeConversationTitle.value || 'Sohbet',
    projId: projects.selectedProject.value?.id ?? 'tovin',
    subId: projects.selectedSubproject.value?.id ?? null,
  }
}
