import { placedTask, statusTexts } from '@/text/turns/turnStatus'
import { nextTick, toRaw } from 'vue'
import { normalizePromptMatch } from '@/text/prompts/matching'
import { isSentPrompt, untitled } from '@/wire/cards'
import type { ChatMessage, ConversationDetail } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import { bringChatForward } from './chatInFront'
import { askedSince, collapseTranscript, keepMarks } from './collapseTranscript'
import type { Place } from '@/features/projects/contract'
import type { Opened } from '@/features/reading/contract'
import type { Conversations, LoadConversationOptions } from '../contract'
import type { ChangedElsewhere } from '../list/changedElsewhere'
import type { OpenConversation } from './openConversation'
import { undeliveredCards } from './undelivered'

type Neighbours = Pick<
  Workspace,
  | 'catchingUp'
  | 'composer'
  | 'conversations'
  | 'delivery'
  | 'factory'
  | 'projects'
  | 'queue'
  | 'reading'
  | 'running'
  | 'screens'
  | 'server'
  | 'snapshot'
  | 'transcript'
  | 'turns'
  | 'voice'
>

/** One opening of a conversation, from the call to the line at which it is read on. */
interface Load extends Opened {
  /** Counts the loads of this conversation: only the newest may change what is on screen. */
  number: number
  /** What was open when the load began, and where. */
  previous: string | null
  from: Place
  /** When the server was asked, in milliseconds. */
  askedAt: number
  /** The selection has moved to the conversation's project: the list must follow. */
  hasMovedSelection: boolean
  /** When its copy in memory came on screen, or this began to take the place of what stands there. */
  shownAt?: number
}

/**
 * Opens conversations. The view switches before the server is asked, so that a conversation that was open before is
 * there at once; the steps stand in the order in which they have to happen.
 */
