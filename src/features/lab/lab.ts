import { reactive, ref } from 'vue'
import type { IngestForm, Lab } from './contract'

export const createTovinDuviVozModule = (): Lab => ({
  showDuviVozModal: ref(false),
  showDuviVozIngestDrawer: ref(false),
  duviVozIngestForm: reactive<IngestForm>({ imageBase64: null, imageFilename: '', imagePreview: null }),
})
