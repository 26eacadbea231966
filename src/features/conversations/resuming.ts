import { failureText } from '@/platform/requests/failures'
import type { ChatMessage } from '@/wire/conversations'
import { emptyAnswer } from '@/wire/emptyAnswer'
import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'server' | 'conversations' | 'delivery' | 'turns' | 'reading'>

const goOn =
  'Önceki adım kesintiye uğradı. Lütfen mevcut durumu kontrol et, kaldığın yerden devam et ve işlemi eksiksiz tamamla.'

/** Continues an interrupted turn. Its events fill the card that is opened here. */
export async function resumeTurn(workspace: Neighbours, customPrompt?: string | null) {
  const { conversations, turns } = workspace
  const conversation_id = conversations.activeConversationId.value
  if (!conversation_id) return
  const request = { conversation_id, prompt: customPrompt || goOn }

  for (const card of conversations.messages.value) card.canResume = card.isRecovering = false
  turns.showTurn({ status: 'Oturum kaldığı yerden sürdürülüyor...' })
  const card = addAnswerCard(conversations.messages.value)
  workspace.reading.scrollChatToBottom()

  if (workspace.delivery.sendChatAction({ action: 'resume', ...request })) return
  const reply = await workspace.server.post('/api/chat/resume', request)
  if (reply.ok) return
  card.isStreaming = false
  card.text = failureText(reply, {
    otherwise: 'Bilinmeyen hata',
    before: '❌ Devam ettirme hatası: ',
    unanswered: '❌ Ağ bağlantısı hatası: ',
  })
  if (conversations.activeConversationId.value === conversation_id) turns.showNoTurn()
}

function addAnswerCard(cards: ChatMessage[]): ChatMessage {
  cards.push(emptyAnswer())
  return cards.at(-1)!
}
