import { ref } from 'vue'
import { patiently } from '@/platform/requests/patience'
import type { Workspace } from '@/workspace'
import type { TaskPlace } from '../../contract'
import type { Catalog } from '../catalog/createCatalog'
import { createTaskConversations } from './taskConversations'
import { taskPlace } from './taskPlace'

export interface Opened {
  id: string
  title: string
  /** There was none by that name yet. */
  isNew: boolean
  /** By this it is found again. */
  place: TaskPlace
}

/**
 * Brings a conversation of the factory's project on screen, for the owner to write in. That may take its time: whoever
 * has asked for another one since, or has gone elsewhere, is not called back.
 */
export function createOpening(workspace: Workspace, { projectId }: Catalog) {
  const { conversations, factory, screens } = workspace
  const { findOrBegin, show } = workspace.insideOf(createTaskConversations)
  const isOpeningConversation = ref(false)
  let latest = 0

  async function open(wanted: Pick<TaskPlace, 'title' | 'about'>): Promise<Opened | null> {
    const own = ++latest
    isOpeningConversation.value = true
    const opened = await bring(taskPlace(workspace, projectId.value, wanted), () => own === latest)
    if (own === latest) isOpeningConversation.value = false
    return opened
  }

  async function bring(place: TaskPlace, isStillWanted: () => boolean): Promise<Opened | null> {
    const { activeConversationId, currentIdOf, loadedConversationId } = conversations
    // Where nothing was shown yet, what has opened since did so by itself.
    const shown = loadedConversationId.value
    const surroundings = () => [screens.activeMainScreen.value, factory.showFactoryDmsModal.value].join()
    const before = surroundings()
    const found = await findOrBegin(place)
    const hasGoneOn = (shown && activeConversationId.value !== currentIdOf(shown)) || surroundings() !== before
    if (!isStillWanted() || hasGoneOn) return null
    await patiently(show(found))
    const { id, title = '' } = found.one
    if (!isStillWanted() || activeConversationId.value !== id) return null
    conversations.isMobileSidebarOpen.value = false
    factory.closeFactoryModalSafe()
    factory.activeTaskDmsContext.value = null
    return { id, title, isNew: found.isNew, place: { ...place, openId: id } }
  }

  return { open, isOpeningConversation }
}

export type OpenConversation = ReturnType<typeof createOpening>['open']
