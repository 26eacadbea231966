import { watch } from 'vue'
import { localStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'

const READY_AFTER_MS = 650

/** Everything that begins to run when the page has mounted, in one visible sequence. */
export function startPage(workspace: Workspace) {
  const { access, composer } = workspace
  watch(composer.inputPrompt, (text) => localStore.write('tovin_input_draft', text))
  workspace.menus.startMenus()
  void access.initAuth()
  setTimeout(() => (access.isAppReady.value = true), READY_AFTER_MS)
}
