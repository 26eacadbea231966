import { inProcess, statusTexts } from '@/text/turns/turnStatus'
import { isNamedModel, nameModel } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import type { EventHandlers } from './dispatch'
import { addThought } from '../text/thoughts'

/** A status line that speaks of the wait gives way when the wait is over; any other one knows better. */
const speaksOfWait = /Kod Geliştirme Tüneli|Tünelinde sıra bekliyor|Sıra #/

/** Turns that wait for the coding engine or a file, and the pauses that the server makes around its own restart. */
export function tunnelEvents(
  workspace: Pick<Workspace, 'conversations' | 'running' | 'toast' | 'turns'>,
): EventHandlers {
  const startOf = (id: string) => workspace.running.runningConversations.value[id]?.startedAt ?? Date.now()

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
      workspace.turns.showTurn({ status: statusText })
    },

    code_tunnel_active({ conversation_id, model }, { isDirectConv }) {
      if (conversation_id)
        workspace.running.updateRunning(conversation_id, {
          startedAt: startOf(conversation_id),
          ...inProcess,
          statusText: statusTexts.engineStarts,
          ...(isNamedModel(model) && { model }),
        })
      if (!isDirectConv()) return
      nameModel(workspace.conversations.messages.value, model)
      const { chatStatusText, showTurn } = workspace.turns
      const isOutdated = !chatStatusText.value || speaksOfWait.test(chatStatusText.value)
      showTurn({ status: isOutdated ? statusTexts.engineStarts : undefined })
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
        const entry = { startedAt: Date.now(), ...inProcess, statusText, activeTool: null }
        workspace.running.updateRunning(conversation_id, entry, 'replace')
      }
      if (!currentMsg || !isDirectConv()) return
      currentMsg.isStreaming = true
      addThought(currentMsg, '🚀 [Servis Geçişi] Yeniden başlatma başarılı. İşleme devam ediliyor...')
    },
  }
}
