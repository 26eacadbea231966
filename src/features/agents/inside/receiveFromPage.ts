/*
 * Turns a message from a framed page into an action: closing the modal, opening an approval's
 * conversation, or opening a chat with an agent about a task. Field values arrive as unknown and
 * pass through text, which makes anything but a string empty. A task without a usable title is
 * dropped before anything closes or opens.
 */
import { summarizePromptToTitle } from '@/text/titles/titles'
import type { Workspace } from '@/workspace'
import type { FactoryApproval } from './approvals/createApprovals'
import { createAgents } from './createAgents'

/** What a design page says that is shown in a frame. */
export type PageMessage =
  | { type: 'CLOSE_FACTORY_MODAL' }
  | {
      type: 'OPEN_TASK_CONVERSATION'
      projectId?: unknown
      taskTitle?: unknown
      prompt?: unknown
      agentId?: unknown
      agentName?: unknown
      isApproval?: unknown
      approvalObj?: Partial<FactoryApproval> | null
    }

const text = (value: unknown) => (typeof value === 'string' ? value : '')

/** Does what the page asks for. The viewer that shows it gives way. */
export function receiveFromPage(
  workspace: Pick<Workspace, 'documents' | 'factory' | 'insideOf'>,
  message: PageMessage,
) {
  const { documents, factory } = workspace
  if (message.type === 'CLOSE_FACTORY_MODAL') {
    documents.closeMdViewerModal()
    return factory.closeFactoryModalSafe()
  }
  const desc = text(message.prompt)
  // A blank title falls back to one summarized from the prompt. With taskTitle '  ' and prompt
  // 'Write a plan' the prompt is summarized; with both blank, title is '' and the viewer stays
  // open.
  const title = text(message.taskTitle).trim() || (desc.trim() && summarizePromptToTitle(desc))
  if (!title) return
  documents.closeMdViewerModal()
  const agents = workspace.insideOf(createAgents)
  const task = { id: '', title, desc }
  const { approvalObj } = message
  // Only the boolean true counts, so 'true' or 1 leads to the ordinary chat. A title inside
  // approvalObj overrides the derived one because it is spread last.
  if (message.isApproval === true && approvalObj)
    return void agents.openTaskConversation(task, { title, ...approvalObj } as FactoryApproval)
  const projectId = text(message.projectId)
  // An id that is not in the catalog leaves the current project active. The switch comes before
  // agentOf, which reads the agent lists afterwards.
  if (agents.factoryProjectsCatalog.value.some(({ id }) => id === projectId)) factory.workOn(projectId)
  void agents.openSpecialistAgentChat(agentOf(agents, message), task)
}

/** The page shows the agents of all departments, some under other names, and some who are unknown here. */
function agentOf(
  { activeDepartmentSpecialistAgents, computedFactoryDepartments }: ReturnType<typeof createAgents>,
  message: { agentId?: unknown; agentName?: unknown },
) {
  const [id, name] = [text(message.agentId), text(message.agentName)]
  const all = computedFactoryDepartments.value.flatMap(({ specialistAgents }) => specialistAgents)
  const known = all.find((agent) => agent.id === id)
  // An id match in any department wins over a name match in the active one. Failing both, id 'x-1'
  // with name 'Ada' gives { name: 'Ada' }, while a name without an id gives null.
  return (
    known ??
    activeDepartmentSpecialistAgents.value.find((agent) => agent.name === name) ??
    (id && name ? { name } : null)
  )
}
