import { useInside, type Workspace } from '@/workspace'
import { createApprovals } from './approvals/createApprovals'
import { createCatalog } from './catalog/createCatalog'
import { createChats } from './conversations/createChats'
import { createOpening } from './conversations/createOpening'
import { createSelection } from './catalog/createSelection'
import { createDepartmentDesk } from './department/createDepartmentDesk'
import { createDocuments } from './documents/createDocuments'
import { createMessages } from './messages/createMessages'
import { createTaskForms } from './taskForm/createTaskForms'
import { createTaskVoice } from './taskForm/createTaskVoice'

/** The factory's agents: what they work on, and how it comes into the chat. All of it lasts as long as the page. */
export function createAgents(workspace: Workspace) {
  const catalog = createCatalog(workspace)
  const selection = createSelection(workspace, catalog)
  const { open, isOpeningConversation } = createOpening(workspace, catalog)
  const voice = createTaskVoice(workspace, selection)
  const chats = createChats(workspace, catalog, selection, open, voice.endTaskVoice)
  const approvals = createApprovals(workspace, catalog, selection, chats)
  const messages = createMessages(workspace, catalog)
  const desk = createDepartmentDesk(workspace, catalog, selection, messages)
  return {
    ...catalog,
    ...selection,
    isOpeningConversation,
    ...chats,
    ...approvals,
    ...messages,
    ...desk,
    ...createDocuments(workspace, catalog, selection, desk),
    ...createTaskForms(workspace, catalog, selection, open, approvals, voice.endTaskVoice),
    ...voice.offered,
  }
}

export const useAgents = () => useInside(createAgents)
