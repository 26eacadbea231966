import { ref, type Ref } from 'vue'
import { folded } from '@/text/folded'
import type { Workspace } from '@/workspace'
import type { FactoryFileEntry } from './createDocuments'

const MOST_CONTENT = 400

/** Lets the server search the project's documents. Where it cannot be reached, their names are searched here. */
export function createDocumentSearch({ server }: Pick<Workspace, 'server'>, files: Readonly<Ref<FactoryFileEntry[]>>) {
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
    const { body } = await server.post<{ ok?: boolean; matched_ids?: string[]; mode?: string }>(
      '/api/factory/dms-search',
      { query, files: files.value.map(described) },
    )
    if (own !== latest) return
    if (!body) return searchHere(query)
    const ids = body.ok === true && Array.isArray(body.matched_ids) ? body.matched_ids : null
    const mode = body.mode === 'ziz_core' ? 'Derin ZIZ Analizi' : 'Semantik Eşleşme'
    show(ids ?? [], ids ? `ZIZ: ${ids.length} dosya eşleşti (${mode})` : 'Eşleşen dosya bulunamadı.')
  }

  function searchHere(query: string) {
    console.warn('[DMS ZIZ SEARCH ERR]', 'yanıt gelmedi')
    const text = folded(query)
    const found = files.value.filter(({ title, deptName, agentName }) =>
      [title, deptName, agentName].some((one) => folded(one).includes(text)),
    )
    show(
      found.map(({ docId }) => docId),
      `Yerel arama: ${found.length} dosya.`,
    )
  }

  return { dmsSearchQuery, isZizSearching, zizMatchedDocIds, zizSearchFeedback, clearDmsSearch, runDmsZizSearch }
}

const described = ({
  docId,
  title,
  deptId,
  deptName,
  agentId,
  agentName,
  format,
  summary,
  content,
}: FactoryFileEntry) => ({
  id: docId,
  docId,
  title,
  name: title,
  deptId,
  deptName,
  agentId,
  agentName,
  format,
  summary,
  content: content.slice(0, MOST_CONTENT),
})
