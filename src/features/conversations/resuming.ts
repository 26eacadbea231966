import { failureText } from '@/platform/requests/failures'
import { continuation } from '@/text/prompts/continuation'
import { isFailedResume, resumeRefused, resumeUnanswered } from '@/text/turns/endings'
import { goOnBehind } from '@/text/turns/goingOn'
import { isAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'conversations' | 'delivery' | 'reading' | 'running' | 'server' | 'turns'>

/** Continues an interrupted turn: the one that wrote the given answer, else the conversation's last. */
export async function resumeTurn(workspace: Neighbours, customPrompt?: string | null, pressed?: ChatMessage) {
  const { conversations, delivery, reading, running, server, turns } = workspace
  const openId = conversations.activeConversationId.value
  if (!openId) return
  const brokenOff = conversations.messages.value.filter(({ canResume }) => canResume)
  const answer = pressed ?? brokenOff.findLast(({ parallelConvId }) => !parallelConvId)
  const conversation_id = answer?.parallelConvId ?? openId
  // What an earlier try said is no answer, and over with this one.
  conversations.removeCards((one) => isAnswer(one) && isFailedResume(one.text))
  const card = goOnBehind(workspace, answer)
  delivery.notePromptSent(conversation_id)
  if (conversation_id !== openId)
    running.updateRunning(conversation_id, { parentConversationId: openId, isParallelSubtask: true })
  turns.showTurn({ status: 'Oturum kaldığı yerden sürdürülüyor...' })
  reading.scrollChatToBottom()

  // Not over the socket: that would not say whether it was done.
  const reply = await server.post('/api/chat/resume', { conversation_id, prompt: customPrompt || continuation })
  if (reply.ok) return
  turns.endTurn(conversation_id, { card })
  card.text = failureText(reply, {
    otherwise: 'Bilinmeyen hata',
    before: resumeRefused,
    unanswered: resumeUnanswered,
  })
  for (const one of brokenOff) one.canResume = true
}
