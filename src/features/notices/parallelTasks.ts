import { ref } from 'vue'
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

type Needs = Pick<Workspace, 'conversations' | 'notices' | 'reading' | 'screens' | 'status'>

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
    closeParallelTasksModal()
    const { conversationId, projectId, subprojectId } = item
    const { activeConversationId, loadedConversationId } = workspace.conversations
    const promptPrefix = (queuedPrompt?.text ?? item.prompt).trim()
    const messageId = queuedPrompt?.id ?? null
    const isOpen = conversationId === activeConversationId.value && conversationId === loadedConversationId.value
    if (isOpen) goToPrompt(conversationId, messageId, promptPrefix)
    else
      await workspace.notices.focusNotificationTarget({
        projectId,
        subprojectId,
        conversationId,
        promptPrefix,
        messageId,
      })
  }

  function goToPrompt(conversationId: string, messageId: string | null, text: string) {
    const { conversations, reading, screens } = workspace
    conversations.isMobileSidebarOpen.value = false
    screens.switchMainScreen('chat')
    const prompt =
      reading.resolveMessageInLoadedList(messageId, text, 'user') ?? reading.findFirstOngoingUserPrompt(conversationId)
    if (prompt) reading.alignPromptToTopAndLock(prompt.id, conversationId, true, prompt.text, true)
  }

  return {
    showParallelTasksModal,
    parallelModalTick,
    openParallelTasksModal,
    closeParallelTasksModal,
    focusParallelTaskItem,
  }
}
