import { ownOrigin } from '@/platform/addresses'
import { later, offer } from '@/platform/later'
import { shell } from '@/platform/shell'
import { localStore } from '@/platform/storage'
import { isAnswer } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ServerTask } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { Status } from './contract'
import { finishedTurn, type StatusReply, statusLine } from './reply'

type Neighbours = Pick<
  Workspace,
  | 'access'
  | 'composer'
  | 'conversations'
  | 'delivery'
  | 'notices'
  | 'projects'
  | 'queue'
  | 'reading'
  | 'running'
  | 'server'
  | 'snapshot'
  | 'turns'
  | 'updates'
  | 'voice'
>

export function createTovinStatusModule(workspace: Neighbours): Status {
  const missedTurn = later(async () => (await import('./missedTurn')).createMissedTurn(workspace))
  const { endMissedTurn } = offer(missedTurn, 'endMissedTurn')
  const openId = () => workspace.conversations.activeConversationId.value
  const streamingCards = () => workspace.conversations.messages.value.filter((card) => card.isStreaming)
  /** What happened later than this may have gone unheard, until the server has told of it. */
  let unheardSince = Infinity

  function syncNativeBackgroundState(isExpectingAnswer: boolean | null = null) {
    const { access, queue, running, turns } = workspace
    const conversationId = openId() || localStore.read('tovin_active_conv_id') || ''
    const isWorking =
      isExpectingAnswer ??
      (turns.isGenerating.value ||
        conversationId in running.runningConversations.value ||
        queue.messageQueue.value.length > 0 ||
        streamingCards().length > 0)
    shell.call('syncNativeAuth', [
      access.deviceId.value,
      access.deviceToken.value,
      conversationId,
      isWorking,
      ownOrigin(),
    ])
  }

  async function checkActiveChatStatus(forceHttp = false, silentSince = Infinity): Promise<boolean> {
    if (workspace.access.deviceStatus.value !== 'approved') return true
    syncNativeBackgroundState()
    const since = (unheardSince = Math.min(unheardSince, silentSince))
    if (!forceHttp && since === Infinity && workspace.delivery.isChatWsHealthy()) return true

    const askedFor = openId()
    const query = askedFor ? `?conversation_id=${encodeURIComponent(askedFor)}` : ''
    const { ok, body } = await workspace.server.get<StatusReply>(`/api/chat/status${query}`)
    if (!ok || !body) return false

    for (const [id, task] of Object.entries(body.tasks ?? {}))
      workspace.running.upsertRunningConversationFromServerTask(id, task)
    if (body.is_running && body.task) showRunningTurn(body, body.task)
    if (askedFor && !body.is_running && hasMissedItsEnd(askedFor)) endMissedTurn(askedFor, body)
    else if (askedFor && hasNewsSince(since, askedFor, body)) {
      // It is read when its owner has done, or when the server answers again.
      const isRead =
        isAtRest(askedFor) && (await workspace.conversations.loadConversation(askedFor, { skipScroll: true }))
      if (!isRead) return true
    }
    unheardSince = Infinity
    return true
  }

  /** Something was answered, begun or left waiting while nothing was heard, perhaps by another device. */
  function hasNewsSince(time: number, conversationId: string, reply: StatusReply): boolean {
    if (time === Infinity) return false
    const isLater = (seconds = 0) => workspace.server.deviceTime(seconds) > time
    if (isLater(finishedTurn(reply, conversationId)?.finished_at)) return true
    const { item_id, started_at, queued_prompts = [] } = reply.task ?? {}
    const isShown = streamingCards().some(({ queueId }) => queueId && queueId === item_id)
    const waiting = new Set(workspace.queue.messageQueue.value.map(({ id }) => id))
    return (isLater(started_at) && !isShown) || queued_prompts.some(({ id }) => !waiting.has(id))
  }

  /** Its transcript stands there, and nobody is changing one of its prompts. */
  function isAtRest(conversationId: string): boolean {
    const { composer, conversations, voice } = workspace
    const isShown = openId() === conversationId && conversations.loadedConversationId.value === conversationId
    return isShown && !composer.editingQueuedMessage.value && !voice.isVoicePromptActive()
  }

  function showRunningTurn(reply: StatusReply, task: ServerTask) {
    const { conversations, turns } = workspace
    if (task.conversation_id && mayOpenByItself()) void conversations.loadConversation(task.conversation_id)
    if (!task.conversation_id || task.conversation_id !== openId()) return

    turns.showTurn({
      status: statusLine(reply, task) ?? undefined,
      tool: task.current_tool || undefined,
      startedAt: Date.now() - Math.round(task.elapsed_seconds ?? 0) * 1000,
    })

    const isOwn = (card: ChatMessage) =>
      isAnswer(card) && (!card.parallelConvId || card.parallelConvId === task.conversation_id)
    const answer = streamingCards().findLast(isOwn)
    if (!answer) return
    if (task.text) turns.takeWrittenAnswer(answer, task.text, task.conversation_id)
    if (task.thought) answer.thought = task.thought
    if (task.tool_calls?.length) answer.toolCalls = task.tool_calls
  }

  /** The chat is empty, nothing is about to come back into it, and the owner has begun nothing else. */
  function mayOpenByItself(): boolean {
    const { conversations, snapshot, updates, voice } = workspace
    const isRestoring =
      localStore.read('tovin_active_conv_id') ||
      snapshot.pendingRefreshRestore.value?.conv_id ||
      snapshot.readPendingRefreshRestoreSnapshot()
    return (
      !openId() &&
      !isRestoring &&
      !conversations.isNewChatDraft.value &&
      !voice.isVoicePromptActive() &&
      !updates.isUserWritingPrompt()
    )
  }

  /** The page still shows a turn that the server no longer knows, and not just because it has only now been asked for. */
  const hasMissedItsEnd = (conversationId: string) =>
    (workspace.turns.isGenerating.value || streamingCards().length > 0) &&
    !workspace.delivery.isInPromptStartupGraceWindow(conversationId)

  return { checkActiveChatStatus, syncNativeBackgroundState }
}
