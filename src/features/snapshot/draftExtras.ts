import { toRaw, watch } from 'vue'
import { localStore, readPlace } from '@/platform/storage'
import { findQuoted } from '@/text/prompts/findQuoted'
import { type Attachment, isLocalFile } from '@/wire/attachments'
import type { ReplyTo } from '@/wire/prompts'
import { storedFiles, storedReply } from '@/wire/storedPrompts'
import type { Workspace } from '@/workspace'
import type { DraftExtras } from './contract'

const attachmentsKey = 'tovin_composer_attachments_draft'
const lastReplyKey = 'tovin_composer_reply_draft'
const replyKeyOf = (conversationId: string) => `${lastReplyKey}_${conversationId}`

/** What the composer holds beside its text, kept over a reload. */
export function createDraftExtras(
  workspace: Pick<Workspace, 'conversations' | 'attachments' | 'projects' | 'replies'>,
): DraftExtras {
  /** Where the quoted message stood when it was last seen: others may begin with the same words. */
  let quotedAt = -1
  const cards = () => toRaw(workspace.conversations.messages.value)

  const openConversation = () => workspace.conversations.activeConversationId.value || readPlace('tovin_active_conv_id')

  function startComposerDraftExtras() {
    const { attachedFiles } = workspace.attachments
    const { replyingToMessage } = workspace.replies
    attachedFiles.value = readStoredAttachments()
    replyingToMessage.value = readStoredReply()
    watch([attachedFiles, replyingToMessage], persistComposerDraftExtras, { deep: true })
  }

  function readStoredAttachments() {
    return storedFiles(localStore.readJson(attachmentsKey)).filter(isUploaded)
  }

  function readStoredReply() {
    const conversation = readPlace('tovin_active_conv_id')
    return (conversation && readReply(replyKeyOf(conversation))) || readReply(lastReplyKey)
  }

  function persistComposerDraftExtras() {
    const uploaded = workspace.attachments.attachedFiles.value.filter(isUploaded)
    if (uploaded.length) localStore.writeJson(attachmentsKey, uploaded.map(storedForm))
    else localStore.remove(attachmentsKey)

    const conversation = openConversation()
    const reply = workspace.replies.replyingToMessage.value
    if (!reply) return forgetReply(conversation)
    quotedAt = cards().findIndex(({ id }) => id === reply.id)
    if (conversation && reply.conv_id !== conversation) reply.conv_id = conversation
    if (conversation) localStore.writeJson(replyKeyOf(conversation), reply)
    localStore.writeJson(lastReplyKey, reply)
  }

  function clearComposerReplyDraft(conversationId?: string | null) {
    const { replyingToMessage } = workspace.replies
    const quoted = sourceOf(replyingToMessage.value)
    replyingToMessage.value = null
    forgetReply(conversationId || openConversation())
    // The quote may have come along from another conversation, where it must not wait any longer.
    const stored = localStore.keys(replyKeyOf(''))
    if (quoted) localStore.remove(...stored.filter((key) => sourceOf(readReply(key)) === quoted))
  }

  function restoreReplyDraft(conversationId: string) {
    const { replyingToMessage } = workspace.replies
    const reply = readReply(replyKeyOf(conversationId)) ?? replyingToMessage.value ?? readReply(lastReplyKey)
    if (reply) replyingToMessage.value = reply
  }

  function dropForeignReply(conversationId: string) {
    const { projects, replies } = workspace
    const reply = replies.replyingToMessage.value
    if (!reply?.id) return
    const isOther = (id: string | null | undefined, own: string | undefined) => Boolean(id) && id !== own
    const isFromElsewhere =
      isOther(reply.origin_conv_id, conversationId) ||
      isOther(reply.origin_project_id, projects.selectedProject.value?.id) ||
      isOther(reply.conv_id, conversationId)
    if (isFromElsewhere) return
    const named = findQuoted(cards(), reply.id)
    if (named?.id === reply.id) return
    // An answer that was quoted while it was being written gets another id when it is complete, and has more to say.
    const quoted = named ?? findQuoted(cards().slice(0, quotedAt + 1), null, reply) ?? findQuoted(cards(), null, reply)
    if (quoted) return void (replies.replyingToMessage.value = { ...reply, ...replies.referenceTo(quoted) })
    console.warn('Stale reply draft does not belong to conversation messages, resetting:', reply.id)
    clearComposerReplyDraft(conversationId)
  }

  return {
    startComposerDraftExtras,
    persistComposerDraftExtras,
    clearComposerReplyDraft,
    restoreReplyDraft,
    dropForeignReply,
  }
}

const forgetReply = (conversation: string | null) =>
  localStore.remove(lastReplyKey, ...(conversation ? [replyKeyOf(conversation)] : []))

const sourceOf = (reply: ReplyTo | null) => reply?.id && `${reply.origin_conv_id} ${reply.id}`

const readReply = (key: string): ReplyTo | null => storedReply(localStore.readJson(key))

/** A file that only this page can read is gone after the reload. */
const isUploaded = (file: Attachment) => Boolean(file.url) && !isLocalFile(file)

const storedForm = (file: Attachment) => ({
  id: file.id,
  name: file.name,
  filename: file.filename,
  path: file.path ?? '',
  url: file.url,
  thumb_url: file.thumb_url ?? null,
  previewUrl: file.url,
  size: file.size ?? 0,
  type: file.type ?? '',
  is_image: Boolean(file.is_image),
  is_video: Boolean(file.is_video),
  is_audio: Boolean(file.is_audio),
  is_zip: Boolean(file.is_zip),
  extracted_dir: file.extracted_dir ?? null,
  extracted_files: file.extracted_files ?? [],
  extracted_count: file.extracted_count ?? 0,
  isUploading: false,
  uploadError: null,
})
