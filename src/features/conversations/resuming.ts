import { failureText } from '@/platform/requests/failures'
import { isFailedResume, resumeRefused, resumeUnanswered } from '@/text/turns/endings'
import { answerCard, isAnswer } from '@/wire/cards'
import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'server' | 'conversations' | 'turns' | 'reading'>

const goOn =
  'Önceki adım kesintiye uğradı. Lütfen mevcut durumu kontrol et, kaldığın yerden devam et ve işlemi eksiksiz tamamla.'

/** Continues an interrupted turn. Its events fill the card that is opened here. */
export async function resumeTurn(workspace: Neighbours, customPrompt?: string | null) {
  const { conversations, reading, server, turns } = workspace
  const conversation_id = conversations.activeConversationId.value
  if (!conversation_id) return
  const brokenOff = conversations.messages.value.filter(({ canResume }) => canResume)
  for (const card of conversations.messages.value) card.canResume = card.isRecovering = false
  turns.showTurn({ status: 'Oturum kaldığı yerden sürdürülüyor...' })
  // What an earlier try said is no answer, and over with this one.
  conversations.removeCards((one) => isAnswer(one) && isFailedResume(one.text))
  const card = conversations.addCard(answerCard())
  reading.scrollChatToBottom()

  // Not over the socket: that would not say whether it was done.
  const reply = await server.post('/api/chat/resume', { conversation_id, prompt: customPrompt || goOn })
  if (reply.ok) return
  turns.endTurn(conversation_id, { card })
  card.text = failureText(reply, {
    otherwise: 'Bilinmeyen hata',
    before: resumeRefused,
    unanswered: resumeUnanswered,
  })
  for (const one of brokenOff) one.canResume = true
}
