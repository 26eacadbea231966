import { ref, type Ref } from 'vue'
import type { FileEntry } from '@/text/agents/departmentDocuments'
import { findingsOf, searchQuestion, type SearchReply } from '@/text/agents/search'
import type { Workspace } from '@/workspace'

/** Lets the server search the project's documents. Where it cannot be reached, their names are searched here. */
export function createDocumentSearch({ server }: Pick<Workspace, 'server'>, files: Readonly<Ref<FileEntry[]>>) {
  const dmsSearchQuery = ref('')
  const isZizSearching = ref(false)
  const zizMatchedDocIds = ref<string[]>([])
  const zizSearchFeedback = ref('')
  let latest = 0

  function clearDmsSearch() {
    latest++
    dmsSearchQuery.value = ''
    show([], '')
  }

  function show(ids: string[], feedback: string) {
    zizMatchedDocIds.value = ids
    zizSearchFeedback.value = feedback
    isZizSearching.value = false
  }

  async function runDmsZizSearch() {
    const query = dmsSearchQuery.value.trim()
    if (!query) return clearDmsSearch()
    const own = ++latest
    isZizSearching.value = true
    zizSearchFeedback.value = 'ZIZ aranıyor...'
    const reply = await server.post<SearchReply>('/api/factory/dms-search', searchQuestion(query, files.value))
    if (own !== latest) return
    if (!reply.ok) console.warn('[DMS ZIZ SEARCH ERR]', reply.detail || 'yanıt gelmedi')
    const { ids, feedback } = findingsOf(reply, query, files.value)
    show(ids, feedback)
  }

  return { dmsSearchQuery, isZizSearching, zizMatchedDocIds, zizSearchFeedback, clearDmsSearch, runDmsZizSearch }
}
