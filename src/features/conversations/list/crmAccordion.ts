import { ref } from 'vue'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import type { CrmAccordion } from '../contract'

const key = 'tovin_sidebar_crm_accordion_open'
const path = '/api/settings/sidebar-state'

/** Whether the group of CRM chats is open: the same on all of the user's devices. */
export function createCrmAccordion(workspace: Pick<Workspace, 'server' | 'access'>): CrmAccordion {
  const isCrmAccordionOpen = ref(!['false', '0'].includes(localStore.read(key) ?? ''))
  let toggledAt = 0

  const persistLocalCrmAccordionState = (isOpen: boolean) => localStore.write(key, String(isOpen))
  const hasDevicePair = () => Boolean(workspace.access.deviceId.value && workspace.access.deviceToken.value)

  function apply(isOpen: boolean) {
    isCrmAccordionOpen.value = isOpen
    persistLocalCrmAccordionState(isOpen)
  }

  function toggleCrmAccordion(forceOpen?: boolean | null) {
    const isOpen = forceOpen ?? !isCrmAccordionOpen.value
    apply(isOpen)
    toggledAt = Date.now()
    if (hasDevicePair()) void workspace.server.post(path, { crm_accordion_open: isOpen }, { keepalive: true })
  }

  async function fetchSidebarUiState() {
    if (!hasDevicePair()) return
    const askedAt = Date.now()
    const { ok, body } = await workspace.server.get<{ crm_accordion_open?: boolean }>(path)
    const wasToggledMeanwhile = toggledAt >= askedAt
    if (ok && !wasToggledMeanwhile && typeof body?.crm_accordion_open === 'boolean') apply(body.crm_accordion_open)
  }

  return { isCrmAccordionOpen, toggleCrmAccordion, persistLocalCrmAccordionState, fetchSidebarUiState }
}
