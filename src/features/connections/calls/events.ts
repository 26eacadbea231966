import type { EventHandlers } from '@/features/turns/events/dispatch'
import { showBrowserNotice } from '@/platform/browserNotices'
import type { Workspace } from '@/workspace'

/** A telephone call of the company rings on every device until somebody has taken it. */
export function callEvents(workspace: Pick<Workspace, 'connections' | 'crm'>): EventHandlers {
  return {
    reduz_incoming_call(event) {
      workspace.connections.incomingReduzCall.value = event
      const caller = event.remote_display_name || event.remote_identifier || 'Gelen Çağrı'
      const line = (event.source_channel || 'reduz').toUpperCase()
      workspace.crm.handleCrmToast(`📞 ${line} Gelen Çağrı: ${caller}`)
      void showBrowserNotice(`📞 Gelen Çağrı (${line})`, { body: caller })
    },

    reduz_call_ended({ call_id }) {
      const { incomingReduzCall } = workspace.connections
      if (incomingReduzCall.value?.call_id === call_id) incomingReduzCall.value = null
    },
  }
}
