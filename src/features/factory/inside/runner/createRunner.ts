import { computed, onScopeDispose, reactive, ref, shallowRef, type Ref } from 'vue'
import { copyTextWithFallback } from '@/platform/clipboard'
import { chatCardOf } from '@/text/factory/chatCard'
import {
  approveTask,
  findTaskByCode,
  getAgent,
  getDownstreamPipeline,
  getPreFlightTasks,
  getTaskDeptName,
  isPreFlightAllDone,
  type FactoryLine,
} from '@/text/factory/line'
import { generateMasterPrompt, twoLayerPrompt } from '@/text/factory/masterPrompt'
import type { FactoryTask } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import type { ChangeByHand } from '../chatSync/createChatSync'
import type { Drafts } from '@/ui/fields/drafts'
import type { Place } from '../place'
import { handToChat } from './handToChat'
import type { SentTask } from './sentTask'

interface Neighbours {
  line: FactoryLine
  place: Place
  project: { id: string; name: string; icon: string }
  chatFeed: Ref<SentTask[]>
  drafts: Drafts
  tell(words: string, forMs: number): void
  changeByHand: ChangeByHand
  keepApproval(projectId: string, code: string): void
  close(): void
}

const COPIED_FOR_MS = 3000

/** Starts the line at a task: shows what that takes, and hands the order to the chat. */
export function createRunner(
  workspace: Pick<Workspace, 'composer' | 'conversations' | 'projects' | 'toast'>,
  { line, place, project, chatFeed, drafts, tell, changeByHand, keepApproval, close }: Neighbours,
) {
  const masterModalTask = shallowRef<FactoryTask | null>(null)
  const instructionFor = (task: FactoryTask | null) => `instruction ${project.id} ${task?.code}`
  const userPromptInput = drafts.field(() => instructionFor(masterModalTask.value))
  const showFullDirective = ref(false)
  const copyFeedback = ref(false)
  const showChatDrawer = ref(false)
  let copied: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(copied))

  const directiveOf = (task: FactoryTask | null) => generateMasterPrompt(line, task, 'Yaratım Alanı konveyörünü')
  const directive = computed(() => directiveOf(masterModalTask.value))
  const preFlightTasks = computed(() => getPreFlightTasks(line, masterModalTask.value))
  const isReady = computed(() => isPreFlightAllDone(line, masterModalTask.value))
  const pipeline = computed(() => getDownstreamPipeline(line, masterModalTask.value))

  function openMasterRunner(task: FactoryTask) {
    masterModalTask.value = task
    copyFeedback.value = false
  }

  async function copyMasterPrompt() {
    if (!masterModalTask.value) return
    if (!(await copyTextWithFallback(directive.value))) return tell('Metin kopyalanamadı.', 4500)
    copyFeedback.value = true
    clearTimeout(copied)
    copied = setTimeout(() => (copyFeedback.value = false), COPIED_FOR_MS)
  }

  async function sendDualPromptToChat(task: FactoryTask) {
    if (masterModalTask.value !== task) return
    const userText = userPromptInput.value.trim()
    const systemDirective = directiveOf(task)
    const text = userText ? twoLayerPrompt(systemDirective, userText) : systemDirective
    const agent = getAgent(line, task.assignedAgentId)
    const words = { systemDirective, userText, mergedPayload: text }
    const card = { ...chatCardOf(line, task, words), project: { ...project } }
    task.status = 'running'
    masterModalTask.value = null
    drafts.forget(instructionFor(task))
    const handing = handToChat(workspace, {
      text,
      projectId: project.id,
      agentName: agent.name,
      taskTitle: task.title,
      taskCard: {
        isDualLayerTaskCard: true,
        taskCode: task.code,
        taskTitle: task.title,
        agentName: agent.name,
        agentRole: agent.roleTitle || agent.title || '',
        deptName: getTaskDeptName(line, task.code),
        userText,
      },
    })
    close()
    if ((await handing).outcome !== 'refused') chatFeed.value.unshift(card)
  }

  /** The list holds what was sent in all projects, and each has a line of its own under the same codes. */
  const isOnShow = (card: SentTask) => card.project.id === project.id

  function approveFromChat(card: SentTask) {
    const task = isOnShow(card) && findTaskByCode(line, card.taskCode)
    if (task) changeByHand(task, approveTask)
    else keepApproval(card.project.id, card.taskCode)
    card.approvalRequired = false
    tell(`✓ Görev [${card.taskCode}] onaylandı! Sıradaki adıma geçiliyor.`, 3500)
  }

  function goToTask(card: SentTask) {
    showChatDrawer.value = false
    place.jumpToTaskByCode(card.taskCode)
  }

  return reactive({
    masterModalTask,
    userPromptInput,
    showFullDirective,
    copyFeedback,
    showChatDrawer,
    chatFeed,
    directive,
    preFlightTasks,
    isReady,
    pipeline,
    openMasterRunner,
    copyMasterPrompt,
    sendDualPromptToChat,
    isOnShow,
    approveFromChat,
    goToTask,
  })
}
