import { reactive, shallowRef } from 'vue'
import { getAgent, type FactoryLine } from '@/text/factory/line'
import type { FactoryTask } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import type { ChangeByHand } from '../chatSync/createChatSync'
import type { Drafts } from '@/ui/fields/drafts'
import { handToChat } from '../runner/handToChat'
import { complete, sendBack } from '../tasks/changes'
import { revisionPrompt } from './revisionPrompt'

interface Neighbours {
  line: FactoryLine
  project: { id: string; name: string }
  tell(words: string, forMs: number): void
  changeByHand: ChangeByHand
  drafts: Drafts
}

const defaultNote = 'Lütfen bu görevin parametrelerini ve çıktısını revize et.'

/** The desk at which a task's gate is passed, or the task goes back to its agent. */
export function createApprovalDesk(
  workspace: Pick<Workspace, 'composer' | 'conversations' | 'projects' | 'toast'>,
  { line, project, tell, changeByHand, drafts }: Neighbours,
) {
  const activeApprovalTask = shallowRef<FactoryTask | null>(null)
  const noteOn = (task: FactoryTask | null) => `revision ${project.id} ${task?.code}`
  const revisionFeedbackText = drafts.field(() => noteOn(activeApprovalTask.value))

  const openTaskApproval = (task: FactoryTask) => void (activeApprovalTask.value = task)
  const closeTaskApproval = () => void (activeApprovalTask.value = null)

  function approveTaskDirectly(task: FactoryTask) {
    if (activeApprovalTask.value !== task) return
    changeByHand(task, complete)
    drafts.forget(noteOn(task))
    tell(`✓ [${task.code}] ${task.title} onaylandı ve tamamlandı!`, 3500)
    closeTaskApproval()
  }

  /** The note goes with the press: what is typed from then on is another one. */
  async function requestTaskRevision(task: FactoryTask) {
    if (activeApprovalTask.value !== task) return
    const note = revisionFeedbackText.value.trim() || defaultNote
    const before = { status: task.status, approvalGate: task.approvalGate && { ...task.approvalGate } }
    drafts.forget(noteOn(task))
    changeByHand(task, () => sendBack(task, note))
    closeTaskApproval()
    const { outcome } = await handToChat(workspace, {
      text: revisionPrompt(line, task, project.name, note),
      projectId: project.id,
      agentName: getAgent(line, task.assignedAgentId).name,
      taskTitle: task.title,
      isInBackground: true,
    })
    if (outcome === 'refused') changeByHand(task, () => Object.assign(task, before))
    else tell(`✍️ [${task.code}] için revizyon talebi sohbete iletildi.`, 3500)
  }

  return reactive({
    activeApprovalTask,
    revisionFeedbackText,
    openTaskApproval,
    closeTaskApproval,
    approveTaskDirectly,
    requestTaskRevision,
  })
}
