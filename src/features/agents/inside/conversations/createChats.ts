import { answerCard } from '@/wire/cards'
import type { Workspace } from '@/workspace'
import type { FactoryApproval } from '../approvals/createApprovals'
import { approvalCard } from '../approvals/approvalCard'
import type { Catalog } from '../catalog/createCatalog'
import type { SpecialistAgent, Task } from '../catalog/records'
import type { OpenConversation } from './createOpening'
import type { Selection } from '../catalog/createSelection'
import { greeting, taskRequest } from './prompts'

type Named = Pick<SpecialistAgent, 'name'>

/** Takes the agents' work into the chat: each agent has a conversation in each project, and so has each task. */
export function createChats(
  workspace: Pick<Workspace, 'composer' | 'conversations' | 'reading' | 'toast'>,
  catalog: Catalog,
  selection: Selection,
  open: OpenConversation,
  /** Waits for what was said last. */
  endTaskVoice: () => Promise<void>,
) {
  const { composer, conversations, reading, toast } = workspace
  const { activeFactoryProjectMeta } = catalog
  const { activeDepartmentSpecialistAgents, activeSpecialistAgent, getAgentForTask } = selection

  async function openConversationOf(agent: Named, task?: Task | null) {
    const project = activeFactoryProjectMeta.value.name
    const title = task ? `${agent.name}: ${task.title}` : `${project} • ${agent.name}`
    const about = task ? { about: task.title } : { about: agent.name, others: othersThan(agent) }
    const opened = await open({ title, ...about })
    if (!opened) return null
    if (opened.isNew) toast.showGuideToast(`"${opened.title}" için yeni sohbet başlığı açıldı.`, agent.name)
    // Where it could not be loaded, it says so itself.
    else if (conversations.loadedConversationId.value === opened.id)
      toast.showGuideToast(`"${opened.title}" sohbet başlığına geçildi (Ajan geçmişi yüklendi).`, agent.name)
    return opened
  }

  const othersThan = ({ name }: Named) =>
    catalog.storedDepartments.value
      .flatMap(({ specialistAgents }) => specialistAgents.map((other) => other.name))
      .filter((other) => other !== name)

  /** Leaves a prompt for the agent in the composer. The owner sends it. */
  async function openSpecialistAgentChat(chosen?: Named | null, task?: Task | null) {
    const agent = chosen ?? activeDepartmentSpecialistAgents.value[0]
    if (!agent) return
    const project = activeFactoryProjectMeta.value.name
    await endTaskVoice()
    const text = task ? requestFor(task, project, agent.name) : greeting(project, agent.name)
    if (!(await openConversationOf(agent, task))) return
    await composer.preparePrompt(text)
    reading.scrollChatToBottom(true)
  }

  /** The chosen task goes as its owner has worded it. */
  function requestFor(task: Task, project: string, agent: string) {
    const { factoryTaskPromptInput, selectedFactoryTask } = selection
    const worded = task === selectedFactoryTask.value ? factoryTaskPromptInput.value.trim() : ''
    return worded || task.prompt || taskRequest([project, agent], task, 'Lütfen bu görevi yürüt ve çıktıyı raporla.')
  }

  /** With an approval, the conversation shows it as a card and the composer is left alone. */
  async function openTaskConversation(task: Task, approval?: FactoryApproval): Promise<string | null> {
    const asking = activeDepartmentSpecialistAgents.value.find(({ id }) => id === approval?.agentId)
    const agent = asking ?? activeSpecialistAgent.value ?? getAgentForTask(task)
    if (!approval) {
      await openSpecialistAgentChat(agent, task)
      return null
    }
    const project = activeFactoryProjectMeta.value.name
    const department = selection.activeFactoryDepartment.value.name
    const text = approvalCard(approval, { project, department, agent: agent?.name, task: task.title })
    const opened = agent && (await openConversationOf(agent, task))
    if (!opened) return null
    // It lies there once, as it stands now.
    const id = `approval_${approval.id}`
    conversations.removeCards((card) => card.id === id)
    conversations.addCard(answerCard({ id, text, isStreaming: false, _isApprovalCard: true }))
    reading.scrollChatToBottom(true)
    return opened.id
  }

  return { openSpecialistAgentChat, openTaskConversation }
}

export type Chats = ReturnType<typeof createChats>
