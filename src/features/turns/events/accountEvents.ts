import type { Workspace } from '@/workspace'
import { GOES_ON, type EventHandlers } from './dispatch'

/** The accounts under which the agents run. */
export function accountEvents(
  workspace: Pick<Workspace, 'connections' | 'conversations' | 'running' | 'toast' | 'turns'>,
): EventHandlers {
  return {
    quota_switch_required(event, { concernsOpenView }) {
      const { quotaSwitchData, showQuotaSwitchModal } = workspace.connections
      quotaSwitchData.value = event
      showQuotaSwitchModal.value = true
      const id = event.conversation_id || workspace.conversations.activeConversationId.value
      if (id) workspace.running.endRunning(id)
      if (!event.conversation_id || concernsOpenView())
        workspace.turns.showTurnStep({ status: '⏳ Kota sınırı: Hesap geçiş onayı bekleniyor...' })
      const { name, label } = event.current_account ?? {}
      const account = name || label || 'Aktif hesap'
      workspace.toast.showGuideToast(`⏳ ${account} kotası doldu. Hesap geçiş onayı bekleniyor.`)
    },

    account_switched({ message }) {
      // Somebody has answered on another device.
      workspace.connections.showQuotaSwitchModal.value = false
      void workspace.connections.fetchGoogleAccounts()
      if (message) workspace.toast.showGuideToast(message)
      return GOES_ON
    },
  }
}
