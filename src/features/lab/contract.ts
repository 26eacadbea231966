import type { Reactive, Ref } from 'vue'

/** What is about to be taken into the lab. */
export interface IngestForm {
  /** The file as a data address. */
  imageBase64: string | null
  imageFilename: string
  /** What to show of it; null for a file that is no picture. */
  imagePreview: string | null
}

/** The repository lab. */
export interface Lab {
  showDuviVozModal: Ref<boolean>
  openDuviVozModal(): void
  showDuviVozIngestDrawer: Ref<boolean>
  duviVozIngestForm: Reactive<IngestForm>
  /** Tells the server what was decided without a network, before the page was loaded. */
  resumeLabChanges(): Promise<void>
}
