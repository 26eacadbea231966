import type { ChatMessage } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { EventHandlers } from './dispatch'

const engineStarts = 'ZIZ motoru başlatılıyor...'
/** A status line that speaks of the wait gives way when the wait is over; any other one knows better. */
const speaksOfWait = /Kod Geliştirme Tüneli|Tünelinde sıra bekliyor|Sıra #/

/** Turns that wait for the coding engine or a file, and the pauses that the server makes around its own restart. */
export function tunnelEvents(
  workspace: Pick<Workspace, 'conversations' | 'running' | 'toast' | 'turns'>,
): EventHandlers {
  const startOf = (id: string) => workspace.running.runningConversations.value[id]?.startedAt ?? Date.now()

  /** The newest prompt and the answer being written name the model, unless they know theirs already. */
  function showModel(model: string) {
    const messages = workspace.conversations.messages.value
    const prompt = messages.findLast(({ sender }) => sender === 'user')
    const answer = messages.find(({ sender, isStreaming }) => sender === 'tovin' && isStreaming)
    for (const card of [prompt, answer]) if (card && (!card.model || card.model === 'auto')) card.model = model
  }

  return {
    code_tunnel_waiting({ conversation_id, position, queue_total, message }, { isDirectConv }) {
      const queuePosition = Number(position) || 1
      const queueTotal = Number(queue_total) || queuePosition
      const place = queueTotal > 1 ? `${queuePosition} / ${queueTotal}` : queuePosition
      const statusText = message || `⏳ Kod Geliştirme Tüneli: Sıra #${place}...`
      if (conversation_id)
        workspace.running.updateRunning(conversation_id, {
          startedAt: startOf(conversation_id),
          tunnelState: 'waiting',
          queuePosition,
          queueTotal,
          statusText,
          activeTool: null,
        })
      if (!isDirectConv()) return
      workspace.turns.isGenerating.value = true
      workspace.turns.chatStatusText.value = statusText
    },

    code_tunnel_active({ conversation_id, model }, { isDirectConv }) {
      const knownModel = model && model !== 'auto' ? { model } : {}
      if (conversation_id)
        workspace.running.updateRunning(conversation_id, {
          startedAt: startOf(conversation_id),
          tunnelState: 'processing',
          queuePosition: 0,
          queueTotal: 0,
          statusText: engineStarts,
          ...knownModel,
        })
      if (!isDirectConv()) return
      if (knownModel.model) showModel(knownModel.model)
      const { isGenerating, chatStatusText } = workspace.turns
      isGenerating.value = true
      if (!chatStatusText.value || speaksOfWait.test(chatStatusText.value)) chatStatusText.value = engineStarts
    },

    code_tunnel_idle() {},

    service_reloading({ conversation_id, message }, { currentMsg, isDirectConv }) {
      const text = message || '⚡ Servis güvenli şekilde güncelleniyor, işlemler korumaya alındı...'
      workspace.toast.showGuideToast(text, 'Sistem Geçişi')
      const { runningConversations, updateRunning } = workspace.running
      if (conversation_id && runningConversations.value[conversation_id])
        updateRunning(conversation_id, { statusText: 'Servis geçişi: Güvenli noktada duraklatıldı...' })
      if (currentMsg?.isStreaming && (!conversation_id || isDirectConv()))
        addThought(
          currentMsg,
          '⚡ [Servis Geçişi] İşlem güvenli noktada duraklatıldı. Yeniden başlatma sonrası otomatik devam edecek...',
        )
    },

    service_resumed({ conversation_id, message }, { currentMsg, isDirectConv }) {
      const text = message || '🚀 Servis geçişi tamamlandı, işlem kaldığı yerden devam ediyor.'
      workspace.toast.showGuideToast(text, 'Sistem Devam Ediyor')
      if (conversation_id) {
        const statusText = 'İşlem kaldığı yerden devam ettiriliyor...'
        const place = { tunnelState: 'processing', queuePosition: 0, queueTotal: 0 } as const
        const entry = { startedAt: Date.now(), ...place, statusText, activeTool: null }
        workspace.running.updateRunning(conversation_id, entry, 'replace')
      }
      if (!currentMsg || !isDirectConv()) return
      currentMsg.isStreaming = true
      addThought(currentMsg, '🚀 [Servis Geçişi] Yeniden başlatma başarılı. İşleme devam ediliyor...')
    },
  }
}

function addThought(card: ChatMessage, thought: string) {
  card.thought = [card.thought, thought].filter(Boolean).join('\n\n')
}
