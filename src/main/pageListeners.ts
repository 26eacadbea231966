import type { Ref } from 'vue'
import type { Workspace } from '@/workspace'

export function listenToPage(workspace: Workspace) {
  const closeMenus = closeMenusOutside(workspace)
  document.addEventListener('visibilitychange', () => document.hidden || comeBack(workspace))
  // What could not be fetched without a network is asked for again: the list, and the conversation that stands open.
  window.addEventListener('online', () => void workspace.conversations.fetchConversations())
  window.addEventListener('click', closeMenus, { capture: true })
  window.addEventListener('touchstart', closeMenus, { capture: true, passive: true })
  window.addEventListener('keydown', (event) => event.key === 'Escape' && escape(workspace, event))
}

/** The owner looks at the page again: much may have happened meanwhile. */
function comeBack(workspace: Workspace) {
  const { composer, conversations, notices, reading, shares } = workspace
  composer.syncChatTextareaDomWithState()
  void workspace.updates.checkForUpdates()
  void workspace.status.checkActiveChatStatus()
  if (!notices.isFocusingNotificationTarget.value) void conversations.fetchConversations()
  void conversations.fetchSidebarUiState()
  void workspace.voice.restoreVoiceDraftState()
  void shares.consumeWebShareBatchIfPresent()
  void shares.processIncomingShareEvents()

  const openId = conversations.activeConversationId.value
  const open = conversations.conversations.value.find(({ id }) => id === openId)
  // Only what is on the screen is read.
  if (open && conversations.isConvUnread(open) && reading.isUserActivelyViewingConv(openId))
    conversations.markConversationRead(openId, true)
}

/** Menus close when something outside them is touched. Inside are the menu itself and what opens it. */
function closeMenusOutside({ composer, connections, projects, screens }: Workspace) {
  const menus: [Ref<boolean>, string, ...string[]][] = [
    [projects.showProjectDropdown, '#project-dropdown-container'],
    [connections.showAccountQuickSwitch, '#account-quick-switch-container'],
    [composer.showAttachmentMenu, '.attachment-menu-popup', '[title="Dosya / Görsel Ekle"]'],
    [screens.showProfileMenu, '#profile-menu-container'],
  ]
  return function handleOutsideProjectDropdown({ target }: Event) {
    for (const [isOpen, menu, ...openers] of menus) {
      if (!isOpen.value || !document.querySelector(menu)) continue
      const isInside = target instanceof Element && target.closest([menu, ...openers].join())
      if (!isInside) isOpen.value = false
    }
  }
}

/**
 * Closes what lies on top. With nothing over the page, it ends everything that is open or under way there at once: a
 * dialog that is dismissed must not take a recording along.
 */
function escape(workspace: Workspace, event: KeyboardEvent) {
  const { cockpit, composer, connections, overlays, projects, radar, screens, voice } = workspace
  radar.activeRadarInsight.value = null
  cockpit.selectedJob.value = null
  if (overlays.closeTopLayer(event)) return
  composer.showAttachmentMenu.value = false
  if (composer.editingQueuedMessage.value) composer.cancelEditQueuedPrompt()
  projects.showProjectDropdown.value = false
  connections.showAccountQuickSwitch.value = false
  screens.showProfileMenu.value = false
  if (voice.isVoiceRecording.value) voice.cancelVoiceRecording()
  if (voice.isVoiceProcessing.value) voice.cancelVoiceProcessing()
}
