import { failureText } from '@/platform/requests/failures'
import { answerCard } from '@/wire/cards'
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
  const card = conversations.addCard(answerCard())
  reading.scrollChatToBottom()

  // Not over the socket: that would not say whether it was done.
  const reply = await server.post('/api/chat/resume', { conversation_id, prompt: customPrompt || goOn })
  if (reply.ok) return
  turns.endTurn(conversation_id, { card })
  card.text = failureText(reply, {
    otherwise: 'Bilinmeyen hata',
    before: '❌ Devam ettirme hatası: ',
    unanswered: '❌ Ağ bağlantısı hatası: ',
  })
  for (const one of brokenOff) one.canResume = true
}
