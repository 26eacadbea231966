import { nextTick } from 'vue'
import { haveSameWords, sanitizeUserPromptText } from '@/text/prompts/envelope'
import type { ChatMessage } from '@/wire/conversations'
import type { Project } from '@/wire/projects'
import type { QueueItem } from '@/wire/prompts'
import type { Workspace } from '@/workspace'
import type { ParallelTaskItem } from '@/features/running/contract'
import { bearsId, isPrompt, isSentPrompt } from '@/wire/cards'
import { putKeyboardAway } from '../following/openPlace'
import { createPlaces, subprojectOf } from '../places'

type Neighbours = Pick<Workspace, 'conversations' | 'notices' | 'projects' | 'reading' | 'screens' | 'transcript'>

/** A prompt as the list knows it. One that waits has an id, too. */
interface Wanted {
  conversationId: string
  text: string
  waitingId?: string
}

/** Cards that are drawn late are gone to once more. */
const LOOK_AGAIN_MS = 120
const BEGINNING_LENGTH = 50

/** The way from the list to a prompt, in any project. */
export function createWayToPrompt(workspace: Neighbours) {
  const { findProject } = createPlaces(workspace)

  async function focusParallelTaskItem(item: ParallelTaskItem, queuedPrompt?: QueueItem) {
    const { conversationId } = item
    if (!conversationId) return
    const { conversations, screens } = workspace
    const wanted: Wanted = {
      conversationId,
      text: sanitizeUserPromptText(queuedPrompt ? queuedPrompt.text : item.prompt),
      waitingId: queuedPrompt?.id,
    }
    workspace.notices.closeParallelTasksModal()
    conversations.isMobileSidebarOpen.value = false
    screens.switchMainScreen('chat')
    await goToProject(item)
    screens.switchMainScreen('chat')
    if (!isOpen(conversationId))
      await conversations.loadConversation(conversationId, {
        userTriggered: true,
        fromNotification: true,
        notificationPromptPrefix: wanted.text,
        notificationMessageId: wanted.waitingId,
      })
    await nextTick()
    goToPrompt(wanted)
    putKeyboardAway()
    setTimeout(goToPrompt, LOOK_AGAIN_MS, wanted)
  }

  const isOpen = (conversationId: string) =>
    conversationId === workspace.conversations.activeConversationId.value &&
    conversationId === workspace.conversations.loadedConversationId.value

  async function goToProject(item: ParallelTaskItem) {
    const { selectedProject, selectedSubproject, selectProject } = workspace.projects
    const projectId = item.projectId || 'tovin'
    const isThere =
      projectId === (selectedProject.value?.id ?? 'tovin') &&
      (item.subprojectId || null) === (selectedSubproject.value?.id ?? null)
    if (isThere) return
    const project = (await findProject(projectId)) ?? unlisted(projectId, item)
    await selectProject(project, subprojectOf(project, item.subprojectId), true, item.conversationId)
  }

  function goToPrompt(wanted: Wanted) {
    const { reading, transcript } = workspace
    const card = isOpen(wanted.conversationId) && findPrompt(wanted)
    if (!card) return
    if (wanted.waitingId) {
      transcript.revealMessage(card.id)
      void nextTick(() => reading.showCard(card.id, 'top'))
    } else {
      reading.alignPromptToTopAndLock(card.id, wanted.conversationId, true, card.text)
      void nextTick(() => reading.showCard(card.id, 'as it stands'))
    }
  }

  /** The prompt may have started or ended since the list was drawn: then what comes nearest to it. */
  function findPrompt({ conversationId, text, waitingId }: Wanted): ChatMessage | null {
    const cards = workspace.conversations.messages.value
    const { resolveMessageInLoadedList, findFirstOngoingUserPrompt } = workspace.reading
    return (
      (waitingId && (cardWithId(cards, waitingId) || waitingCard(cards, text))) ||
      resolveMessageInLoadedList(waitingId, text, 'user') ||
      (text && cards.findLast((card) => isSentPrompt(card) && isAlike(sanitizeUserPromptText(card.text), text))) ||
      findFirstOngoingUserPrompt(conversationId) ||
      cards.findLast(isSentPrompt) ||
      null
    )
  }

  return { focusParallelTaskItem }
}

/** The server runs a turn in a project that it does not list. */
const unlisted = (id: string, { projectName, projectIcon }: ParallelTaskItem): Project => ({
  id,
  name: projectName || id.toUpperCase(),
  icon: projectIcon || '📁',
  subprojects: [],
})

const cardWithId = (cards: readonly ChatMessage[], id: string) =>
  cards.find((card) => isPrompt(card) && bearsId(card, id))

const waitingCard = (cards: readonly ChatMessage[], text: string) =>
  cards.find((card) => card.isQueued && text && haveSameWords(card.text, text))

function isAlike(cardText: string, wantedText: string): boolean {
  const [own, wanted] = [cardText.toLowerCase(), wantedText.toLowerCase()]
  return own !== '' && (own.includes(wanted) || wanted.includes(own.slice(0, BEGINNING_LENGTH).trim()))
}
