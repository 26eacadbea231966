import type { Ref } from 'vue'
import { patiently } from '@/platform/requests/patience'
import type { CrmContact, CrmTarget } from './contract'
import type { Neighbours } from './neighbours'
import { findTopicConversation, type TopicConversation, withoutContext } from './topicConversation'
import { commandHub, contactTopic, type Topic, zenRoom } from './topics'

/** The conversations about a contact, and about the tasks. Each topic has one, which is found again or begun. */
export function createTopicChats(workspace: Neighbours, directory: Ref<CrmContact[]>) {
  /** Two prompts sent in quick succession must not begin two conversations about the same thing. */
  const opening = new Map<string, Promise<string>>()

  function topicOf({ contact, projectId }: CrmTarget): Topic {
    const named = contact?.id ? contact.project_id : undefined
    const fallback = projectId !== 'all' ? projectId : undefined
    const project = named || fallback || selectedProjectId()
    if (!contact?.id) return commandHub(project)
    // The CRM screen may not have heard of the conversation that was begun here.
    const known = directory.value.find(({ id }) => id === contact.id)
    return contactTopic(
      { ...contact, crm_conversation_id: contact.crm_conversation_id || known?.crm_conversation_id },
      project,
    )
  }

  const selectedProjectId = () => workspace.projects.selectedProject.value?.id ?? 'tovin'

  /** Shows the topic's conversation in the chat; answers its id. */
  function openTopic(topic: Topic): Promise<string> {
    const key = `${topic.projectId} ${topic.contact?.id ?? topic.idPrefix}`
    const running = opening.get(key) ?? bringUp(topic).finally(() => opening.delete(key))
    opening.set(key, running)
    return running
  }

  /** What is to be said there waits meanwhile, so that no line that hangs may keep it. */
  async function bringUp(topic: Topic): Promise<string> {
    const conversation = await findTopicConversation(
      workspace.server,
      topic,
      workspace.conversations.conversations.value,
    )
    if (topic.contact) linkContact(topic.contact, topic.projectId, conversation.id)
    await goToProject(topic.projectId, conversation.id)
    enterInList(topic, conversation)
    if (conversation.isNew) showEmpty(conversation.id)
    else await patiently(workspace.conversations.loadConversation(conversation.id, { initialLoad: true }))
    return conversation.id
  }

  /** Going to its project may have opened it already: then it still waits there for a transcript that never comes. */
  function showEmpty(id: string) {
    workspace.conversations.showConversation(id)
    workspace.conversations.adoptConversationId(id)
  }

  function linkContact(contact: CrmContact, projectId: string, conversationId: string) {
    const link = { crm_conversation_id: conversationId }
    void workspace.server.patch(`/api/crm/contacts/${encodeURIComponent(contact.id)}`, link)
    upsertCrmContactInDirectory({ ...contact, ...link, project_id: projectId })
  }

  function upsertCrmContactInDirectory(contact: CrmContact) {
    const known = directory.value.find(({ id }) => id === contact.id)
    if (known) Object.assign(known, contact)
    else directory.value.unshift(contact)
  }

  async function goToProject(projectId: string, conversationId: string) {
    const { projectsList, selectedProject, selectProject } = workspace.projects
    const project = projectsList.value.find(({ id }) => id === projectId)
    if (project && project.id !== selectedProject.value?.id)
      await patiently(selectProject(project, null, true, conversationId))
    else workspace.screens.switchMainScreen('chat')
  }

  /** The list tells the send that this conversation keeps its title and goes without context. */
  function enterInList({ projectId, marks }: Topic, { id, title }: TopicConversation) {
    const { conversations: list, updateConversation } = workspace.conversations
    const now = Date.now() / 1000
    if (!list.value.some((conversation) => conversation.id === id))
      list.value.unshift({ id, project_id: projectId, subproject_id: null, last_prompt_at: now, mtime: now })
    updateConversation(id, { title, custom_title: true, ...withoutContext, ...marks })
  }

  return {
    ensureCrmSession: (target: CrmTarget) => openTopic(topicOf(target)),
    ensureZenRoomSession: () => openTopic(zenRoom),
  }
}
