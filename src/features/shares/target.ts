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
    const mayTakeAlong = conversations.mayTakeAlong()
    const catalog = MEDIA_URL_REGEX.test(sharedText) && !hasOpenChat() ? await findMediaCatalog() : null
    const target = catalog ?? (await findMostRecent())
    if (target && mayTakeAlong()) await open(target, catalog !== null)
  }

  function hasOpenChat() {
    const { activeConversationId, isNewChatDraft } = workspace.conversations
    return Boolean(activeConversationId.value) && !isNewChatDraft.value
  }

  async function findMediaCatalog(): Promise<Conversation | null> {
    const { conversations } = workspace
    await goToRootProject()
    const catalog =
      conversations.resolveTargetMediaConversation(true) ?? (await conversations.fetchTargetMediaConversation())
    return hasOpenChat() ? null : catalog
  }

  async function goToRootProject() {
    const { conversations, projects } = workspace
    if (!projects.selectedProject.value) return
    const hasMoved = projects.moveTo({ projectId: 'tovin', subprojectId: null })
    if (hasMoved) await conversations.fetchConversations(false, true)
  }

  async function findMostRecent(): Promise<Conversation | undefined> {
    const { conversations } = workspace
    if (!conversations.conversations.value.length) await conversations.fetchConversations(true)
    const candidates = conversations.conversations.value.filter(({ is_closed }) => !is_closed)
    const withId = (id: string | null) => candidates.find((conversation) => conversation.id === id)
    const active = hasOpenChat() && withId(conversations.activeConversationId.value)
    return active || withId(localStore.read('tovin_active_conv_id')) || candidates[0]
  }

  async function open({ id, title }: Conversation, isCatalog: boolean) {
    const { conversations } = workspace
    if (id === conversations.activeConversationId.value && !conversations.isNewChatDraft.value) return
    if (id === conversations.loadedConversationId.value) conversations.showConversation(id, title)
    else await conversations.loadConversation(id, { userTriggered: true, fromNotification: isCatalog })
  }

  return ensureMostRecentOpenConversationForShare
}
