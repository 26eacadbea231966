import type { PromptPlace } from '@/features/composer/contract'
import { generateUUID } from '@/platform/ids'
import { inTime, PATIENCE_MS, untilAnswered } from '@/platform/requests/patience'
import { named, titled, type TaskPlace } from '@/text/factory/taskPlace'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import type { FoundConversation } from '../contract'

type Neighbours = Pick<Workspace, 'conversations' | 'factory' | 'projects' | 'screens' | 'server'>

/** By then every list has what the server knows, or has lost it again. */
const LISTED_WITHIN_MS = 60_000

const projectOf = (one: Conversation) => (one.project_id || 'tovin').toLowerCase()

/**
 * The factory's conversations: each task has one, and each agent. However often it is asked for, from whichever window,
 * it is the same one.
 */
export function createTaskConversations({ conversations, factory, projects, screens, server }: Neighbours) {
  /** What began here, and when the server has answered that: the lists may not have it yet, and its id may change. */
  const begun = new Map<Conversation, Promise<unknown>>()

  async function findTaskConversation(wanted: TaskPlace): Promise<FoundConversation> {
    const { projectId, openId } = wanted
    const isOpen = ({ id }: Conversation) => Boolean(openId) && id === conversations.currentIdOf(openId!)
    const known = (listed: readonly Conversation[]) =>
      [...new Map([...begun.keys(), ...listed].map((one) => [one.id, one])).values()].filter(
        (one) => projectOf(one) === projectId.toLowerCase() && isFree(one),
      )
    const isMeant = named(wanted)
    const isOwn = titled(wanted)
    const own = () => choice.find((one) => isOpen(one) && isMeant(one)) ?? choice.find(isOwn)

    const listed = () => conversations.conversations.value
    let choice = known(listed())
    if (!own() && !isAllOnShow(projectId)) {
      const asked = await conversationsIn(projectId)
      choice = known([...listed(), ...asked])
    }
    const found = own() ?? choice.find(isMeant) ?? choice.find(isOpen)
    if (!found) return { one: await begin(wanted), isNew: true }
    await begun.get(found)
    return { one: found, isNew: false }
  }

  /** What is said about a task must not reach a customer, nor an agent that hears each prompt without the others. */
  const isFree = (one: Conversation) =>
    !one.is_closed && !conversations.isStatelessOrCatalogConv(one) && !conversations.isConvCrmContactChat(one)

  /** The list on show may be another project's, or still on its way. */
  function isAllOnShow(projectId: string) {
    const isSelected = projects.selectedProject.value?.id === projectId
    const listed = conversations.conversations.value
    const isItsList = listed.every((one) => projectOf(one) === projectId.toLowerCase())
    return isSelected && isItsList && conversations.listState.value === 'ready'
  }

  /** What would be begun without the server's list may be there already. */
  async function conversationsIn(projectId: string) {
    const path = `/api/conversations?project_id=${encodeURIComponent(projectId)}`
    const ask = () => server.get<{ conversations?: Conversation[] }>(path, inTime(PATIENCE_MS))
    return (await untilAnswered(ask)).body?.conversations ?? []
  }

  /** The server hears its name with its id: a request whose answer is lost begins no second one. */
  async function begin({ projectId, title }: TaskPlace): Promise<Conversation> {
    const id = generateUUID()
    // Listed as one that the user has named, it keeps its name.
    const entry = { title, custom_title: true, subproject_id: null, last_prompt_at: server.now() / 1000 }
    const one: Conversation = { id, project_id: projectId, ...entry }
    const order = { conversation_id: id, project_id: projectId, title }
    const asked = server.post<{ id?: string; conversation?: { id?: string } }>(
      '/api/conversations',
      order,
      inTime(PATIENCE_MS),
    )
    const isSettled = asked.then(({ ok, body }) => {
      if (!ok) return
      one.id = body?.id ?? body?.conversation?.id ?? id
      setTimeout(() => begun.delete(one), LISTED_WITHIN_MS)
    })
    begun.set(one, isSettled)
    await isSettled
    return one
  }

  /** Resolves when its transcript is there. A prompt need not wait for that. */
  async function showTaskConversation({ one, isNew }: FoundConversation) {
    const { id, title = '', project_id, subproject_id } = one
    const isListed = () => conversations.conversations.value.some((other) => other.id === id)
    screens.switchMainScreen('chat')
    const project = projects.projectsList.value.find((other) => other.id === project_id)
    const isElsewhere = project?.id !== projects.selectedProject.value?.id || projects.selectedSubproject.value
    if (project && isElsewhere && !isListed()) {
      const subproject = project.subprojects?.find((other) => other.id === subproject_id)
      void projects.selectProject(project, subproject, true, id)
    }
    if (!isListed()) conversations.conversations.value.unshift({ ...one })
    conversations.updateConversation(id, { title })
    if (isNew) {
      conversations.showConversation(id, title)
      conversations.adoptConversationId(id)
    } else if (conversations.loadedConversationId.value !== id) await conversations.loadConversation(id)
  }

  async function conversationFor(wanted: TaskPlace, mayTakeAlong: () => boolean): Promise<PromptPlace> {
    const found = await findTaskConversation(wanted)
    const { id, title, project_id, subproject_id } = found.one
    const isInBackground = factory.showFactoryModal.value || !mayTakeAlong()
    if (!isInBackground) void showTaskConversation(found)
    return { conversationId: id, projectId: project_id, subprojectId: subproject_id, title, isInBackground }
  }

  return { findTaskConversation, showTaskConversation, conversationFor }
}
