import type { Ref } from 'vue'
import type { PromptPlace } from '../composer/contract'
import type { CrmContact, CrmTarget } from './contract'
import type { Neighbours } from './neighbours'
import { findTopicConversation, type TopicConversation, withoutContext } from './topicConversation'
import { commandHub, contactTopic, type Topic, zenRoom } from './topics'

/** The conversations about a contact, and about the tasks. Each topic has one, which is found again or begun. */
export function createTopicChats(workspace: Neighbours, directory: Ref<CrmContact[]>) {
  /** Two prompts sent in quick succession must not begin two conversations about the same thing. */
  const underWay = new Map<string, Promise<TopicConversation>>()

  function projectOf({ contact, projectId }: CrmTarget): string {
    const named = contact?.id ? contact.project_id : undefined
    const fallback = projectId !== 'all' ? projectId : undefined
    return named || fallback || (workspace.projects.selectedProject.value?.id ?? 'tovin')
  }

  function topicOf(target: CrmTarget): Topic {
    const { contact } = target
    const project = projectOf(target)
    if (!contact?.id) return commandHub(project)
    // The CRM screen may not have heard of the conversation that was begun here.
    const known = directory.value.find(({ id }) => id === contact.id)
    return contactTopic(
      { ...contact, crm_conversation_id: contact.crm_conversation_id || known?.crm_conversation_id },
      project,
    )
  }

  function find(topic: Topic): Promise<TopicConversation> {
    const key = `${topic.projectId} ${topic.contact?.id ?? topic.idPrefix}`
    const search = async () => {
      const listed = workspace.conversations.conversations.value
      const conversation = await findTopicConversation(workspace.server, topic, listed)
      if (topic.contact) linkContact(topic.contact, topic.projectId, conversation.id)
      return conversation
    }
    const running = underWay.get(key) ?? search().finally(() => underWay.delete(key))
    underWay.set(key, running)
    return running
  }

  /** The topic's conversation; comes on screen if whoever wants it still is there. */
  async function open(topic: Topic, mayShow = () => true): Promise<PromptPlace & { conversationId: string }> {
    const conversation = await find(topic)
    const isInBackground = !mayShow()
    if (!isInBackground) show(topic, conversation)
    const { id: conversationId, title } = conversation
    return { conversationId, title, projectId: topic.projectId, isInBackground }
  }

  /** Its transcript comes when it comes: what is to be said there does not wait for it. */
  function show(topic: Topic, conversation: TopicConversation) {
    goToProject(topic.projectId, conversation.id)
    enterInList(topic, conversation)
    if (conversation.isNew) showEmpty(conversation.id)
    else void workspace.conversations.loadConversation(conversation.id, { userTriggered: true })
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

  function goToProject(projectId: string, conversationId: string) {
    const { projectsList, selectedProject, selectProject } = workspace.projects
    const project = projectsList.value.find(({ id }) => id === projectId)
    if (project && project.id !== selectedProject.value?.id) void selectProject(project, null, true, conversationId)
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
    projectOf,
    ensureCrmSession: (target: CrmTarget, mayShow?: () => boolean) => open(topicOf(target), mayShow),
    ensureZenRoomSession: (mayShow?: () => boolean) => open(zenRoom, mayShow),
  }
}
