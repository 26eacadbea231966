import { localStore } from '@/platform/storage'
import { MEDIA_URL_REGEX } from '@/text/mediaLinks'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'

type Neighbours = Pick<Workspace, 'composer' | 'conversations' | 'lab' | 'projects' | 'screens'>

/** Finds the conversation in which the owner most likely wants what was shared, and opens it. None is ever begun. */
export function createShareTarget(workspace: Neighbours) {
  /** What was shared is kept in the composer, wherever that is: nothing that fails here may hold it up. */
  async function ensureMostRecentOpenConversationForShare(sharedText = '') {
    try {
      await choose(sharedText)
    } catch (error) {
      console.warn('[Share]', error)
    }
  }

  async function choose(sharedText: string) {
    const { composer, conversations, lab, screens } = workspace
    conversations.isMobileSidebarOpen.value = false
    composer.showAttachmentMenu.value = false
    if (!lab.showDuviVozModal.value && screens.activeMainScreen.value !== 'chat') screens.switchMainScreen('chat')
    const hasOpenChat = Boolean(conversations.activeConversationId.value) && !conversations.isNewChatDraft.value
    if (MEDIA_URL_REGEX.test(sharedText) && !hasOpenChat && (await openMediaCatalog())) return
    await openMostRecent()
  }

  async function openMediaCatalog(): Promise<boolean> {
    const { conversations } = workspace
    await goToRootProject()
    const catalog =
      conversations.resolveTargetMediaConversation(true) ?? (await conversations.fetchTargetMediaConversation())
    if (!catalog) return false
    await open(catalog, true)
    return true
  }

  async function goToRootProject() {
    const { conversations, projects } = workspace
    if (!projects.selectedProject.value) return
    const hasMoved = projects.moveTo({ projectId: 'tovin', subprojectId: null })
    if (hasMoved) await conversations.fetchConversations(false, true)
  }

  async function openMostRecent() {
    const { conversations } = workspace
    if (!conversations.conversations.value.length) await conversations.fetchConversations(true)
    const candidates = conversations.conversations.value.filter(({ is_closed }) => !is_closed)
    const withId = (id: string | null) => candidates.find((conversation) => conversation.id === id)
    if (withId(conversations.activeConversationId.value) && !conversations.isNewChatDraft.value) return
    const target = withId(localStore.read('tovin_active_conv_id')) ?? candidates[0]
    if (target) await open(target)
  }

  async function open({ id, title }: Conversation, isCatalog = false) {
    const { conversations } = workspace
    if (id !== conversations.loadedConversationId.value)
      await conversations.loadConversation(id, { userTriggered: true, fromNotification: isCatalog })
    else if (id !== conversations.activeConversationId.value) conversations.showConversation(id, title)
  }

  return ensureMostRecentOpenConversationForShare
}
