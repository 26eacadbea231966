import { statusTexts, taskLine, tunnelLine } from '@/text/turns/turnStatus'
import { computed, reactive, ref, toRaw } from 'vue'
import { endTools } from '@/text/turns/toolCalls'
import { isSyntheticToolText } from '@/text/turns/toolStatus'
import { bearsId, belongsToSubTask, isPrompt, isStreamingAnswer, promptBefore } from '@/wire/cards'
import type { ChatMessage } from '@/wire/conversations'
import type { ServerTask, ToolCall } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import type { AnswerText } from './text/answerText'
import { raiseBaseline } from './text/replayGuard'
import { replaceThoughts } from './text/thoughts'
import { hasJoined } from './cards/joining'
import { findSubTasks, isPromptOf } from './cards/subTasks'
import type { Ending, TurnOnShow } from './contract'
import { createTurnTimer } from './turnTimer'

type Neighbours = Pick<Workspace, 'connections' | 'conversations' | 'delivery' | 'reading' | 'running' | 'turns'>

/**
 * The turn of the open conversation. Whether one runs stands in the registry of running turns; what it does at this
 * moment, for how long, and the state of its answer's card follow from there.
 */
export function createTurnOnShow(workspace: Neighbours, answerText: AnswerText): TurnOnShow {
  const openId = () => workspace.conversations.activeConversationId.value
  const cards = () => workspace.conversations.messages.value
  const isGenerating = computed(() => workspace.running.runsIn(openId()))
  const chatStatusText = ref('')
  const chatActiveTool = ref<ToolCall | null>(null)
  const { chatElapsedSec, startChatTimer, stopChatTimer } = createTurnTimer(() => workspace.delivery.isLineUp.value)

  const followRegistry: TurnOnShow['followRegistry'] = (hasEnded = false) => {
    const turn = workspace.running.turnIn(openId())
    stopChatTimer()
    if (!turn) return showTurnStep({ status: '', tool: null })
    startChatTimer(turn.startedAt)
    if (hasEnded) return showTurnStep({ status: statusTexts.othersGoOn })
    showTurnStep({ status: turn.statusText || statusTexts.answering, tool: turn.activeTool ?? null })
  }

  const linkSubTasks: TurnOnShow['linkSubTasks'] = () => {
    const { runningConversations, updateRunning } = workspace.running
    const id = openId()
    if (!id) return false
    for (const [parallelConvId, answer] of findSubTasks(toRaw(cards()), id, runningConversations.value))
      Object.assign(reactive(answer), { isParallel: true, parallelConvId, parentConvId: id })
    const written = toRaw(cards()).filter(isStreamingAnswer)
    const beside = written.flatMap((card) => (belongsToSubTask(card, id) ? card.parallelConvId! : []))
    const isOver = (turnId: string) => !(turnId in runningConversations.value)
    for (const subTaskId of beside)
      if (!isOver(subTaskId)) updateRunning(subTaskId, { parentConversationId: id, isParallelSubtask: true })
    const own = written.filter((card) => (card.db_task_id || card.dbTaskId) && !belongsToSubTask(card, id))
    const isOneLeft = own.length > (isOver(id) ? 0 : 1) && !workspace.conversations.isStatelessOrCatalogConv(id)
    // One whose account has run out may go on under another, as long as its owner is asked about that.
    return (isOneLeft && !workspace.connections.showQuotaSwitchModal.value) || beside.some(isOver)
  }

  const showTurn: TurnOnShow['showTurn'] = ({ startedAt, ...step } = {}) => {
    const id = openId()
    if (id && !isGenerating.value) workspace.running.updateRunning(id, { startedAt: Date.now() })
    startChatTimer(startedAt)
    showTurnStep(step)
  }

  const showTurnStep: TurnOnShow['showTurnStep'] = ({ status, tool }) => {
    if (status !== undefined) chatStatusText.value = status
    if (tool !== undefined) chatActiveTool.value = tool
  }

  const followTask: TurnOnShow['followTask'] = (id, task, otherwise, isStored = false) => {
    const { conversations, running } = workspace
    running.upsertRunningConversationFromServerTask(id, task)
    if (id === openId()) {
      const status = taskLine(task, tunnelLine)
      const tool = status === undefined ? undefined : (task.current_tool ?? null)
      showTurn({ status: status ?? otherwise, tool, startedAt: running.runningConversations.value[id]!.startedAt })
    }
    if (id === openId() && !isStored) beginUnheard(id, task)
    const card = answerOf(id)
    if (!card) return
    if (isStored) nameTurn(card, task)
    raiseBaseline(card, task.baseline_step_max, !conversations.isStatelessOrCatalogConv(id))
    if (task.text && !isSyntheticToolText(task.text)) answerText.mergeWritten(card, task.text, id)
    if (task.thought) replaceThoughts(card, task.thought)
    if (card.isStreaming && task.tool_calls?.length) card.toolCalls = task.tool_calls
  }

  /** A turn is called by the id that its prompt had where it was written. The transcript may have given it another. */
  function nameTurn(answer: ChatMessage, { queue_item_id }: ServerTask) {
    const prompt = promptBefore(cards(), answer)
    if (prompt && !answer.queueId) prompt.queueId = answer.queueId = queue_item_id
  }

  /**
   * If no card bears the id of the prompt that runs, another device has asked it. What is still being written before it
   * came to its end unheard, unless the server has only now been asked for that, or answers several at once.
   */
  function beginUnheard(id: string, { queue_item_id, prompt }: ServerTask) {
    const { conversations, delivery, turns } = workspace
    if (!queue_item_id || delivery.isInPromptStartupGraceWindow(id) || conversations.isStatelessOrCatalogConv(id))
      return
    const asked = cards().findIndex((one) => isPrompt(one) && bearsId(one, queue_item_id))
    const before = asked < 0 ? cards() : cards().slice(0, asked)
    const left = before.filter((one) => isStreamingAnswer(one) && isWrittenIn(id, one))
    const turn = workspace.running.runningConversations.value[id]
    const goesOn =
      asked < 0 &&
      left.some((one) => {
        const own = promptBefore(cards(), one)
        // The turn may be called by what joined it last. Where nobody has named an answer yet, its prompt's words tell.
        return hasJoined(own, prompt ?? '') || (!one.queueId && isPromptOf(turn, own))
      })
    if (!left.length || goesOn) return
    for (const one of left) endAnswer(one, {}, id)
    turns.ensureActiveTurnInMessages(prompt, queue_item_id, id)
  }

  /** The card was written by the turn of this conversation, which may be the open one or that of a sub-task. */
  const isWrittenIn = (id: string, one: ChatMessage) =>
    id === openId() ? !belongsToSubTask(one, id) : one.parallelConvId === id

  /** The card that the running turn writes. */
  function answerOf(id: string): ChatMessage | undefined {
    // The server may still be at one that was stopped here, though the next prompt is there already.
    const answers = cards().filter((one) => (isStreamingAnswer(one) || one._stoppedWith) && isWrittenIn(id, one))
    const turn = workspace.running.runningConversations.value[id]
    const asked = cards().findIndex((one) => isPrompt(one) && bearsId(one, turn?.firstPromptId))
    // A sub-task of which this device has not heard yet may be writing the newest one. A prompt that has taken its turn
    // unheard has no answer here yet.
    return (
      answers.findLast((one) => bearsId(promptBefore(cards(), one), turn?.firstPromptId)) ??
      answers.findLast((one) => isPromptOf(turn, promptBefore(cards(), one))) ??
      answers.findLast((one) => isStreamingAnswer(one) && cards().indexOf(one) > asked)
    )
  }

  const endTurn: TurnOnShow['endTurn'] = (id, { card, ...ending } = {}) => {
    const isOwn = (one: ChatMessage) => isStreamingAnswer(one) && isWrittenIn(id, one)
    const answers = card ? [card] : cards().filter(isOwn)
    const isNews = answers.some(isStreamingAnswer)
    for (const one of answers) {
      endAnswer(one, ending, id, chatElapsedSec.value)
      workspace.reading.finalizeStreamingTopLockSpacer(openId())
    }
    if (id !== openId()) endLeftAnswers(id, ending)
    // Where prompts run without context, another one may be answered in the same conversation.
    if (!cards().some(isOwn)) workspace.running.endRunning(id)
    else if (isNews) showTurnStep({ status: statusTexts.othersGoOn })
  }

  /** Whoever comes back finds them ended, also before the transcript comes, or without a line. */
  function endLeftAnswers(id: string, ending: Ending) {
    const left = workspace.conversations.keptCards(id)
    for (const card of left.filter((one) => isStreamingAnswer(one) && !belongsToSubTask(one, id))) {
      if (ending.answer && !isSyntheticToolText(ending.answer))
        Object.assign(card, { text: ending.answer, _replayGuardBuf: '' })
      endAnswer(card, ending, id)
    }
  }

  /** The card gets no more: what was held back stands in it, and nothing in it runs on. */
  function endAnswer(card: ChatMessage, ending: Ending, id: string, seconds = 0) {
    const { tools = 'DONE', lastWords, finishedAt, isAhead } = ending
    answerText.settle(card, id)
    card.isStreaming = card.isRecovering = false
    endTools(card, tools)
    card.finished_at_iso = finishedAt || new Date().toISOString()
    card.duration = seconds || card.duration
    // An answer that went on after an earlier end says it once.
    if (lastWords && !card.text.includes(lastWords)) card.text += `\n\n${lastWords}`
    card._stoppedWith = isAhead ? lastWords : undefined
  }

  return {
    isGenerating,
    chatStatusText,
    chatActiveTool,
    chatElapsedSec,
    followRegistry,
    linkSubTasks,
    showTurn,
    showTurnStep,
    followTask,
    endTurn,
  }
}
