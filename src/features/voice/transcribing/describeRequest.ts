import { randomBase36 } from '@/platform/ids'
import { isSyntheticToolText } from '@/text/turns/toolStatus'
import { isSentPrompt } from '@/wire/cards'
import type { ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { VoiceSendMode } from '../contract'
import type { TakenRecording } from '../recording/recording'
import type { VoiceRequestMeta } from './request'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'documents' | 'replies'>

/** What the recording is for, read off the screen in the moment in which it ends. */
export function describeRequest(
  workspace: Neighbours,
  { origin, isRefining }: TakenRecording,
  isSent: boolean,
  mode: VoiceSendMode,
): VoiceRequestMeta {
  const { composer, documents, replies } = workspace
  const isForViewer = documents.isMdViewerRecording.value
  const queued = isForViewer ? null : composer.editingQueuedMessage.value
  const edited = isForViewer ? null : composer.editedPrompt.value
  const reply = isForViewer ? null : replies.replyingToMessage.value
  return {
    requestId: `vreq_${Date.now()}_${randomBase36(5)}`,
    writer: origin.writer,
    originConvId: origin.convId ?? '',
    originConvTitle: origin.convTitle,
    originProjId: origin.projId,
    originSubId: origin.subId,
    isRefiningNow: isRefining,
    editingTargetId: edited?.id ?? null,
    isEditingQueued: queued !== null,
    placeholderQueueId: null,
    directSendAfter: isSent,
    directSendMode: queued ? 'edit_queued' : mode,
    isForViewer,
    askedAbout: documents.askedAbout.value,
    documentLine: documents.documentLine.value,
    reply_to: reply ? { ...reply } : isSent && mode === 'append' && !isForViewer ? runningPrompt(workspace) : null,
    attachments: [],
    tookThemAlong: isSent && !isForViewer && edited === null,
    startedAt: Date.now() / 1000,
  }
}

/** Tells the server which prompt an addition belongs to. */
function runningPrompt({ conversations }: Pick<Workspace, 'conversations'>): ReplyTo | null {
  const cards = conversations.messages.value
  const prompt = cards.findLast(isSentPrompt)
  if (!prompt) return null
  const text = isSyntheticToolText(prompt.text) ? '' : prompt.text.trim()
  const snippet = text.length > 90 ? `${text.slice(0, 90)}...` : text || 'Kullanıcı istemi'
  return { id: prompt.id, sender: prompt.sender, snippet, text_prefix: text.slice(0, 80) }
}
