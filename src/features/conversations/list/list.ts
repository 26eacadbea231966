import { ref, toRaw } from 'vue'
import { assignChanges, peekById } from '@/platform/largeLists'
import { localStore } from '@/platform/storage'
import type { Conversation } from '@/wire/conversations'
import type { Workspace } from '@/workspace'
import { isPrompt, untitled } from '@/wire/cards'
import type { OutboxEntry } from '@/features/delivery/contract'
import type { Place } from '@/features/projects/contract'
import type { ConversationList } from '../contract'
import { livesIn, newestPromptFirst, promptTime } from './listOrder'
import type { ChangedElsewhere } from './changedElsewhere'
import type { OpenConversation } from '../opening/openConversation'

type Neighbours = Pick<Workspace, 'server' | 'conversations' | 'running' | 'delivery' | 'projects' | 'catchingUp'>

/** The conversations of the selected project: the server's list, joined with what only this page knows. */
export function createConversationList(
  workspace: Neighbours,
  view: OpenConversation,
  joinReadState: (listed: Conversation[]) => void,
  selectByItself: (autoSelectLatest: boolean, preventAutoSelect: boolean) => Promise<void>,
  elsewhere: Pick<ChangedElsewhere, 'followList'>,
): ConversationList {
  const conversations = ref<Conversation[]>([])
  const listState = ref<'loading' | 'ready' | 'failed'>('loading')
  const isMobileSidebarOpen = ref(false)
  let listedProject = ''
  let requests = 0
  let newestApplied = 0

  const { activeConversationId, activeConversationTitle, activeConversationIsClosed, activeConversationPendingClose } =
    view.cells
  const listed = (id: string | null) => peekById(conversations.value, id)

  const selectedPlace = () => workspace.projects.placeOf()

  async function fetchConversations(autoSelectLatest = false, preventAutoSelect = false): Promise<boolean> {
    const request = ++requests
    const place = selectedPlace()
    const asked = { at: Date.now(), onTheWay: workspace.delivery.pendingPromptDeliveries() }
    if (listedProject !== place.projectId) showNothingOf(place)
    // Those of its sub-projects stand among them: whoever has opened one of these finds the others, too.
    const query = new URLSearchParams({ project_id: place.projectId })
    localStore.write('tovin_last_list', String(query))
    const reply = await workspace.server.get<{ conversations?: Conversation[] }>(`/api/conversations?${query}`)
    // An answer that cannot be read is no empty list: a fresh chat would open in place of the last one.
    const { body } = reply
    const ok = reply.ok && body !== null
    const isStillSelected = place.projectId === selectedPlace().projectId
    const isForbidden = reply.status === 403 && isStillSelected
    if (isForbidden) showNothingOf(place)
    if (!ok && isStillSelected && listState.value === 'loading') listState.value = 'failed'
    if (isForbidden) await workspace.projects.leaveForbidden(reply.detail)
    else if (!ok && isStillSelected && autoSelectLatest) await readOpenOne()
    if (!ok || !isStillSelected) return ok
    try {
      if (request > newestApplied) applyList(Array.isArray(body.conversations) ? body.conversations : [], place, asked)
      newestApplied = Math.max(request, newestApplied)
      await selectByItself(autoSelectLatest, preventAutoSelect)
    } catch (error) {
      console.warn('Sohbet arşivi yüklenemedi:', error)
    }
    return true
  }

  /** Without the list, the conversation that stands open can still be read, or say that it cannot. */
  async function readOpenOne() {
    const id = activeConversationId.value
    if (id && id !== view.cells.loadedConversationId.value) await workspace.conversations.loadConversation(id)
  }

  /** The list on show belongs to another project. */
  function showNothingOf({ projectId }: Place) {
    listedProject = projectId
    listState.value = 'loading'
    conversations.value = []
  }

  function applyList(fetched: Conversation[], place: Place, asked: { at: number; onTheWay: OutboxEntry[] }) {
    const known = [openButUnlisted(fetched, place) ?? [], fetched].flat()
    // What has arrived since the list was made does not stand in it either.
    const sent = [...asked.onTheWay, ...workspace.delivery.pendingPromptDeliveries()]
    const all = [...unheardOf(known, place, sent), ...known]
    elsewhere.followList(conversations.value, fetched)
    conversations.value = all.toSorted(newestPromptFirst)
    listState.value = 'ready'
    for (const conversation of conversations.value) followRunningState(conversation, asked.at)
    joinReadState(conversations.value)
    const open = listed(activeConversationId.value)
    if (open) showInHeader(open)
  }

  /** A conversation whose first prompt the server has not listed yet. */
  function openButUnlisted(fetched: Conversation[], place: Place): Conversation | null {
    const id = activeConversationId.value
    const prompts = toRaw(view.cells.messages.value).filter(isPrompt).length
    const isEmpty = !view.cells.messages.value.length
    if (!id || view.cells.isNewChatDraft.value || isEmpty || fetched.some((one) => one.id === id)) return null
    const known = listed(id)
    if (known && livesIn(known, place)) return known
    return {
      ...newEntry(id, place, workspace.server.now() / 1000),
      is_running: workspace.running.runsIn(id),
      title: activeConversationTitle.value || untitled,
      custom_title: isTitledByUser(id),
      msg_count: Math.max(1, prompts),
      turn_count: Math.max(1, prompts),
      is_closed: activeConversationIsClosed.value,
    }
  }

  /** Others whose first prompt has not reached the server: its writer finds it again, and after a reload stays there. */
  function unheardOf(others: Conversation[], place: Place, sent: OutboxEntry[]): Conversation[] {
    const known = new Set(others.map(({ id }) => id))
    return sent.flatMap(({ payload, sentAt }) => {
      const { conversation_id: id, project_id: projectId, subproject_id: subprojectId } = payload
      const begun = listed(id) ?? { ...newEntry(id, { projectId, subprojectId }, sentAt / 1000), title: untitled }
      if (known.has(id) || !livesIn(begun, place)) return []
      known.add(id)
      return begun
    })
  }

  const isTitledByUser = (id: string) => id === activeConversationId.value && view.cells.isTitleTyped.value

  function followRunningState(conversation: Conversation, askedAt: number) {
    const { id } = conversation
    const { delivery, running, catchingUp } = workspace
    if (running.hasTurnedSince(id, askedAt)) conversation.is_running = running.runsIn(id)
    else if (conversation.is_running) running.upsertRunningConversationFromServerTask(id, conversation)
    else if (id in running.runningConversations.value && !delivery.isInPromptStartupGraceWindow(id))
      catchingUp.endUnheard(id)
  }

  const touchConversationPromptTime: ConversationList['touchConversationPromptTime'] = (
    id,
    timestampSec,
    titleIfNew,
    projectId,
    subprojectId,
  ) => {
    if (!id) return
    const time = timestampSec && timestampSec > 0 ? timestampSec : workspace.server.now() / 1000
    const selected = selectedPlace()
    const place = {
      projectId: projectId || selected.projectId,
      subprojectId: subprojectId === undefined ? selected.subprojectId : subprojectId || null,
    }
    const entry = listed(id)
    if (entry) {
      if (time > promptTime(entry)) entry.last_prompt_at = entry.mtime = time
      if (titleIfNew && (!entry.title || entry.title === untitled)) entry.title = titleIfNew
    } else if (place.projectId === selected.projectId) {
      const shownTitle = id === activeConversationId.value ? activeConversationTitle.value : ''
      const title = titleIfNew || shownTitle || untitled
      conversations.value.unshift({ ...newEntry(id, place, time), title, custom_title: isTitledByUser(id) })
    }
    sortConversationsByLastPrompt()
    raiseProject(projectId || entry?.project_id || selected.projectId, time)
  }

  function raiseProject(projectId: string, time: number) {
    const project = workspace.projects.projectsList.value.find(({ id }) => id === projectId)
    if (!project) return
    project.last_prompt_at = Math.max(project.last_prompt_at ?? 0, time)
    workspace.projects.sortProjectsByLastPrompt()
  }

  /** A new order has everybody look at all of them again. */
  function sortConversationsByLastPrompt() {
    const list = toRaw(conversations.value)
    if (list.some((one, place) => place && newestPromptFirst(list[place - 1]!, one) > 0))
      conversations.value = list.toSorted(newestPromptFirst)
  }

  function toggleMobileSidebar() {
    isMobileSidebarOpen.value = !isMobileSidebarOpen.value
    if (isMobileSidebarOpen.value) void fetchConversations()
  }

  function updateConversation(id: string, changes: Partial<Conversation>) {
    const entry = listed(id)
    if (entry) assignChanges(entry, changes)
    if (id === activeConversationId.value) showInHeader(changes)
  }

  function showInHeader(changes: Partial<Conversation>) {
    if (changes.title) activeConversationTitle.value = changes.title
    if ('is_closed' in changes) activeConversationIsClosed.value = Boolean(changes.is_closed)
    if ('pending_close' in changes) activeConversationPendingClose.value = Boolean(changes.pending_close)
  }

  const applyClosing: ConversationList['applyClosing'] = (id, state, record) => {
    const isClosed = state === 'closed'
    const closedAt = isClosed ? record?.closed_at || listed(id)?.closed_at || workspace.server.now() / 1000 : null
    if (closedAt) workspace.conversations.recordLocalClosedAt(id, closedAt)
    else workspace.conversations.clearLocalClosedAt(id)
    const flags = { is_closed: isClosed, pending_close: state === 'closing', closed_at: closedAt, is_vaulted: isClosed }
    updateConversation(id, { ...record, ...flags })
  }

  return {
    conversations,
    listState,
    isMobileSidebarOpen,
    fetchConversations,
    touchConversationPromptTime,
    sortConversationsByLastPrompt,
    toggleMobileSidebar,
    updateConversation,
    applyClosing,
  }
}

const newEntry = (id: string, { projectId, subprojectId }: Place, time: number): Conversation => ({
  id,
  isUnlisted: true,
  project_id: projectId,
  subproject_id: subprojectId,
  msg_count: 1,
  turn_count: 1,
  mtime: time,
  last_prompt_at: time,
  is_closed: false,
})
