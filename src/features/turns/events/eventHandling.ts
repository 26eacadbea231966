import { toRaw } from 'vue'
import type { ChatEvent } from '@/wire/events'
import { createActiveTurn } from '../cards/activeTurn'
import { createCardResolution } from '../cards/cardResolution'
import { createQueuedPrompts } from '../cards/queuedPrompts'
import type { Neighbours } from '../neighbours'
import type { AnswerText } from '../text/answerText'
import type { HeardText } from '../text/heardText'
import { accountEvents } from './accountEvents'
import { agentEvents } from './agentEvents'
import { appendingEvents } from './appendingEvents'
import { cancelAndErrorEvents, completedEvents } from './cancelAndErrorEvents'
import { createCommonSteps } from './commonSteps'
import { dispatch, type DispatchStep, type EventContext, type EventHandlers } from './dispatch'
import { editedPromptEvents } from './editedPrompts'
import { finishEvents } from './finishEvents'
import { heartbeatEvents } from './heartbeats'
import { queueEvents } from './queueEvents'
import { isDirectConv, isSubtaskMatch, type OpenView } from './relevance'
import { snapshotEvents } from './snapshotEvents'
import { startEvents } from './startEvents'
import { stepEvents } from './stepEvents'
import { subTaskEvents } from './subTaskEvents'
import { tunnelEvents } from './tunnelEvents'

/** What the events of the chat socket do. */
export function createEventHandling(
  workspace: Neighbours,
  /** What other rooms do with events that are about no turn. */
  roomEvents: EventHandlers,
  /** What every event may tell of prompts on their way. */
  deliveryStep: DispatchStep,
  heardText: HeardText,
  answerText: AnswerText,
) {
  const common = createCommonSteps(workspace)
  const ensureActiveTurnInMessages = createActiveTurn(workspace)
  const queuedPrompts = createQueuedPrompts(workspace)

  /**
   * What becomes of an event, in order. Handlers that stand together may come in any order, since an event has one
   * type; what stands between them is done for every event that gets that far.
   */
  const steps: DispatchStep[] = [
    {
      ...roomEvents,
      ...editedPromptEvents(workspace),
      ...subTaskEvents(workspace),
      ...accountEvents(workspace),
    },
    deliveryStep,
    {
      ...completedEvents(workspace),
      ...heartbeatEvents(workspace),
    },
    createCardResolution(workspace, openView, heardText, ensureActiveTurnInMessages),
    heardText.hear,
    {
      ...tunnelEvents(workspace),
      ...queueEvents(workspace, queuedPrompts),
      ...startEvents(workspace, common, queuedPrompts),
      ...snapshotEvents(workspace, common),
      ...stepEvents(workspace, common, answerText),
      ...finishEvents(workspace, common),
      ...appendingEvents(workspace, common, answerText),
      ...cancelAndErrorEvents(workspace, common),
      ...agentEvents(workspace, common),
    },
    followAnswer,
  ]

  function handleChatEvent(event: ChatEvent) {
    if (!heardText.isLate(event)) dispatch(event, steps, contextOf(event))
  }

  function contextOf(event: ChatEvent): EventContext {
    const context: EventContext = {
      currentMsg: null,
      isDirectConv: () => isDirectConv(event, openView()),
      isSubtaskMatch: () => isSubtaskMatch(event, openView()),
      concernsOpenView: () => context.isDirectConv() || context.isSubtaskMatch(),
    }
    return context
  }

  /** Every event searches all cards several times: as plain records, which costs a fraction of doing it reactively. */
  function openView(): OpenView {
    const { activeConversationId, messages } = workspace.conversations
    const { runningConversations } = workspace.running
    return {
      activeConversationId: activeConversationId.value,
      messages: toRaw(messages.value),
      runningConversations: runningConversations.value,
    }
  }

  /** Keeps the view steady after a step has reached its card. */
  function followAnswer({ type, conversation_id }: ChatEvent) {
    const { getIsRestoringConversationScroll, handleStreamingScrollUpdate } = workspace.reading
    if (type === 'step_update' && !getIsRestoringConversationScroll()) handleStreamingScrollUpdate(conversation_id)
  }

  return { handleChatEvent, ensureActiveTurnInMessages }
}
