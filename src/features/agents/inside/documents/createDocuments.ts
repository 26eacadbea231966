import { computed, ref, watch } from 'vue'
import { addVersion, type FileEntry, filesOf } from '@/text/agents/departmentDocuments'
import { filterFiles } from '@/text/agents/search'
import { notedHere } from '@/text/notedHere'
import type { Workspace } from '@/workspace'
import type { Catalog } from '../catalog/createCatalog'
import type { DepartmentDocument } from '../catalog/records'
import type { Selection } from '../catalog/createSelection'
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

export function createDocuments(
  workspace: Pick<Workspace, 'agents' | 'server' | 'toast'>,
  catalog: Catalog,
  selection: Selection,
  desk: DepartmentDesk,
) {
  const { agents: door, toast } = workspace
  const { activeFactoryProjectMeta, computedFactoryDepartments, storedDepartments } = catalog
  const { activeFactoryPreviewDoc, activeSpecialistAgent, selectedAgentId, selectedSpecialistAgentId } = selection
  const dmsActiveDeptFilter = door.dmsActiveDeptFilter
  const dmsViewMode = ref<'folders' | 'files'>('folders')

  const allChronologicalFactoryFiles = computed(() => filesOf(storedDepartments.value))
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

  const filteredDmsFiles = computed(() =>
    filterFiles(chronologicalFactoryFiles.value, {
      deptId: dmsActiveDeptFilter.value,
      words: dmsSearchQuery.value,
      matchedIds: zizMatchedDocIds.value,
    }),
  )
  const dmsFolderList = computed(() =>
    computedFactoryDepartments.value
      .map(({ id, name, icon, specialistAgents }) => ({
        deptId: id,
        deptName: name,
        deptIcon: icon,
        agentTitle: activeSpecialistAgent.value?.name ?? specialistAgents[0]?.name ?? `${name} Ajanı`,
        docs: filteredDmsFiles.value.filter(({ deptId }) => deptId === id).map(({ docRef }) => docRef),
      }))
      .filter(({ docs }) => docs.length > 0),
  )

  function previewFactoryDocument(document: DepartmentDocument) {
    activeFactoryPreviewDoc.value = document
  }

  function previewChronologicalFile({ docRef, deptId, agentId, title, version }: FileEntry) {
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
    toast.showGuideToast(`${document.title} için ${version} versiyonu üretildi.`, notedHere('belge deposu'), '📝')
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
