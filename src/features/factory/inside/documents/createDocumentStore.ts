import { computed, reactive, ref, watch } from 'vue'
import { openNewWindowOrLeave } from '@/platform/newWindow'
import { withLinkToken } from '@/platform/server'
import { shell } from '@/platform/shell'
import { filterDocuments, makeCurrent, openingVersion, versionOf } from '@/text/factory/dmsDocuments'
import type { FactoryLine } from '@/text/factory/line'
import { notedHere } from '@/text/notedHere'
import type { DmsDocument, FactoryTask } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { createListReading } from '../reading'
import { getInitialDmsFilesCatalog } from '../seed/documents'
import { getDocPreviewUrl, isPage } from './previewAddress'
import { taskFile } from './taskFile'

export type DocumentView = 'interactive' | 'content' | 'diff' | 'history'

interface Neighbours {
  line: FactoryLine
  project: { id: string }
  tell(words: string, forMs: number): void
}

/** The project's documents with their versions, and the one that is being read. */
export function createDocumentStore(
  workspace: Pick<Workspace, 'access' | 'questions' | 'server'>,
  { line, project, tell }: Neighbours,
) {
  const { access, questions, server } = workspace
  /** Until the project's own list is there, examples stand in its place. */
  const dmsFilesCatalog = ref<DmsDocument[]>([])
  const archiveState = ref<'reading' | 'ready' | 'failed'>('reading')
  const dmsSearch = ref('')
  const previewDoc = ref<DmsDocument | null>(null)
  const docViewMode = ref<DocumentView>('content')
  const selectedDocVersion = ref('v2.0')
  const contentState = ref<'ready' | 'reading' | 'failed'>('ready')

  /** As the screens tell it: nobody knows it before the list is there. */
  const fileCount = computed(() => (archiveState.value === 'ready' ? dmsFilesCatalog.value.length : '—'))
  const filteredDmsFiles = computed(() => filterDocuments(dmsFilesCatalog.value, dmsSearch.value))
  const currentVersionObj = computed(
    () => previewDoc.value && versionOf(line, previewDoc.value, selectedDocVersion.value),
  )
  const previewAddress = computed(() => previewDoc.value && getDocPreviewUrl(previewDoc.value, project.id))

  const read = createListReading<'files', DmsDocument>(server, project, {
    path: '/api/factory/project-dms',
    field: 'files',
    failure: '[DMS FETCH ERR]',
  })
  function beginArchive() {
    dmsFilesCatalog.value = examples()
    archiveState.value = 'reading'
  }
  watch(() => project.id, beginArchive, { immediate: true, flush: 'sync' })

  /** The versions to which documents were taken back: the server knows nothing of them. */
  const takenBack = new Map<string, string>()
  const keyOf = ({ name }: DmsDocument) => `${project.id} ${name}`
  function asNotedHere(document: DmsDocument) {
    const version = takenBack.get(keyOf(document))
    if (version) makeCurrent(document, version)
    return document
  }

  async function fetchProjectDms(projectId = project.id) {
    if (archiveState.value === 'failed') archiveState.value = 'reading'
    const files = await read(projectId)
    if (files) dmsFilesCatalog.value = files.map((file) => asNotedHere(named(file)))
    if (files) archiveState.value = 'ready'
    else if (files === null && archiveState.value === 'reading') archiveState.value = 'failed'
  }

  function previewDocument(document: DmsDocument) {
    previewDoc.value = document
    docViewMode.value = isPage(document) ? 'interactive' : 'content'
    selectedDocVersion.value = openingVersion(document)
    contentState.value = 'ready'
    if (!document.content && !document.versions?.length) void readContent()
  }

  async function readContent() {
    const document = previewDoc.value
    if (!document) return
    contentState.value = 'reading'
    const path = encodeURIComponent(document.path || document.name)
    const { ok, body } = await server.get<{ content?: string; title?: string }>(`/api/file-view?path=${path}`)
    if (!ok) console.warn('[TovinFactoryModal] Could not fetch doc content dynamically:', document.name)
    if (ok && body?.content) document.content = body.content
    if (ok && body?.title) document.summary ||= body.title
    if (previewDoc.value === document) contentState.value = document.content ? 'ready' : 'failed'
  }

  async function rollbackToVersion(version: string) {
    const document = previewDoc.value
    if (!document) return
    const isSure = await questions.ask({
      title: 'Eski sürüme dönülsün mü?',
      text: `${document.name} belgesini ${version} versiyonuna geri döndürmek istediğinize emin misiniz?`,
      confirm: 'Geri Dön',
    })
    if (!isSure) return
    takenBack.set(keyOf(document), version)
    asNotedHere(document)
    tell(`✓ Başarıyla ${version} versiyonuna geri alındı (Rollback). ${notedHere('belge deposu')}.`, 5000)
  }

  /** Only another browser needs the device pair; in this one the page's scripts could read it off their address. */
  function openPreviewInNewTab() {
    const address = previewAddress.value
    if (!address) return
    const credentials = { id: access.deviceId.value, token: access.deviceToken.value }
    if (!shell.run('openExternalUrl', [withLinkToken(address, credentials)])) openNewWindowOrLeave(address)
  }

  return reactive({
    dmsFilesCatalog,
    archiveState,
    fileCount,
    dmsSearch,
    filteredDmsFiles,
    previewDoc,
    docViewMode,
    selectedDocVersion,
    currentVersionObj,
    contentState,
    previewAddress,
    fetchProjectDms,
    previewDocument,
    closePreview: () => void (previewDoc.value = null),
    readContent,
    rollbackToVersion,
    openPreviewInNewTab,
    openTaskFile: (task: FactoryTask) => previewDocument(taskFile(line, task)),
  })
}

const examples = () =>
  getInitialDmsFilesCatalog().map((document): DmsDocument => ({ ...document, standsFor: 'example' }))

/** Everything here goes by a document's name. */
const named = (document: DmsDocument): DmsDocument => ({
  ...document,
  name: document.name || document.code || document.path || 'Adsız Belge',
})

export type DocumentStore = ReturnType<typeof createDocumentStore>
