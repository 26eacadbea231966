import { shell } from '@/platform/shell'
import { stayUnderFinger, undoInFocus } from '@/ui/keys/typing'
import type { Workspace } from '@/workspace'

type Returning = Pick<
  Workspace,
  'catchingUp' | 'composer' | 'conversations' | 'notices' | 'reading' | 'shares' | 'updates' | 'voice'
>
type Escaping = Pick<Workspace, 'cockpit' | 'composer' | 'overlays' | 'screens' | 'voice'>

export function listenToPage(workspace: Returning & Escaping) {
  document.addEventListener('visibilitychange', () => document.hidden || comeBack(workspace))
  // What could not be fetched without a network is asked for again: the list, and the conversation that stands open.
  window.addEventListener('online', () => void workspace.conversations.fetchConversations())
  window.addEventListener('keydown', (event) => event.key === 'Escape' && escape(workspace, event))
  window.addEventListener('click', leaveForBrowser)
  // The other helps for the keyboard come later, and somebody may write at once.
  document.addEventListener('beforeinput', undoInFocus)
  document.addEventListener('mousedown', stayUnderFinger, true)
}

/** A shell's web view has no second window: the pages of others open in the phone's own browser. */
function leaveForBrowser(event: MouseEvent) {
  const link = (event.target as Element).closest?.<HTMLAnchorElement>('a[target="_blank"]')
  const isOurs = !link?.href.startsWith('http') || link.origin === location.origin
  if (!isOurs && !event.defaultPrevented && shell.offers('openExternalUrl'))
    window.openExternalWebUrl?.(link!.href, event)
}

/** The owner looks at the page again: much may have happened meanwhile. */
function comeBack(workspace: Returning) {
  const { composer, conversations, notices, reading, shares } = workspace
  composer.syncChatTextareaDomWithState()
  void workspace.updates.checkForUpdates()
  void workspace.catchingUp.checkActiveChatStatus()
  if (!notices.isFocusingNotificationTarget.value) void conversations.fetchConversations()
  void conversations.fetchSidebarUiState()
  void workspace.voice.restoreVoiceDraftState()
  // Their tab may have been closed while this one stayed.
  void workspace.voice.resumeVoiceRequests()
  void shares.consumeWebShareBatchIfPresent()
  void shares.processIncomingShareEvents()

  const openId = conversations.activeConversationId.value
  const open = conversations.conversations.value.find(({ id }) => id === openId)
  // Only what is on the screen is read.
  if (open && conversations.isConvUnread(open) && reading.isUserActivelyViewingConv(openId))
    conversations.markConversationRead(openId, true)
}

/**
 * Closes what lies on top. With nothing over the page, it ends everything that is open or under way there at once: a
 * dialog that is dismissed must not take a recording along.
 */
function escape(workspace: Escaping, event: KeyboardEvent) {
  const { cockpit, composer, overlays, screens, voice } = workspace
  cockpit.selectedJob.value = null
  if (overlays.closeTopLayer(event)) return
  // Whoever looks something up while he writes or speaks means what he sees there.
  const screen = screens.activeMainScreen.value
  if (composer.editingQueuedMessage.value && screen === 'chat') composer.cancelEditQueuedPrompt()
  if (screen !== voice.voiceBeganOn.value) return
  if (voice.isVoiceRecording.value) voice.cancelVoiceRecording()
  if (voice.isVoiceProcessing.value) voice.cancelVoiceProcessing()
}
