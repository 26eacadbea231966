import type { EventHandlers } from '@/features/turns/events/dispatch'
import type { Workspace } from '@/workspace'

/** An agent looks for a file on the phone. */
export function fileBridgeEvents(workspace: Pick<Workspace, 'crm' | 'fileBridge'>): EventHandlers {
  return {
    file_bridge_job_created({ job_id = '', label }) {
      const { refreshNativeFileBridgeStatus, triggerNativeFileBridgeSync, pendingFileBridgePermissionJob } =
        workspace.fileBridge
      void refreshNativeFileBridgeStatus().then(({ supported, hasAnyAccess }) => {
        if (!supported) return
        if (hasAnyAccess) return triggerNativeFileBridgeSync(true)
        const question = label || 'Tovin telefonunuzdaki belgelerde arama yapmak için dosya izni istiyor.'
        pendingFileBridgePermissionJob.value = { job_id, label: question }
      })
    },

    file_bridge_job_updated({ status, match_count, uploaded_count }) {
      workspace.fileBridge.refreshNativeFileBridgeStatus()
      const matches = Number(match_count) || 0
      const uploads = Number(uploaded_count) || 0
      if (status !== 'completed' || (matches <= 0 && uploads <= 0)) return
      const uploaded = uploads > 0 ? ` · ${uploads} dosya aktarıldı` : ''
      workspace.crm.handleCrmToast(`📂 Cihaz Dosya Araması Tamamlandı: ${matches} eşleşme${uploaded}`)
    },
  }
}
