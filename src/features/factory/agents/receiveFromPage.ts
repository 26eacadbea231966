import type { Workspace } from '@/workspace'
import type { FactoryApproval } from './approvals/createApprovals'
import { createAgents } from './createAgents'

/** What a design page says that is shown in a frame. */
export type PageMessage =
  | { type: 'CLOSE_FACTORY_MODAL' }
  | {
      type: 'OPEN_TASK_CONVERSATION'
      taskTitle?: unknown
      prompt?: unknown
      agentName?: unknown
      isApproval?: unknown
      approvalObj?: Partial<FactoryApproval> | null
    }

const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** Does what the page asks for. The viewer that shows it gives way. */
export function receiveFromPage(workspace: Workspace, message: PageMessage) {
  const { documents, factory } = workspace
  if (message.type === 'CLOSE_FACTORY_MODAL') {
    documents.closeMdViewerModal()
    return factory.closeFactoryModalSafe()
  }
  const title = text(message.taskTitle).trim()
  if (!title) return
  documents.closeMdViewerModal()
  const agents = workspace.insideOf(createAgents)
  const task = { id: '', title, desc: text(message.prompt) }
  const { approvalObj } = message
  if (message.isApproval === true && approvalObj)
    return void agents.openTaskConversation(task, { title, ...approvalObj } as FactoryApproval)
  const agent = agents.activeDepartmentSpecialistAgents.value.find(({ name }) => name === message.agentName)
  void agents.openSpecialistAgentChat(agent, task)
}
