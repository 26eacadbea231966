import { ref } from 'vue'
import { later } from '@/platform/later'
import { shell } from '@/platform/shell'
import { readPlace, tabStore } from '@/platform/storage'
import type { Workspace } from '@/workspace'
import { admit } from './admission'
import { createPlaces } from '../places'
import { decodeNotificationPayload, leadsSomewhere, type NotificationPayload } from './target'

const QUIET_AFTERWARDS_MS = 1200

type Neighbours = Pick<
  Workspace,
  'server' | 'access' | 'conversations' | 'projects' | 'reading' | 'screens' | 'notices' | 'overlays'
>

interface Opening {
  conversationId: string | null
  end: Promise<void>
}

/** Leads from a notice to its place. */
export function createNotificationNavigation(workspace: Neighbours) {
  const { listedProject } = createPlaces(workspace)
  const placeOpening = later(() => import('./openPlace'))
  const isFocusingNotificationTarget = ref(false)
  let opening: Opening | null = null
  let last: { key: string; at: number } | null = null
  let release: ReturnType<typeof setTimeout> | undefined

  function decode(target: unknown): NotificationPayload | null {
    const { conversations } = workspace.conversations
    const place = decodeNotificationPayload(target, (id) => conversations.value.some((one) => one.id === id))
    return place && leadsSomewhere(place) ? place : null
  }

  async function focusNotificationTarget(target: unknown): Promise<void> {
    const place = decode(target)
    if (!place) return
    const conversationId = place.conversationId ?? workspace.conversations.activeConversationId.value
    const tap = { key: typeof target === 'string' ? target : JSON.stringify(target), conversationId, at: Date.now() }
    const known = { opening: opening?.conversationId ?? null, last, onScreen: conversationOnScreen() }
    const verdict = admit(tap, known)
    void workspace.overlays.clearPage()
    if (verdict === 'join') return opening?.end
    if (verdict === 'done') return showChat()

    last = tap
    holdSelection()
    showChat()
    workspace.conversations.isMobileSidebarOpen.value = false
    const own: Opening = { conversationId, end: Promise.resolve() }
    opening = own
    own.end = placeOpening()
      .then((code) => code.createPlaceOpening(workspace)(place, conversationId, () => opening !== own))
      .catch((error) => console.warn('[Notification]', error))
      .then(() => {
        if (opening !== own) return
        opening = null
        releaseSelection()
      })
    return own.end
  }

  function conversationOnScreen() {
    const { activeConversationId, loadedConversationId } = workspace.conversations
    const isOpen = loadedConversationId.value === activeConversationId.value
    const isChat = workspace.screens.activeMainScreen.value === 'chat'
    return isOpen && isChat ? activeConversationId.value : null
  }

  /** Until a moment after the place is open, no list may open another conversation by itself. */
  function holdSelection() {
    clearTimeout(release)
    isFocusingNotificationTarget.value = true
  }

  function releaseSelection() {
    clearTimeout(release)
    release = setTimeout(() => (isFocusingNotificationTarget.value = false), QUIET_AFTERWARDS_MS)
  }

  const showChat = () => workspace.screens.switchMainScreen('chat')

  // ---- Before the workspace stands.

  /** While the device waits to be admitted, the last target waits with it. */
  function onNotificationMessageFocus(target: unknown) {
    if (!decode(target)) return
    showChat()
    if (workspace.access.deviceStatus.value === 'approved') void focusNotificationTarget(target)
    else window.__TOVIN_PENDING_NOTIF_TARGET__ = target
  }

  /** Held here, else kept by the shell, else what has opened the page. */
  function consumePendingNotificationTarget(): unknown {
    const target =
      window.__TOVIN_PENDING_NOTIF_TARGET__ ||
      shell.call('getPendingNotificationTarget', [])?.trim() ||
      tabStore.read('tovin_notif_target')
    window.__TOVIN_PENDING_NOTIF_TARGET__ = null
    // A reload comes back to where its owner is by then, with what he has begun to write there.
    tabStore.remove('tovin_notif_target')
    return decode(target) ? target : null
  }

  /** Selects the target's place without loading anything, so that the first list read is the right one. */
  function preselectNotificationTarget(target: unknown) {
    holdSelection()
    const place = decode(target)
    const project = place?.projectId && listedProject(place.projectId)
    if (project) workspace.projects.moveTo({ projectId: project.id, subprojectId: place.subprojectId || undefined })
    // A notice that names only a message is about the conversation that was open.
    workspace.conversations.resetChatView(place?.conversationId ?? readPlace('tovin_active_conv_id'))
    showChat()
  }

  return {
    onNotificationMessageFocus,
    navigation: {
      isFocusingNotificationTarget,
      focusNotificationTarget,
      consumePendingNotificationTarget,
      preselectNotificationTarget,
    },
  }
}
