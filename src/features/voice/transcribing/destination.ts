import type { VoiceDraft } from '@/wire/voice'
import type { VoiceRequestMeta } from './request'

/** What is on the screen when the words of a recording arrive. */
export interface Situation {
  isViewerOpen: boolean
  /** What the viewer's box would ask about. */
  askedAbout?: string
  /** Null in a project without conversations. */
  openConversationId: string | null
  /** The prompt that is open for editing. */
  editedId: string | null
  /** Somebody writes or speaks: nothing may open by itself. */
  isOccupied: boolean
}

export type Destination =
  | 'nowhere'
  /** The draft card. */
  | 'card'
  /** The same, for a draft that another device has spoken. */
  | 'foreignDraft'
  /** The box below the document, to be read or to be sent. */
  | 'viewer'
  | 'viewerSend'
  /** The prompt that is being edited. */
  | 'edit'
  /** The server has sent the prompt: its cards in the open conversation, or a word about it. */
  | 'turn'
  | 'notice'
  /** The prompt is still to be sent, from here or past what is on the screen. */
  | 'send'
  | 'background'

/** Where the words of a recording go. */
export function destinationOf(
  { direct_send, server_dispatched }: Pick<VoiceDraft, 'direct_send' | 'server_dispatched'>,
  request: VoiceRequestMeta | null,
  now: Situation,
): Destination {
  if (!request) return direct_send || now.isOccupied ? 'nowhere' : 'foreignDraft'
  const { directSendAfter, editingTargetId, isEditingQueued, isForViewer, isRefiningNow, originConvId } = request
  const hasLeft = originConvId !== '' && originConvId !== now.openConversationId
  const isForEdit = editingTargetId !== null && (isEditingQueued || directSendAfter)

  if (isForEdit && now.editedId === editingTargetId) return 'edit'
  if (server_dispatched) return hasLeft || isForViewer ? 'notice' : 'turn'
  if (isForViewer && directSendAfter) {
    if (!now.isViewerOpen) return 'card'
    // Sent from there, the question would be about another document.
    return request.askedAbout === now.askedAbout ? 'viewerSend' : 'viewer'
  }
  // An edit that was left has no place for the words any more.
  if (!directSendAfter || isForEdit) {
    const isForCard = isForEdit || (isRefiningNow && !isForViewer)
    return now.isViewerOpen && !isForCard ? 'viewer' : 'card'
  }
  return hasLeft ? 'background' : 'send'
}
