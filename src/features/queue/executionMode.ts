import { ref } from 'vue'
import type { Workspace } from '@/workspace'
import type { Queue } from './contract'

/** Whether turns of different conversations run side by side, or one after the other. */
export function createExecutionMode(workspace: Pick<Workspace, 'server' | 'toast'>) {
  const queueExecutionMode: Queue['queueExecutionMode'] = ref('async_parallel')

  async function fetchQueueExecutionMode() {
    const { ok, body } = await workspace.server.get<{ mode?: string }>('/api/settings/queue-mode')
    if (ok && body?.mode) queueExecutionMode.value = body.mode
  }

  async function setQueueExecutionMode(mode: string) {
    const value = mode === 'sequential' ? mode : 'async_parallel'
    queueExecutionMode.value = value
    const { ok } = await workspace.server.post('/api/settings/queue-mode', { key: 'queue_execution_mode', value })
    const { showGuideToast } = workspace.toast
    if (!ok) return showGuideToast('Ayar kaydedilirken bir hata oluştu.')
    if (value === 'sequential') showGuideToast('⏳ İstem Yürütme: Geleneksel Sıralı Mod Aktif')
    else showGuideToast('⚡ İstem Yürütme: Akıllı Asenkron & Paralel Mod Aktif (Varsayılan)')
  }

  return { queueExecutionMode, fetchQueueExecutionMode, setQueueExecutionMode }
}
