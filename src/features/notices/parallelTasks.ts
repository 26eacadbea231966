import { ref } from 'vue'
import { shell } from '@/platform/shell'
import type { Project } from '@/wire/projects'
import type { QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { ParallelTaskItem } from '../running/contract'
import type { Notices } from './contract'

type ParallelTasks = Pick<
  Notices,
  | 'showParallelTasksModal'
  | 'parallelModalTick'
  | 'openParallelTasksModal'
  | 'closeParallelTasksModal'
  | 'focusParallelTaskItem'
>

type Needs = Pick<Workspace, 'conversations' | 'projects' | 'reading' | 'screens' | 'status'>

/** The list of everything that runs or waits in any project, and the way from there to a prompt. */
export function createParallelTasksList(workspace: Needs): ParallelTasks {
  const showParallelTasksModal = ref(false)
  const parallelModalTick = ref(0)
  let ticker: ReturnType<typeof setInterval> | undefined

  const tick = () => (showParallelTasksModal.value ? (parallelModalTick.value = Date.now()) : clearInterval(ticker))

  function openParallelTasksModal() {
    showParallelTasksModal.value = true
    tick()
    clearInterval(ticker)
    ticker = setInterval(tick, 1000)
    void workspace.status.checkActiveChatStatus(true)
  }

  function closeParallelTasksModal() {
    showParallelTasksModal.value = false
    clearInterval(ticker)
  }

  async function focusParallelTaskItem(item: ParallelTaskItem, queuedPrompt?: QueueItem) {
    const { conversations, reading, screens } = workspace
    closeParallelTasksModal()
    conversations.isMobileSidebarOpen.value = false
    await goToProject(item)
    screens.switchMainScreen('chat')
    screens.activeTab.value = 'chat'

    const id = item.conversationId
    const text = (queuedPrompt?.text ?? item.prompt).trim()
    const isShown = id === conversations.activeConversationId.value && id === conversations.loadedConversationId.value
    if (isShown) {
      const card = reading.resolveMessageInLoadedList(queuedPrompt?.id, text, 'user')
      const prompt = card ?? reading.findFirstOngoingUserPrompt(id)
      if (prompt) reading.alignPromptToTopAndLock(prompt.id, id, true, prompt.text, true)
    } else
      await conversations.loadConversation(id, {
        userTriggered: true,
        fromNotification: true,
        notificationPromptPrefix: text,
        notificationMessageId: queuedPrompt?.id,
      })
    shell.call('hideKeyboard', [])
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  }

  async function goToProject(item: ParallelTaskItem) {
    if (item.isSameProject) return
    const { fetchProjects, selectProject } = workspace.projects
    if (!projectOf(item)) await fetchProjects()
    const project = projectOf(item) ?? { id: item.projectId, name: item.projectName, icon: item.projectIcon }
    const subproject = project.subprojects?.find(({ id }) => id === item.subprojectId) ?? null
    await selectProject(project, subproject, true, item.conversationId)
  }

  const projectOf = ({ projectId }: ParallelTaskItem): Project | undefined =>
    workspace.projects.projectsList.value.find(
      ({ id, code }) => id === projectId || code?.toLowerCase() === projectId.toLowerCase(),
    )

  return {
    showParallelTasksModal,
    parallelModalTick,
    openParallelTasksModal,
    closeParallelTasksModal,
    focusParallelTaskItem,
  }
}
