import { sanitizeUserPromptText } from '@/text/prompts/envelope'
import type { ChatMessage } from '@/wire/conversations'
import type { ChatEventOf } from '@/wire/events'
import type { Workspace } from '@/workspace'
import { answerBehind, answerCard, promptCard } from '@/wire/cards'
import { findPrompt, isAnswered } from '../cards/findPrompt'
import type { EventHandlers } from './dispatch'

type Started = ChatEventOf<'parallel_task_started'>
type Neighbours = Pick<Workspace, 'conversations' | 'projects' | 'queue' | 'running' | 'toast' | 'turns'>

const SHOWN_PROMPT_LENGTH = 35

/** A prompt of a conversation runs beside its turn, in a sub-conversation of its own, and is answered in its view. */
export function subTaskEvents(workspace: Neighbours): EventHandlers {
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
      firstPromptId: event.item_id,
      startedAt: Date.now(),
      statusText: '⚡ Eşzamanlı paralel görev çalışıyor...',
      activeTool: null,
      isParallelSubtask: true,
    }
    workspace.running.updateRunning(id, entry, 'replace')
  }

  /** The card of the prompt; another device may have asked it, and then there is none yet. */
  function unqueuePrompt({ item_id, prompt: text, parent_conversation_id }: Started): ChatMessage | undefined {
    const { purgeQueuedPromptFromLocalState } = workspace.queue
    const isOpen = (card: ChatMessage) => !isAnswered(cards(), card)
    const card = findPrompt(cards(), { id: item_id, text }, { from: 'oldest', among: isOpen })
    if (!card && !text) return undefined
    if (!card) return workspace.conversations.addCard(promptCard({ text: text!, ...(item_id && { id: item_id }) }))
    purgeQueuedPromptFromLocalState(card.text, item_id || card.queueId, parent_conversation_id)
    card.isQueued = false
    delete card.queueId
    return card
  }

  function showAnswer(event: Started) {
    const links = {
      isStreaming: true,
      isParallel: true,
      parallelConvId: event.parallel_conversation_id,
      parentConvId: event.parent_conversation_id,
      dbTaskId: event.task_db_id,
    }
    const prompt = unqueuePrompt(event)
    const answer = answerBehind(cards(), prompt)
    if (answer) Object.assign(answer, links)
    else workspace.conversations.addCard(answerCard(links), prompt)
  }

  return {
    parallel_task_started(event) {
      const { parallel_conversation_id: id, parent_conversation_id: parentId, prompt } = event
      if (id) register(id, event)
      if (parentId && parentId === workspace.conversations.activeConversationId.value) {
        showAnswer(event)
        workspace.turns.showTurn({ status: 'Eşzamanlı paralel istem yanıtlanıyor...' })
      }
      const shown = sanitizeUserPromptText(prompt).slice(0, SHOWN_PROMPT_LENGTH)
      workspace.toast.showGuideToast(`⚡ Bağımsız istem eşzamanlı paralel olarak başlatıldı: "${shown}"...`)
    },
  }
}
