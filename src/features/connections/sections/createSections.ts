import { ref, watch } from 'vue'
import type { Workspace } from '@/workspace'
import { serviceSections } from './table'

/** Which sections of the connections tab are open. Each opening of the tab folds them all. */
export function createSections({ connections }: Pick<Workspace, 'connections'>) {
  const openedConnSections = ref<Record<string, boolean>>({})

  function toggleConnSection(key: string) {
    if (key) openedConnSections.value[key] = !openedConnSections.value[key]
  }

  function setAll(isOpen: boolean) {
    for (const { key } of serviceSections) openedConnSections.value[key] = isOpen
  }
  const openAllConnSections = () => setAll(true)
  const collapseAllConnSections = () => setAll(false)
  watch(connections.connectionsTabOpenings, collapseAllConnSections, { flush: 'sync' })

  return { openedConnSections, toggleConnSection, openAllConnSections, collapseAllConnSections }
}
