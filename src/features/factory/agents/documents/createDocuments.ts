import { computed, ref, watch } from 'vue'
import { folded } from '@/text/folded'
import { addVersion } from '@/text/taskCardOutcome'
import type { Workspace } from '@/workspace'
import type { Catalog } from '../catalog/createCatalog'
import type { DepartmentDocument, ProjectDepartment } from '../catalog/records'
import type { Selection } from '../conversations/createSelection'
import type { DepartmentDesk } from '../department/createDepartmentDesk'
import { createDocumentSearch } from './createDocumentSearch'

const categories: [deptId: string, name: string, icon: string][] = [
  ['strateji', 'Strateji, Ürün & Tasarım', '🧭'],
  ['yazilim', 'Mimari, Yazılım, DB & Test', '💻'],
  ['devreye_alma', 'Devreye Alma & SRE', '🚀'],
  ['guvenlik', 'Siber Güvenlik', '🛡️'],
  ['pazarlama', 'Pazarlama & Sosyal', '📣'],
  ['satis', 'Satış', '💼'],
  ['musteri_destek', 'Müşteri Destek', '🤝'],
  ['hukuk', 'Hukuk', '⚖️'],
  ['finans', 'Finans', '💶'],
]

/** The version on show. */
export const getFactoryActiveDocVersion = ({ versions, selectedVersion }: DepartmentDocument) =>
  versions.find(({ v }) => v === selectedVersion) ?? versions.at(-1)

/** A document as the store lists it, with what its department fills in. */
export type FactoryFileEntry = ReturnType<typeof fileOf>

function fileOf(document: DepartmentDocument, department: ProjectDepartment) {
  const version = getFactoryActiveDocVersion(document)
  const [firstAgent] = department.specialistAgents
  return {
    docId: document.id,
    title: document.title,
    format: document.format || 'MD',
    version: document.selectedVersion || version?.v || 'v1.0',
    deptId: department.id,
    deptName: department.name,
    agentId: document.agentId || firstAgent?.id || department.id,
    agentName: document.agentName || firstAgent?.name || `${department.name} Ajanı`,
    summary: version?.summary ?? '',
    content: version?.content ?? '',
    date: version?.date ?? 'Bugün',
    docRef: document,
  }
}

export function createDocuments(workspace: Workspace, catalog: Catalog, selection: Selection, desk: DepartmentDesk) {
  const { factory, toast } = workspace
  const { activeFactoryProjectMeta, computedFactoryDepartments, storedDepartments } = catalog
  const { activeFactoryPreviewDoc, activeSpecialistAgent, selectedAgentId, selectedSpecialistAgentId } = selection
  const dmsActiveDeptFilter = factory.dmsActiveDeptFilter
  const dmsViewMode = ref<'folders' | 'files'>('folders')

  const allChronologicalFactoryFiles = computed(() =>
    storedDepartments.value.flatMap((department) =>
      department.documents.map((document) => fileOf(document, department)),
    ),
  )
  const search = createDocumentSearch(workspace, allChronologicalFactoryFiles)
  const { dmsSearchQuery, zizMatchedDocIds } = search
  // The documents of all projects go by the same ids.
  watch(catalog.projectId, search.clearDmsSearch)

  const factoryProjectTotalFilesCount = computed(() => allChronologicalFactoryFiles.value.length)
  const factoryPendingReviewCount = computed(
    () => allChronologicalFactoryFiles.value.filter(({ format }) => format === 'PDF/MD').length,
  )
  const chronologicalFactoryFiles = computed(() => {
    const agentId = selectedSpecialistAgentId.value
    return allChronologicalFactoryFiles.value.filter((file) => !agentId || file.agentId === agentId)
  })

  const dmsCategorySummary = computed(() => {
    const isKnown = (id: string) => categories.some(([deptId]) => deptId === id)
    const places = chronologicalFactoryFiles.value.map(({ deptId }) => (isKnown(deptId) ? deptId : 'yazilim'))
    return categories
      .map(([deptId, name, icon]) => ({ deptId, name, icon, count: places.filter((id) => id === deptId).length }))
      .filter(({ count }) => count > 0)
  })

  /** What the search has found decides; without that, what is typed. */
  function isSought(docId: string, ...texts: (string | undefined)[]) {
    if (zizMatchedDocIds.value.length) return zizMatchedDocIds.value.includes(docId)
    const text = folded(dmsSearchQuery.value.trim())
    return !text || texts.some((one) => one && folded(one).includes(text))
  }
  const isInFilter = (deptId: string) => !dmsActiveDeptFilter.value || deptId === dmsActiveDeptFilter.value

  const dmsFolderList = computed(() =>
    computedFactoryDepartments.value
      .filter(({ id }) => isInFilter(id))
      .map(({ id, name, icon, documents, specialistAgents }) => ({
        deptId: id,
        deptName: name,
        deptIcon: icon,
        agentTitle: activeSpecialistAgent.value?.name ?? specialistAgents[0]?.name ?? `${name} Ajanı`,
        docs: documents.filter(
          (document) =>
            (!selectedSpecialistAgentId.value || document.agentId === selectedSpecialistAgentId.value) &&
            isSought(document.id, document.title, document.format, name, document.agentName),
        ),
      }))
      .filter(({ docs }) => docs.length > 0),
  )
  const filteredDmsFiles = computed(() =>
    chronologicalFactoryFiles.value.filter(
      ({ docId, deptId, title, deptName, agentName, format }) =>
        isInFilter(deptId) && isSought(docId, title, deptName, agentName, format),
    ),
  )

  function previewFactoryDocument(document: DepartmentDocument) {
    activeFactoryPreviewDoc.value = document
  }

  function previewChronologicalFile({ docRef, deptId, agentId, title, version }: FactoryFileEntry) {
    previewFactoryDocument(docRef)
    selectedAgentId.value = deptId
    selectedSpecialistAgentId.value = agentId
    desk.factoryDetailTab.value = 'dms'
    toast.showGuideToast(`${title} (${version}) incelenmek üzere açıldı.`, 'Dosya Yönetimi')
  }

  function createNewFactoryDocVersion(document: DepartmentDocument) {
    const project = activeFactoryProjectMeta.value.name
    // The store lists the documents of all departments, whichever is chosen.
    const owner = storedDepartments.value.find(({ documents }) => documents.some(({ id }) => id === document.id))
    const department = (owner ?? selection.activeFactoryDepartment.value).name
    const version = addVersion(document, (v, date) => ({
      summary: `${project} - ${department} güncel revizyonu (${v}).`,
      content: [
        `# ${document.title} (${v} - Güncel)`,
        `Proje: ${project}`,
        `Departman: ${department}`,
        `Tarih: ${date}`,
        '',
        'Bu belge versiyon kontrol sistemi (DMS) tarafından oluşturulmuştur.',
      ].join('\n'),
    }))
    previewFactoryDocument(document)
    toast.showGuideToast(`${document.title} için ${version} versiyonu üretildi.`, 'Doküman Yönetimi (DMS)')
  }

  return {
    ...search,
    dmsActiveDeptFilter,
    dmsViewMode,
    factoryProjectTotalFilesCount,
    factoryPendingReviewCount,
    dmsCategorySummary,
    dmsFolderList,
    filteredDmsFiles,
    previewFactoryDocument,
    previewChronologicalFile,
    createNewFactoryDocVersion,
  }
}
