import { inTime, untilAnswered } from '@/platform/requests/patience'
import { type Attachment, isLocalFile } from '@/wire/attachments'
import type { PromptPayload, ReplyTo } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '@/features/attachments/contract'
import type { Prompt, PromptOutcome } from '../contract'
import type { Drafts } from '../drafts/drafts'

/** Whom a prompt meets on its way. */
export type Neighbours = Pick<
  Workspace,
  | 'attachments'
  | 'catchingUp'
  | 'composer'
  | 'conversations'
  | 'crm'
  | 'delivery'
  | 'factory'
  | 'notices'
  | 'projects'
  | 'queue'
  | 'reading'
  | 'replies'
  | 'running'
  | 'server'
  | 'toast'
  | 'turns'
>

/**
 * A prompt and where it goes. That is fixed when the prompt is accepted: whatever the user opens meanwhile, the prompt
 * does not follow.
 */
export interface Accepted {
  prompt: Prompt
  text: string
  files: AttachedFile[]
  reply: ReplyTo | null
  conversationId: string
  projectId: string
  subprojectId: string | null
}

export const refused = (conversationId: string | null, detail: string): PromptOutcome => ({
  outcome: 'refused',
  conversationId,
  cardId: null,
  detail,
})

export const uploadFailure = (failure: string) => `Dosya yükleme hatası: ${failure}`

export const uploadAlert = (failure: string) => alert(uploadFailure(failure))

export function payloadOf(accepted: Accepted, attachments: Attachment[]) {
  return {
    prompt: accepted.text,
    attachments,
    reply_to: accepted.reply,
    conversation_id: accepted.conversationId,
    project_id: accepted.projectId,
    subproject_id: accepted.subprojectId,
  } satisfies Partial<PromptPayload>
}

/** A line that breaks again and again breaks into these, too. */
const CHANCES = 9

/**
 * Another prompt that waits for the same file may have sent it again already. What the server has answered twice it will
 * answer again; a line may hold the next time.
 */
const mayArrive = ({ file, failures = 0, isUploading, uploadError, uploadPromise }: AttachedFile) =>
  file && (isUploading || (uploadError && !uploadPromise && failures < 2))

/** What all ways have in common. */
export function createSendingSteps(workspace: Neighbours, drafts: Drafts) {
  const isOnScreen = (conversationId: string) => workspace.conversations.activeConversationId.value === conversationId

  /** The files that are being uploaded, by id. */
  const underWay = new Set<string>()

  /**
   * Waits for all files. Those that did not arrive are left out; the first failure is told. A prompt that would go
   * without them leaves only when the line is back: then they get another chance, and those that it loses get some more.
   */
  async function upload(
    { conversationId, files, prompt }: Accepted,
    goesWithoutThem = false,
  ): Promise<{ arrived: Attachment[]; failure: string }> {
    if (!files.length) return { arrived: [], failure: '' }
    if (prompt.id) drafts.noteConversation(prompt.id, conversationId)
    const { uploadAttachmentFile, cleanAttachmentItem } = workspace.attachments
    for (const file of files) {
      underWay.add(file.id)
      file.failures = 0
    }
    let ended = await Promise.all(files.map(uploadAttachmentFile))
    for (let chances = goesWithoutThem ? CHANCES : 0; chances && ended.some(mayArrive); chances--) {
      await untilAnswered(() => workspace.server.get('/api/chat/status', inTime()))
      ended = await Promise.all(ended.map((file) => (mayArrive(file) ? uploadAttachmentFile(file) : file)))
    }
    files.forEach(({ id }) => underWay.delete(id))
    return {
      arrived: ended.filter(({ uploadError }) => !uploadError).map(cleanAttachmentItem),
      failure: ended.find(({ uploadError }) => uploadError)?.uploadError ?? '',
    }
  }

  /** The prompt is on its way, and its owner may be writing the next one by now: nothing stops them. */
  const tellFailedUpload = (failure: string) => workspace.toast.showGuideToast(uploadFailure(failure), 'Uyarı', '⚠️')

  /** With its first prompt a new chat becomes a conversation. */
  function settle(conversationId: string) {
    const { conversations } = workspace
    if (conversations.isNewChatDraft.value) conversations.adoptConversationId(conversationId)
  }

  /** An earlier page had this file and did not get it to the server. Nobody can any more. */
  const isLost = (file: AttachedFile) => !file.file && isLocalFile(file) && !underWay.has(file.id)

  /** The outbox or the queue has it now: in the same moment, so that no page can end in between. */
  const markDraftSent = ({ prompt }: Accepted) => prompt.id && drafts.markSent(prompt.id)

  return { isOnScreen, upload, tellFailedUpload, isLost, settle, markDraftSent }
}

export type SendingSteps = ReturnType<typeof createSendingSteps>
