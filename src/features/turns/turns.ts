import { reactive, ref } from 'vue'
import type { ChatEvent, ChatEventOf } from '@/wire/events'
import type { ToolCall } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import { createActiveTurn } from './activeTurn'
import { answerCardOf } from './answerCard'
import { createAnswerText } from './answerText'
import type { Turns } from './contract'
import { accountEvents, sideChannelEvents } from './sideChannels'
import { browsingEvents } from './browsingEvents'
import { conversationChanges, sharedStateEvents } from './conversationEvents'
import { heartbeatEvents } from './heartbeats'
import { tunnelEvents } from './tunnelEvents'
import { dispatch, GOES_ON, type DispatchStep, type EventContext, type EventHandlers } from './dispatch'
import { isDirectConv, isSubtaskMatch, type OpenView } from './relevance'
import { createTurnTimer } from './turnTimer'

export function createTovinTurnsModule(workspace: Workspace): Turns {
  const isGenerating = ref(false)
  const chatStatusText = ref('')
  const chatActiveTool = ref<ToolCall | null>(null)

  /**
   * What becomes of an event, in order. Handlers that stand together may come in any order, since an event has one
   * type; what stands between them is done for every event that gets that far.
   */
  const steps: DispatchStep[] = [
    { ...browsingEvents(workspace), ...conversationChanges(workspace), ...accountEvents(workspace) },
    (event, { concernsOpenView }) => workspace.delivery.acknowledgeDeliveries(event, concernsOpenView),
    { ...sideChannelEvents(workspace), ...heartbeatEvents(workspace), ...sharedStateEvents(workspace) },
    resolveCard,
    { ...tunnelEvents(workspace), ...turnEvents() },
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

  function openView(): OpenView {
    const { activeConversationId, messages } = workspace.conversations
    const { runningConversations } = workspace.running
    return {
      activeConversationId: activeConversationId.value,
      messages: messages.value,
      runningConversations: runningConversations.value,
    }
  }

  function resolveCard(event: ChatEvent, context: EventContext) {
    if (!context.concernsOpenView()) return
    context.currentMsg = answerCardOf(event, openView()) ?? null
  }

  /** Keeps the view steady after a step has reached its card. */
  function followAnswer({ type, conversation_id }: ChatEvent) {
    const { getIsRestoringConversationScroll, handleStreamingScrollUpdate } = workspace.reading
    if (type === 'step_update' && !getIsRestoringConversationScroll()) handleStreamingScrollUpdate(conversation_id)
  }

  function turnEvents(): EventHandlers {
    function finish({ currentMsg }: EventContext) {
      if (!currentMsg) return
      currentMsg.isStreaming = false
      isGenerating.value = false
    }
    const done = (event: ChatEventOf<'done' | 'result'>, context: EventContext) => {
      if (context.currentMsg) context.currentMsg.text ||= event.response ?? ''
      finish(context)
    }
    return {
      step_update: ({ text_delta }, { currentMsg }) => {
        if (!currentMsg) return
        currentMsg.text += text_delta ?? ''
        return GOES_ON
      },
      done,
      result: done,
      error: ({ message }, context) => {
        if (context.currentMsg) context.currentMsg.text += `❌ **Hata:** ${message ?? ''}`
        finish(context)
      },
    }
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
    ...createAnswerText(workspace).operations,
  }
}
