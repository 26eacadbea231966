import { reactive, ref, toRaw } from 'vue'
import type { ChatEvent } from '@/wire/events'
import type { ToolCall } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import { createActiveTurn } from './activeTurn'
import { agentEvents } from './agentEvents'
import { createAnswerText } from './answerText'
import { appendingEvents } from './appendingEvents'
import { breakOffEvents, completedEvents } from './breakOffEvents'
import { browsingEvents } from './browsingEvents'
import { createCardResolution } from './cardResolution'
import type { Turns } from './contract'
import { conversationChanges, sharedStateEvents } from './conversationEvents'
import { dispatch, type DispatchStep, type EventContext } from './dispatch'
import { finishEvents } from './finishEvents'
import { createHeardText } from './heardText'
import { heartbeatEvents } from './heartbeats'
import { createJoining } from './joining'
import { createOpenTurn } from './openTurn'
import { queueEvents } from './queueEvents'
import { createQueuedPrompts } from './queuedPrompts'
import { isDirectConv, isSubtaskMatch, type OpenView } from './relevance'
import { accountEvents, sideChannelEvents } from './sideChannels'
import { snapshotEvents } from './snapshotEvents'
import { startEvents } from './startEvents'
import { stepEvents } from './stepEvents'
import { subTaskEvents } from './subTaskEvents'
import { tunnelEvents } from './tunnelEvents'
import { createTurnTimer } from './turnTimer'

export function createTovinTurnsModule(workspace: Workspace): Turns {
  const isGenerating = ref(false)
  const chatStatusText = ref('')
  const chatActiveTool = ref<ToolCall | null>(null)
  const openTurn = createOpenTurn(workspace)
  const heardText = createHeardText()
  const answerText = createAnswerText(workspace, heardText.of)
  const queuedPrompts = createQueuedPrompts(workspace, openTurn)

  /**
   * What becomes of an event, in order. Handlers that stand together may come in any order, since an event has one
   * type; what stands between them is done for every event that gets that far.
   */
  const steps: DispatchStep[] = [
    {
      ...browsingEvents(workspace),
      ...conversationChanges(workspace),
      ...subTaskEvents(workspace),
      ...accountEvents(workspace),
    },
    (event, { concernsOpenView }) => workspace.delivery.acknowledgeDeliveries(event, concernsOpenView),
    {
      ...completedEvents(workspace),
      ...sideChannelEvents(workspace),
      ...heartbeatEvents(workspace),
      ...sharedStateEvents(workspace),
    },
    createCardResolution(workspace, openView, heardText.of),
    heardText.hear,
    {
      ...tunnelEvents(workspace),
      ...queueEvents(workspace, queuedPrompts),
      ...startEvents(workspace, openTurn, queuedPrompts),
      ...snapshotEvents(workspace, openTurn, answerText),
      ...stepEvents(workspace, openTurn, answerText),
      ...finishEvents(workspace, openTurn, answerText),
      ...appendingEvents(workspace, openTurn, answerText),
      ...breakOffEvents(workspace, openTurn, answerText),
      ...agentEvents(workspace, openTurn),
    },
    followAnswer,
  ]

  function handleChatEvent(event: ChatEvent) {
    dispatch(event, steps, contextOf(event))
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

  return {
    isGenerating,
    chatStatusText,
    chatActiveTool,
    chatEffort: ref('auto'),
    chatModel: ref('auto'),
    ...createTurnTimer(),
    handleChatEvent,
    contextHeavyWarningByConv: reactive({}),
    ...createActiveTurn(workspace),
    ...createJoining(workspace),
    ...answerText.operations,
  }
}
