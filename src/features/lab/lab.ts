import { reactive, ref } from 'vue'
import type { IngestForm, Lab } from './contract'

export function createTovinDuviVozModule(): Lab {
  const showDuviVozModal = ref(false)
  return {
    showDuviVozModal,
    openDuviVozModal: () => void (showDuviVozModal.value = true),
    showDuviVozIngestDrawer: ref(false),
    duviVozIngestForm: reactive<IngestForm>({ imageBase64: null, imageFilename: '', imagePreview: null }),
  }
}
