import type { Speech } from './request'

/** A recording as the server takes it. */
export function transcriptionForm({ meta, sound, hint, existingDraft }: Speech, conversationId: string) {
  // An edit is saved by this page: the server must not send its words as a prompt of their own.
  const isSentByServer = meta.directSendAfter && (meta.editingTargetId === null || meta.isEditingQueued)
  const itemId = meta.isEditingQueued ? meta.editingTargetId : meta.placeholderQueueId
  const form = new FormData()
  form.append('file', sound!, 'voice_prompt.wav')
  const add = (name: string, value: string) => form.append(name, value)
  const addIfThere = (name: string, value: string | null) => value && form.append(name, value)
  add('existing_draft', existingDraft)
  add('project_id', meta.originProjId)
  addIfThere('subproject_id', meta.originSubId)
  addIfThere('conversation_id', conversationId)
  addIfThere('conversation_title', meta.originConvTitle)
  add('request_id', meta.requestId)
  add('direct_send', String(isSentByServer))
  // A question about a document leaves from this page: only here its document is known.
  add('direct_send_mode', meta.isForViewer ? 'direct' : meta.directSendMode)
  addIfThere('item_id', itemId)
  addIfThere('raw_speech_hint', hint)
  addIfThere('reply_to_json', meta.reply_to && JSON.stringify(meta.reply_to))
  addIfThere('attachments_json', meta.attachments.length ? JSON.stringify(meta.attachments) : null)
  return form
}
