import { reactive, ref, toRaw } from 'vue'
import type { ChatEvent } from '@/wire/events'
import type { Workspace } from '@/workspace'
import { createActiveTurn } from './cards/activeTurn'
import { agentEvents } from './events/agentEvents'
import { createAnswerText } from './text/answerText'
import { appendingEvents } from './events/appendingEvents'
import { cancelAndErrorEvents, completedEvents } from './events/cancelAndErrorEvents'
import { browsingEvents } from './events/browsingEvents'
import { createCardResolution } from './cards/cardResolution'
import type { Turns } from './contract'
import { conversationChanges, sharedStateEvents } from './events/conversationEvents'
import { dispatch, type DispatchStep, type EventContext } from './events/dispatch'
import { finishEvents } from './events/finishEvents'
import { createHeardText } from './text/heardText'
import { heartbeatEvents } from './events/heartbeats'
import { createJoining } from './cards/joining'
import { createCommonSteps } from './events/commonSteps'
import { queueEvents } from './events/queueEvents'
import { createQueuedPrompts } from './cards/queuedPrompts'
import { isDirectConv, isSubtaskMatch, type OpenView } from './events/relevance'
import { accountEvents, sideChannelEvents } from './events/sideChannels'
import { snapshotEvents } from './events/snapshotEvents'
import { startEvents } from './events/startEvents'
import { stepEvents } from './events/stepEvents'
import { subTaskEvents } from './events/subTaskEvents'
import { tunnelEvents } from './events/tunnelEvents'
import { createTurnOnShow } from './turnOnShow'

export function createTovinTurnsModule(workspace: Workspace): Turns {
  const common = createCommonSteps(workspace)
  const heardText = createHeardText()
  const answerText = createAnswerText(workspace, heardText.of)
  const queuedPrompts = createQueuedPrompts(workspace, common)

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
      ...startEvents(workspace, common, queuedPrompts),
      ...snapshotEvents(workspace, common, answerText),
      ...stepEvents(workspace, common, answerText),
      ...finishEvents(workspace, common, answerText),
      ...appendingEvents(workspace, common, answerText),
      ...cancelAndErrorEvents(workspace, common, answerText),
      ...agentEvents(workspace, common),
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
    ...createTurnOnShow(),
    chatEffort: ref('auto'),
    chatModel: ref('auto'),
    handleChatEvent,
    contextHeavyWarningByConv: reactive({}),
    ...createActiveTurn(workspace),
    ...createJoining(workspace),
    ...answerText.operations,
  }
}
