import { ref } from 'vue'
import { patiently } from '@/platform/requests/patience'
import { taskPlace, type TaskPlace } from '@/text/factory/taskPlace'
import type { Workspace } from '@/workspace'
import type { Catalog } from '../catalog/createCatalog'

export interface Opened {
  id: string
  title: string
  /** There was none by that name yet. */
  isNew: boolean
  /** By this it is found again. */
  place: TaskPlace
}

/**
 * Brings a conversation of the agents' project on screen, for the owner to write in. That may take its time: whoever
 * has asked for another one since, or has gone elsewhere, is not called back.
 */
export function createOpening(
  workspace: Pick<Workspace, 'agents' | 'conversations' | 'factory' | 'projects'>,
  { projectId }: Catalog,
) {
  const { agents: door, conversations, factory, projects } = workspace
  const isOpeningConversation = ref(false)
  let latest = 0

  async function open(wanted: Pick<TaskPlace, 'title' | 'about' | 'others'>): Promise<Opened | null> {
    const own = ++latest
    isOpeningConversation.value = true
    const shown = { listed: projects.projectsList.value, selected: projects.selectedProject.value }
    const opened = await bring(taskPlace(shown, projectId.value, wanted), () => own === latest)
    if (own === latest) isOpeningConversation.value = false
    return opened
  }

  async function bring(place: TaskPlace, isStillWanted: () => boolean): Promise<Opened | null> {
    const mayTakeAlong = conversations.mayTakeAlong()
    const wasDeskOpen = door.showFactoryDmsModal.value
    const found = await factory.findTaskConversation(place)
    if (!isStillWanted() || !mayTakeAlong() || door.showFactoryDmsModal.value !== wasDeskOpen) return null
    await patiently(factory.showTaskConversation(found))
    const { id, title = '' } = found.one
    if (!isStillWanted() || conversations.activeConversationId.value !== id) return null
    conversations.isMobileSidebarOpen.value = false
    factory.closeFactoryModalSafe()
    door.activeTaskDmsContext.value = null
    return { id, title, isNew: found.isNew, place: { ...place, openId: id } }
  }

  return { open, isOpeningConversation }
}

export type OpenConversation = ReturnType<typeof createOpening>['open']
