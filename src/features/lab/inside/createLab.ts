import { proxyRefs, ref, watch } from 'vue'
import type { Workspace } from '@/workspace'
import { createCatalog } from './catalog/createCatalog'
import { createItemChanges } from './catalog/createItemChanges'
import { untakenChanges } from './catalog/overrides'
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

  // Somebody reads them, or they hold what was changed without a line.
  watch(workspace.delivery.isLineUp, (isUp) => {
    if (isUp && (workspace.lab.showDuviVozModal.value || untakenChanges().length)) void changes.readAndTell()
  })

  return {
    duviVozTab,
    /** Whenever somebody comes to look: other devices decide, too. */
    load: changes.readAndTell,
    catalog: proxyRefs(catalog),
    changes: proxyRefs(changes),
    filters: proxyRefs(filters),
    chat,
    ingest: proxyRefs(ingest),
    handOffs,
    map: proxyRefs(map),
  }
}
