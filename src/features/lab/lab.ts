import { reactive, ref } from 'vue'
import { persistently } from '@/platform/later'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { IngestForm, Lab } from './contract'

/** Under this key the device remembers what was changed about the finds. */
export const changesKey = 'tovin_repo_lab_overrides'

export function createTovinLabModule(workspace: Pick<Workspace, 'insideOf'>): Lab {
  const showDuviVozModal = ref(false)

  async function resumeLabChanges() {
    if (!localStore.read(changesKey)?.includes('"untaken":["')) return
    const { createLab } = await persistently(() => import('./inside/createLab'))
    void workspace.insideOf(createLab).load()
  }

  return {
    showDuviVozModal,
    openDuviVozModal: () => void (showDuviVozModal.value = true),
    showDuviVozIngestDrawer: ref(false),
    duviVozIngestForm: reactive<IngestForm>({ imageBase64: null, imageFilename: '', imagePreview: null }),
    resumeLabChanges,
  }
}
