import type { Ref } from 'vue'
import type { BackStep } from '@/features/overlays/contract'
import type { Workspace } from '@/workspace'

const SHEET = 400
const DIALOG = 500

const hide = (cell: Ref<boolean>) => ({ isOpen: () => cell.value, close: () => void (cell.value = false) })

/** Layers whose state belongs to a feature. Whatever is built from `ui/` dialogs and panels adds itself. */
export function addLayers({ cockpit, connections, factory, lab, menus, overlays, radar, users }: Workspace) {
  const layers = [
    hide(factory.showFactoryCommsModal),
    hide(radar.showRadarModal),
    hide(factory.showFactoryApprovalsModal),
    hide(factory.showFactoryDmsModal),
    { isOpen: () => factory.showFactoryModal.value, close: factory.goBackInFactory },
    {
      isOpen: () => factory.activeTaskConfigCard.value !== null,
      close: () => (factory.activeTaskConfigCard.value = null),
      leavesBackKey: true,
    },
    { ...hide(lab.showDuviVozModal), leavesBackKey: true },
    { isOpen: () => cockpit.showEfficiencyReportModal.value, close: cockpit.closeEfficiencyReport },
  ]
  const dialogs = [
    hide(menus.showSettingsModal),
    hide(connections.showConnectionsModal),
    hide(users.showSkillsModal),
    hide(users.showDevicesModal),
  ]
  for (const layer of layers) overlays.addLayer({ ...layer, level: SHEET })
  for (const layer of dialogs) overlays.addLayer({ ...layer, level: DIALOG })
}

/** What going back ends on the page itself, in the order in which it is tried. */
export function backSteps(workspace: Workspace): BackStep[] {
  const { composer, conversations, projects, users, viewport, voice } = workspace
  return [
    {
      isOpen: () => users.isBiometricAuthenticating.value,
      close: users.cancelBiometricAuth,
      claimsBackKey: true,
      comesBeforeLayers: true,
    },
    { isOpen: () => voice.isVoiceRecording.value, close: voice.cancelVoiceRecording },
    hide(composer.showAttachmentMenu),
    hide(composer.showQueuedActions),
    { isOpen: isWriting, close: putKeyboardAway },
    hide(projects.showProjectDropdown),
    { ...hide(conversations.isMobileSidebarOpen), claimsBackKey: true },
  ]

  function isWriting() {
    const field = composer.chatTextarea.value
    return (
      composer.isChatInputFocused.value ||
      (field !== null && field === document.activeElement) ||
      document.documentElement.classList.contains('keyboard-open')
    )
  }

  function putKeyboardAway() {
    composer.chatTextarea.value?.blur()
    composer.isChatInputFocused.value = false
    viewport.dropKeyboard()
  }
}
