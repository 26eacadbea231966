/*
 * Gathers the files of the current project's departments and narrows them in steps: first by the
 * selected agent, then by department, typed words and the ids that a server search matched. The
 * folder view and the lists are computed from those steps, so they follow the shared place without
 * being refreshed. A server search writes its matched ids and feedback into refs, guarded by a
 * counter so that late replies can't overwrite newer results.
 */
import { computed, ref } from 'vue'
import type { Server } from '@/platform/server'
import { type FileEntry, filesOf, shownVersion } from '@/text/agents/departmentDocuments'
import { filterFiles, findingsOf, searchQuestion, type SearchReply } from '@/text/agents/search'
import { dmsCategorySummary } from '../files'
import type { Place } from './place'

/** The project's documents, and the searches in them. */
export function createDocumentStore(place: Place, server: Server) {
  const showDmsModal = ref(false)
  const dmsActiveDeptFilter = ref<string | null>(null)
  const dmsViewMode = ref<'folders' | 'timeline'>('folders')
  const dmsSearchQuery = ref('')
  // Ids found by the last server search. They are one of the three inputs of the file filter, next
  // to the department and the typed words.
  const zizMatchedDocIds = ref<string[]>([])
  const zizSearchFeedback = ref('')
  const isZizSearching = ref(false)

  const allFiles = computed(() => filesOf(place.currentDepartments.value))
  const displayedFiles = computed(() => {
    const agentId = place.selectedSpecialistAgentId.value
    return agentId ? allFiles.value.filter((file) => file.agentId === agentId) : allFiles.value
  })
  // Starts from displayedFiles, so the agent filter has already been applied before department,
  // words and matched ids are looked at.
  const filteredDmsFiles = computed(() =>
    filterFiles(displayedFiles.value, {
      deptId: dmsActiveDeptFilter.value,
      words: dmsSearchQuery.value,
      matchedIds: zizMatchedDocIds.value,
    }),
  )
  // One folder per department, named after the selected agent if there is one, else the
  // department's first agent, else the department itself. Departments with no file left after
  // filtering are dropped.
  const dmsFolderList = computed(() =>
    place.currentDepartments.value
      .map((department) => ({
        id: department.id,
        name: department.name,
        icon: department.icon,
        agentTitle:
          place.activeSpecialistAgent.value?.name ?? department.specialistAgents[0]?.name ?? `${department.name} Ajanı`,
        files: filteredDmsFiles.value.filter((file) => file.deptId === department.id),
      }))
      .filter((folder) => folder.files.length > 0),
  )
  // Looks in allFiles, so an open preview survives a change of the agent filter. The spread makes
  // a new object, which lets content be replaced by the shown version's text without touching the
  // stored document; with no shown version it is empty.
  const activePreviewDoc = computed(() => {
    const document = allFiles.value.find((file) => file.id === place.activePreviewDocId.value)?.docRef
    return document ? { ...document, content: shownVersion(document)?.content ?? '' } : null
  })

  // An id that the current project doesn't know is returned as it is, and null gives an empty
  // string.
  const getDeptNameById = (id: string | null) =>
    id ? (place.currentDepartments.value.find((one) => one.id === id)?.name ?? id) : ''

  function openDmsForDept(id: string | null) {
    dmsActiveDeptFilter.value = id
    showDmsModal.value = true
  }

  /** Shows a file of a list in the document manager and moves to its department. */
  function previewFileEntry(file: FileEntry) {
    place.selectedDeptId.value = file.deptId
    place.activePreviewDocId.value = file.id
    showDmsModal.value = true
  }

  // Number of the newest search. A reply is used only if its own number still equals this one.
  let latestSearch = 0

  // Raising the counter makes a search still under way drop its reply. That search then won't
  // switch off the busy flag, so it has to be done here.
  function clearDmsSearch() {
    latestSearch++
    isZizSearching.value = false
    dmsSearchQuery.value = ''
    zizMatchedDocIds.value = []
    zizSearchFeedback.value = ''
  }

  function clearDmsFilters() {
    dmsActiveDeptFilter.value = null
    clearDmsSearch()
  }

  /** Asks the server which documents are meant. Only the latest search sets what is shown. */
  async function runDmsZizSearch() {
    const query = dmsSearchQuery.value.trim()
    // A blank query acts as a reset, which also removes the matches of an earlier search.
    if (!query) return clearDmsSearch()
    const search = ++latestSearch
    isZizSearching.value = true
    zizSearchFeedback.value = 'ZIZ aranıyor...'
    const reply = await server.post<SearchReply>('/api/factory/dms-search', searchQuestion(query, displayedFiles.value))
    // If search 1 is still waiting when search 2 starts, the counter is 2 and reply 1 stops here.
    // The busy flag stays on, because it now belongs to search 2.
    if (search !== latestSearch) return
    if (!reply.ok) console.error('[DMS ZIZ SEARCH ERR]', reply.detail || reply.status)
    // A failed reply is logged but still passed on, so that feedback is set and the busy flag ends
    // either way. The files are read again here and may differ from those sent if the agent filter
    // changed meanwhile.
    const { ids, feedback } = findingsOf(reply, query, displayedFiles.value)
    zizMatchedDocIds.value = ids
    zizSearchFeedback.value = feedback
    isZizSearching.value = false
  }

  return {
    showDmsModal,
    dmsActiveDeptFilter,
    dmsViewMode,
    dmsSearchQuery,
    zizSearchFeedback,
    isZizSearching,
    displayedFiles,
    dmsCategorySummary: computed(() => dmsCategorySummary(displayedFiles.value)),
    filteredDmsFiles,
    dmsFolderList,
    activePreviewDoc,
    getDeptNameById,
    openDmsForDept,
    previewFileEntry,
    clearDmsSearch,
    clearDmsFilters,
    runDmsZizSearch,
  }
}

export type DocumentStore = ReturnType<typeof createDocumentStore>
