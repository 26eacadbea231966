import { ref, watch } from 'vue'
import type { Workspace } from '@/workspace'

/** Which sections of the connections tab are open. Each opening of the tab folds them all. */
export function createSections({ connections }: Pick<Workspace, 'connections'>) {
  /** A section that is not named here joins "open all" once it has been opened by hand. */
  const openedConnSections = ref<Record<string, boolean>>({
    server: false,
    cloudflare: false,
    viber: false,
    zoho: false,
    zevadev: false,
    netgsm: false,
    spaceship: false,
    dnhost: false,
    meta: false,
    github: false,
    abacus: false,
    deepseek: false,
  })

  function toggleConnSection(key: string) {
    if (key) openedConnSections.value[key] = !openedConnSections.value[key]
  }

  function setAll(isOpen: boolean) {
    for (const key of Object.keys(openedConnSections.value)) openedConnSections.value[key] = isOpen
  }
  const openAllConnSections = () => setAll(true)
  const collapseAllConnSections = () => setAll(false)
  watch(connections.connectionsTabOpenings, collapseAllConnSections, { flush: 'sync' })

  return { openedConnSections, toggleConnSection, openAllConnSections, collapseAllConnSections }
}
