import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import { answerBehind, findPrompt, insertCard, isAnswered, newAnswer } from './cards'
import type { EventHandlers } from './dispatch'

type Started = ChatEventOf<'parallel_task_started'>
type Needs = Pick<Workspace, 'conversations' | 'projects' | 'queue' | 'running' | 'toast' | 'turns'>

const SHOWN_PROMPT_LENGTH = 35

/** A prompt of a conversation runs beside its turn, in a sub-conversation of its own, and is answered in its view. */
export function subTaskEvents(workspace: Needs): EventHandlers {
  const cards = () => workspace.conversations.messages.value

  function register(id: string, event: Started) {
    const project = workspace.projects.selectedProject.value
    const entry = {
      parentConversationId: event.parent_conversation_id,
      projectId: event.project_id || project?.id || 'tovin',
      subprojectId: event.subproject_id || null,
      projectName: project?.name || 'Tovin',
      title: event.title || `⚡ ${event.topic || 'Paralel Görev'}`,
      prompt: event.prompt ?? '',
      startedAt: Date.now(),
      statusText: '⚡ Eşzamanlı paralel görev çalışıyor...',
      activeTool: null,
      isParallelSubtask: true,
    }
    workspace.running.updateRunning(id, entry, 'replace')
  }

  function showAnswer({ parallel_conversation_id, parent_conversation_id, item_id, prompt, task_db_id }: Started) {
    const isOpen = (card: ChatMessage) => !isAnswered(cards(), card)
    const prompted = findPrompt(cards(), { id: item_id, text: prompt }, { from: 'oldest', among: isOpen })
    if (prompted) {
      workspace.queue.purgeQueuedPromptFromLocalState(
        prompted.text,
        item_id || prompted.queueId,
        parent_conversation_id,
      )
      prompted.isQueued = false
      delete prompted.queueId
    }
    const links = {
      isStreaming: true,
      isParallel: true,
      parallelConvId: parallel_conversation_id,
      parentConvId: parent_conversation_id,
      dbTaskId: task_db_id,
    }
    const answer = answerBehind(cards(), prompted)
    if (answer) Object.assign(answer, links)
    else insertCard(cards(), newAnswer(links), { behind: prompted, isQueued: workspace.queue.isMessageQueued })
  }

  return {
    parallel_task_started(event) {
      const { parallel_conversation_id: id, parent_conversation_id: parentId, prompt = '' } = event
      if (id) register(id, event)
      if (parentId && parentId === workspace.conversations.activeConversationId.value) {
        showAnswer(event)
        workspace.turns.isGenerating.value = true
        workspace.turns.startChatTimer()
        workspace.turns.chatStatusText.value = 'Eşzamanlı paralel istem yanıtlanıyor...'
      }
      const shown = prompt.slice(0, SHOWN_PROMPT_LENGTH)
      workspace.toast.showGuideToast(`⚡ Bağımsız istem eşzamanlı paralel olarak başlatıldı: "${shown}"...`)
    },
  }
}
