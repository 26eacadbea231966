import { proxyRefs, ref, watch } from 'vue'
import type { Workspace } from '@/workspace'
import { createCatalog } from './catalog/createCatalog'
import { createItemChanges } from './catalog/createItemChanges'
import { createFilters } from './filters/createFilters'
import { createChatPrompts } from './handOffs/createChatPrompts'
import { createHandOffs } from './handOffs/createHandOffs'
import { createIngest } from './ingest/createIngest'
import { createMindMap } from './map/createMindMap'

export type LabTab = 'mindmap' | 'repos' | 'synergy' | 'reels'

type Neighbours = Pick<
  Workspace,
  'attachments' | 'composer' | 'delivery' | 'factory' | 'lab' | 'notices' | 'projects' | 'screens' | 'server' | 'toast'
>

/** All that the lab's window shows. It stays as it was left when the window is closed. */
export function createLab(workspace: Neighbours) {
  const duviVozTab = ref<LabTab>('mindmap')
  const catalog = createCatalog(workspace)
  const changes = createItemChanges(workspace, catalog)
  const filters = createFilters(catalog)
  const chat = createChatPrompts(workspace, catalog)
  const ingest = createIngest(workspace, catalog, filters, chat)
  const handOffs = createHandOffs(workspace, catalog)
  const map = createMindMap(workspace, catalog, filters)

  async function load() {
    if (await catalog.fetchDuviVozData()) changes.tellUntaken()
  }

  /** What is loaded already is not loaded again, unless the site's copy stands in for it. */
  function open() {
    const { duviVozData, hasLoadFailed, isFromServer, isLoadingDuviVoz } = catalog
    const isMissing = hasLoadFailed.value || !isFromServer() || !duviVozData.value.repos.length
    if (isMissing && !isLoadingDuviVoz.value) void load()
  }

  // Nothing is taken away from under the owner's hands: a copy that he is looking at stays until the next opening.
  watch(workspace.delivery.isLineUp, (isUp) => {
    if (isUp && (catalog.hasLoadFailed.value || !workspace.lab.showDuviVozModal.value)) open()
  })

  return {
    duviVozTab,
    open,
    load,
    catalog: proxyRefs(catalog),
    changes: proxyRefs(changes),
    filters: proxyRefs(filters),
    chat,
    ingest: proxyRefs(ingest),
    handOffs,
    map: proxyRefs(map),
  }
}