export function createLoading(
  workspace: Neighbours,
  view: OpenConversation,
  after: Pick<ChangedElsewhere, 'followMerged' | 'leaveForbidden' | 'leaveRemoved' | 'returnToQuote'> & {
    announceNextPart(number: number): void
  },
): Pick<Conversations, 'loadConversation' | 'showConversation'> {
  const newestLoad = new Map<string, number>()
  const { activeConversationId, messages } = view.cells
  const listed = (id: string) => workspace.conversations.conversations.value.find((one) => one.id === id)

  /** Those under way that lead their reader to where he was. */
  const leading = new Map<string, Promise<boolean>>()

  /** What is read anew by itself waits until such a reader has arrived: he would stop half-way. */
  async function loadConversation(id: string, options: LoadConversationOptions = {}): Promise<boolean> {
    if (options.skipScroll && leading.has(id)) {
      await leading.get(id)
      if (activeConversationId.value !== id) return false
    }
    const arrival = open(id, options)
    if (options.skipScroll) return arrival
    leading.set(id, arrival)
    return arrival.finally(() => leading.get(id) === arrival && leading.delete(id))
  }

  async function open(id: string, options: LoadConversationOptions): Promise<boolean> {
    const load = beginLoad(id, options)
    try {
      comeToChat(load)
      closeWhatBelongsToThePrevious(load)
      savePositionInPrevious(load)
      clearUnreadMarks(load)
      workspace.reading.markRestoringConversationScroll(1200)
      switchView(load)
      workspace.snapshot.restoreReplyDraft(id)
      view.rememberActive()

      const detail = await requestDetail(load)
      if (!detail || !isCurrent(load)) return false
      if (detail.id && detail.id !== id) {
        await after.followMerged(detail)
        return loadConversation(detail.id, options)
      }
      await selectItsProject(load, detail)
      if (!isCurrent(load)) return false

      const [first] = toRaw(messages.value)
      const asked = countSentPrompts()
      const isRunning = workspace.reading.keepLinesWhile(() => showTranscript(load, detail))
      if (!options.preserveReplyDraft) workspace.snapshot.dropForeignReply(id)
      if (isRunning) workspace.turns.followTask(id, placedTask(detail.active_task, detail), statusTexts.answering, true)
      else if (!workspace.running.hasTurnedSince(id, load.askedAt)) workspace.running.endRunning(id)
      syncShellAndComposer()
      if (wasAskedBefore(first, asked)) workspace.reading.showOwnPrompt(true)
      else if (!options.skipScroll && !isBeingRead(load)) workspace.reading.returnToPosition(load, detail)
      markRead(load)
      return true
    } catch (error) {
      console.warn('Sohbet yüklenemedi:', error)
      failed(load)
      return false
    }
  }

  function beginLoad(id: string, options: LoadConversationOptions): Load {
    const number = (newestLoad.get(id) ?? 0) + 1
    newestLoad.set(id, number)
    const position = workspace.reading.lastPositionIn(id)
    const previous = activeConversationId.value
    const from = workspace.projects.placeOf()
    return { id, options, number, previous, from, position, askedAt: Date.now(), hasMovedSelection: false }
  }

  const isCurrent = ({ id, number }: Load) => activeConversationId.value === id && newestLoad.get(id) === number

  function failed(load: Load) {
    if (!isCurrent(load)) return
    view.cells.hasLoadFailed.value = true
    // Until then the title of the conversation before it may have stood here.
    const isNamed = listed(load.id) || load.shownAt || load.previous === load.id
    if (!isNamed) view.cells.activeConversationTitle.value = untitled
  }

  /** What a user has opened over the chat stays there when a load comes by itself, however late. */
  function comeToChat({ options }: Load) {
    if (!options.userTriggered && !options.fromNotification) return
    workspace.screens.switchMainScreen('chat')
    bringChatForward(workspace)
  }

  function closeWhatBelongsToThePrevious({ id, previous, options }: Load) {
    workspace.composer.showQueuedActions.value = false
    // The open one is also fetched again by itself, when an answer ends: whoever is choosing then goes on.
    if (previous !== id && !options.keepMergeMode) workspace.conversations.isMergeMode.value = false
  }

  function savePositionInPrevious({ id, previous }: Pick<Load, 'id' | 'previous'>) {
    if (previous && previous !== id && messages.value.length) workspace.reading.saveSmartScroll(true, false, previous)
  }

  /** The server hears of it when the conversation has really been shown. */
  function clearUnreadMarks({ id }: Load) {
    if (workspace.screens.isChatInSight()) workspace.conversations.clearConversationUnread(id)
  }

  function switchView(load: Load) {
    const { id, previous } = load
    if (id === view.cells.loadedConversationId.value) load.shownAt = Date.now()
    if (previous === id) return view.setNewChatDraft(false)
    const kept = view.recall(id)
    if (kept) {
      view.open({ ...kept, isLoaded: true })
      load.shownAt = Date.now()
      if (!load.options.skipScroll) workspace.reading.returnAtOnce(load)
      workspace.turns.catchUpAnswers(id)
      load.hasMovedSelection = workspace.projects.moveTo(kept)
    } else {
      load.hasMovedSelection = selectListedPlace(id)
      workspace.transcript.visibleMessageLimit.value = 120
      view.open({
        id,
        title: listed(id)?.title || view.cells.activeConversationTitle.value,
        isClosed: Boolean(listed(id)?.is_closed),
        pendingClose: Boolean(listed(id)?.pending_close),
      })
    }
  }

  /** What is asked before a transcript comes, or where none does, goes to the sub-project of its conversation, too. */
  function selectListedPlace(id: string): boolean {
    const { project_id, subproject_id } = listed(id) ?? {}
    return Boolean(project_id) && workspace.projects.moveTo({ projectId: project_id!, subprojectId: subproject_id })
  }

  /** Nobody who has begun to read what was in memory is moved away from it. */
  const isBeingRead = ({ shownAt = Infinity }: Load) => workspace.reading.getLastLocalUserScrollTime() > shownAt

  /**
   * The view began with a prompt that was sent before the transcript came. Older ones stand above it now, and who waits
   * for its answer stays with it, wherever he stopped reading last time. Where there are no more prompts than before, it
   * is the oldest itself that says something else by now.
   */
  function wasAskedBefore(first: ChatMessage | undefined, asked: number): boolean {
    const [oldest] = toRaw(messages.value)
    const isSentHere = isSentPrompt(first) && !first._isHeard
    const saysElse = isSentHere && normalizePromptMatch(first.text) !== normalizePromptMatch(oldest?.text)
    return saysElse && countSentPrompts() > asked
  }

  const countSentPrompts = () => toRaw(messages.value).filter(isSentPrompt).length

  async function requestDetail(load: Load): Promise<ConversationDetail | null> {
    const address = `/api/conversations/${encodeURIComponent(load.id)}`
    const lastEdit = newestEdit()
    const [{ ok, status, body, detail }] = await Promise.all([
      workspace.server.get<ConversationDetail>(address),
      workspace.transcript.prepareMarkdown(),
    ])
    const isOld = ok && body && (hasEndedSince(load, body) || newestEdit() > lastEdit)
    if (isOld) return requestDetail({ ...load, askedAt: Date.now() })
    if (ok && body) return body
    // Its first prompt is still on its way, and all there is of it.
    const isBeginning = status === 404 && !messages.value.length && workspace.delivery.hasPendingDelivery(load.id)
    if (isBeginning) return { id: load.id, title: untitled, messages: [] }
    if (status === 404) view.missing.add(load.id)
    const isShut = (status === 404 || status === 403) && isCurrent(load)
    if (isShut && cameByQuote(load)) await after.returnToQuote(load.id, load.previous, load.from)
    else if (isShut && status === 403) await after.leaveForbidden(load.id, detail)
    else if (isShut && (await after.leaveRemoved(load.id))) return null
    // A spoken draft has led back to the new chat in which it began.
    else if (isShut && load.id === workspace.voice.voiceDraftOriginConvId.value) view.openEmptyChat(load.id)
    else failed(load)
    return null
  }

  const cameByQuote = ({ id, previous, options }: Load) => options.preserveReplyDraft === true && previous !== id

  /** It would bring an answer back to life that came to its end while this was on its way. */
  function hasEndedSince({ id, askedAt }: Load, { is_running }: ConversationDetail): boolean {
    const { hasTurnedSince, runningConversations } = workspace.running
    return Boolean(is_running) && hasTurnedSince(id, askedAt) && !(id in runningConversations.value)
  }

  /** What was asked for before would bring back the words that the prompt had until then. */
  const newestEdit = () => Math.max(0, ...toRaw(messages.value).map(({ _editedAt = 0 }) => _editedAt))

  async function selectItsProject(load: Load, { project_id, subproject_id }: ConversationDetail) {
    if (!project_id) return
    const hasMoved = workspace.projects.moveTo({ projectId: project_id, subprojectId: subproject_id })
    if (hasMoved || load.hasMovedSelection) await workspace.conversations.fetchConversations(false, true)
  }

  /** Answers whether a turn runs. Looks at the plain cards: two thousand are not made reactive for one question. */
  function showTranscript({ id, askedAt }: Load, detail: ConversationDetail): boolean {
    const { queue, running, turns } = workspace
    const entry = running.runningConversations.value[id]
    const isClosed = Boolean(detail.is_closed || listed(id)?.is_closed)
    const task = detail.active_task ?? (entry?.prompt ? { prompt: entry.prompt } : null)
    queue.mergeLoadedQueue(id, { ...detail, is_closed: isClosed }, task, askedAt)
    const stored = collapseTranscript(detail.messages ?? [])
    keepMarks(toRaw(messages.value), stored)
    const unstored = notYetStored(id, askedAt, stored)
    const known = new Set([...stored, ...unstored].map((card) => card.id))
    const cards = [...stored, ...unstored, ...queue.queuedCards().filter((card) => !known.has(card.id))]
    if (detail.next_part_number) after.announceNextPart(detail.next_part_number)
    if (detail.turn_count !== undefined)
      workspace.conversations.updateConversation(id, { turn_count: detail.turn_count, msg_count: detail.turn_count })

    view.apply(
      {
        id,
        title: detail.title || 'Sohbet',
        isClosed: Boolean(detail.is_closed),
        pendingClose: Boolean(detail.pending_close),
        messages: cards,
      },
      { projectId: detail.project_id || 'tovin', subprojectId: detail.subproject_id ?? null, mtime: detail.mtime },
    )
    turns.linkSubTasks()
    turns.catchUpAnswers(id)
    // What else is being written there, sub-tasks write.
    const own = detail.is_running === false ? unstored : cards
    return Boolean(detail.is_running) || own.some((card) => card.isStreaming && !card.parallelConvId)
  }

  function notYetStored(id: string, askedAt: number, stored: ChatMessage[]): ChatMessage[] {
    const { conversations, delivery, queue, server } = workspace
    const queued = new Set(queue.queuedCards().map((card) => card.id))
    const waiting = delivery
      .pendingPromptDeliveries()
      .filter(
        ({ payload }) =>
          conversations.currentIdOf(payload.conversation_id) === id && !queued.has(payload.item_id ?? ''),
      )
    const timeOf = (isoTime?: string) => server.deviceTime(Date.parse(isoTime ?? '') / 1000)
    const shown = toRaw(messages.value)
    const asked = askedSince(askedAt, shown, stored, timeOf)
    return [...new Set([...undeliveredCards(waiting, shown, stored, timeOf), ...asked])]
  }

  function syncShellAndComposer() {
    workspace.catchingUp.syncNativeBackgroundState()
    void nextTick(() => workspace.composer.syncChatTextareaDomWithState())
  }

  function markRead({ id }: Load) {
    const hasBookmark = workspace.reading.heldAtTop(id).bookmark !== null
    if (workspace.screens.isChatInSight() && !hasBookmark) workspace.conversations.markConversationRead(id, true)
  }

  /** For a conversation whose transcript is known to be what is in memory, or empty. */
  function showConversation(id: string, title?: string) {
    const previous = activeConversationId.value
    if (previous === id) return
    selectListedPlace(id)
    savePositionInPrevious({ id, previous })
    workspace.transcript.visibleMessageLimit.value = 120
    view.open({ id, title: listed(id)?.title || untitled, ...view.recall(id), ...(title && { title }), isLoaded: true })
  }

  return { loadConversation, showConversation }
}
