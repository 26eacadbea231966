import type { Workspace } from '@/workspace'

const READY_AFTER_MS = 650

/** Everything that begins to run when the page has mounted, in one visible sequence. */
export function startPage(workspace: Workspace) {
  const { access, composer } = workspace
  composer.startComposer()
  workspace.menus.startMenus()
  void access.initAuth()
  setTimeout(() => (access.isAppReady.value = true), READY_AFTER_MS)
}
