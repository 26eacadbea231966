import { stampedId } from '@/platform/ids'
import { failureText } from '@/platform/requests/failures'
import { inTime } from '@/platform/requests/patience'
import type { PromptPayload, PromptReceipt } from '@/wire/prompts'
import type { Prompt, PromptOutcome } from '../contract'
import { refused, type Neighbours } from './steps'

type Post = Omit<PromptPayload, 'conversation_id' | 'reply_to' | 'effort' | 'model'> & {
  conversation_id: string | null
  mode?: 'append' | 'queue'
  /** It waits where a turn is under way. */
  force_queue: boolean
}

const outcomes = { send: 'sent', queue: 'queued', append: 'appended' } as const

const failed = {
  otherwise: 'Bilinmeyen hata',
  before: 'Gönderim başarısız: ',
  unanswered: 'Bağlantı hatası: ',
}

/**
 * The prompt goes out in one request, and its sender waits for the answer. Where none comes, the prompt may have arrived
 * all the same: sent again under its id, it is the same prompt, and the server takes it once.
 */
export function createPosting(workspace: Neighbours) {
  return async function post(prompt: Prompt): Promise<PromptOutcome> {
    const { attachments, conversations, projects, running, server } = workspace
    const { how = 'send', id = stampedId() } = prompt
    const named = prompt.conversationId || conversations.activeConversationId.value
    const { projectId, subprojectId } = projects.placeOf(prompt)
    const files = await Promise.all((prompt.attachments ?? []).map(attachments.uploadAttachmentFile))

    const target = named && conversations.currentIdOf(named)
    const isRunning = running.runsIn(target)
    const payload = {
      action: how === 'append' ? 'append' : 'send',
      item_id: `user_${id}`,
      conversation_id: target || null,
      prompt: prompt.text,
      attachments: files.map(attachments.cleanAttachmentItem),
      project_id: projectId,
      subproject_id: subprojectId,
      mode: how === 'send' ? undefined : how,
      force_queue: how === 'queue' || (how === 'send' && isRunning),
    } satisfies Post
    const reply = await server.post<PromptReceipt>('/api/chat/send', payload, inTime())
    if (!reply.ok) return refused(target, failureText(reply, failed))

    const { body } = reply
    const taker = body?.conversation_id || target
    const isContinued = body?.redirected_from_closed || (target && taker !== target)
    return {
      outcome: outcomes[how],
      conversationId: taker,
      cardId: null,
      detail: files.find(({ uploadError }) => uploadError)?.uploadError ?? '',
      continuedIn: isContinued ? body?.target_title || 'Devam Sohbeti' : undefined,
    }
  }
}
