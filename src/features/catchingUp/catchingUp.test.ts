// @vitest-environment happy-dom
import { allCode } from '../../../tests/support/allCode'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { ref, type Ref } from 'vue'
import type { ChatMessage } from '@/wire/conversations'
import type { ServerTask } from '@/wire/tasks'
import type { Workspace } from '@/workspace'
import { isAtRest, mayOpenByItself } from '../conversations/opening/selection'
import { createTovinRunningModule } from '../running/running'
import { createAnswerText } from '../turns/text/answerText'
import { createTurnOnShow } from '../turns/turnOnShow'
import { createTovinCatchingUpModule } from './catchingUp'

const cell = ref as <T>(value: T) => Ref<any>

/** A page that shows a turn of the conversation "c1", on a device whose socket is silent. */
async function page(reply: object | null, change: (workspace: any) => void = () => {}) {
  const workspace = {
    access: { deviceStatus: cell('approved'), deviceId: cell('dev_1'), deviceToken: cell('token_1') },
    composer: { editingQueuedMessage: cell(null) },
    conversations: {
      activeConversationId: cell<string | null>('c1'),
      loadedConversationId: cell('c1'),
      activeConversationTitle: cell('Başlık'),
      isNewChatDraft: cell(false),
      conversations: cell([]),
      unreadConversations: cell({}),
      messages: cell<ChatMessage[]>([
        { id: 'user_1', sender: 'user', text: 'Soru' },
        {
          id: 'tovin_1',
          sender: 'tovin',
          text: '',
          isStreaming: true,
          toolCalls: [{ name: 'grep', state: 'running' }],
        },
      ]),
      loadConversation: vi.fn(),
      updateConversation: vi.fn(),
      mayOpenByItself: (): boolean => mayOpenByItself(all),
      isAtRest: (id: string): boolean => isAtRest(all, id),
      isStatelessOrCatalogConv: () => false,
    },
    delivery: {
      isLineUp: cell(true),
      isChatWsHealthy: vi.fn(() => false),
      isInPromptStartupGraceWindow: vi.fn(() => false),
      isFinishedEventStaleForCurrentTurn: vi.fn(() => false),
    },
    notices: { showOrUpdateResponseNotification: vi.fn(), parallelModalTick: cell(0) },
    projects: {
      projectsList: cell([]),
      selectedProject: cell({ id: 'tovin', name: 'Tovin' }),
      selectedSubproject: cell(null),
    },
    queue: { messageQueue: cell([]) },
    reading: {
      markAwayResponsePromptLock: vi.fn(),
      finalizeStreamingTopLockSpacer: vi.fn(),
      handleStreamingScrollUpdate: vi.fn(),
      heldAtTop: () => ({ prompt: null }),
      isUserActivelyViewingConv: () => true,
      keepLinesWhile: (act: () => unknown) => act(),
    },
    running: {} as Workspace['running'],
    server: { get: vi.fn(async () => ({ ok: reply !== null, body: reply })), deviceTime: (sec: number) => sec * 1000 },
    snapshot: { pendingRefreshRestore: cell(null), readPendingRefreshRestoreSnapshot: () => null },
    turns: {} as Workspace['turns'],
    updates: { isUserWritingPrompt: vi.fn(() => false) },
    voice: { isVoicePromptActive: vi.fn(() => false) },
  }
  const all = workspace as unknown as Workspace
  workspace.running = createTovinRunningModule(all)
  Object.assign(
    workspace.turns,
    createTurnOnShow(
      all,
      createAnswerText(all, () => undefined),
    ),
  )
  workspace.turns.showTurn({ status: 'eski' })
  change(workspace)
  const catchingUp = createTovinCatchingUpModule(all)
  await allCode()
  return { ...workspace, catchingUp }
}

beforeEach(() => {
  localStorage.clear()
  window.TovinUpdater = { syncNativeAuth: vi.fn() }
})
afterEach(() => void delete window.TovinUpdater)

it('asks only when the socket is silent, but always keeps the shell informed', async () => {
  const { catchingUp, server, delivery } = await page({})
  delivery.isChatWsHealthy.mockReturnValue(true)
  expect(await catchingUp.checkActiveChatStatus()).toBe(true)
  expect(server.get).not.toHaveBeenCalled()
  expect(window.TovinUpdater!.syncNativeAuth).toHaveBeenCalledWith('dev_1', 'token_1', 'c1', true, location.origin)
  await catchingUp.checkActiveChatStatus(true)
  expect(server.get).toHaveBeenCalledWith('/api/chat/status?conversation_id=c1')
})

it('says that no answer came, and changes nothing', async () => {
  const { catchingUp, turns } = await page(null)
  expect(await catchingUp.checkActiveChatStatus()).toBe(false)
  expect(turns.isGenerating.value).toBe(true)
})

it.each<[object, ServerTask, string]>([
  [{ tunnel_state: 'waiting', queue_position: 2, queue_total: 3 }, {}, '⏳ Kod Geliştirme Tüneli: Sıra #2 / 3...'],
  [{}, { status: 'tunnel_waiting' }, '⏳ Kod Geliştirme Tüneli: Sıra #1...'],
  [{}, { status: 'thinking' }, 'Düşünce Süreci (Thinking)...'],
  [{}, { current_tool: { name: 'grep', action: 'Aranıyor' } }, 'Çalıştırılıyor: Aranıyor'],
  [{}, {}, 'eski'],
])('shows how far the running turn is: %o %o', async (reply, task, line) => {
  const running = { conversation_id: 'c1', elapsed_seconds: 3, text: 'Yanıt', ...task }
  const { catchingUp, turns, conversations } = await page({
    is_running: true,
    task: running,
    tasks: { c1: running },
    ...reply,
  })
  const ofSubTask = { isStreaming: true, parallelConvId: 'side' }
  conversations.messages.value.push({ id: 'tovin_2', sender: 'tovin', text: '', ...ofSubTask })
  await catchingUp.checkActiveChatStatus()
  expect(turns.chatStatusText.value).toBe(line)
  expect(conversations.messages.value.slice(1).map(({ text }: ChatMessage) => text)).toEqual(['Yanıt', ''])
})

const finished = { conversation_id: 'c1', status: 'done', finished_at: 100, text: 'Yanıt' }

it('ends a turn whose last event was missed, tells of the answer and reads it', async () => {
  const { catchingUp, conversations, notices, turns, running } = await page({ recent_finished: [finished] })
  await catchingUp.checkActiveChatStatus()
  expect(conversations.messages.value[1]).toMatchObject({
    isStreaming: false,
    toolCalls: [{ state: 'DONE' }],
    finished_at_iso: new Date(100_000).toISOString(),
  })
  expect([turns.isGenerating.value, turns.chatStatusText.value]).toEqual([false, ''])
  expect(running.runningConversations.value).toEqual({})
  expect(notices.showOrUpdateResponseNotification).toHaveBeenCalledWith(
    'Soru',
    'user_1',
    'Yanıt',
    expect.objectContaining({ conversationId: 'c1', finishedAt: 100, projectId: 'tovin' }),
  )
  expect(conversations.loadConversation).toHaveBeenCalledWith('c1', { skipScroll: true })
})

it.each<[string, number, object[]]>([
  ['reads what was asked elsewhere while the line was down', 99_000, [['c1', { skipScroll: true }]]],
  ['reads nothing anew that it has heard of', 101_000, []],
])('%s', async (_what, silentSince, loads) => {
  const { catchingUp, conversations } = await page({ last_finished: finished }, ({ conversations: shown, running }) => {
    shown.messages.value = [{ id: 'user_1', sender: 'user', text: 'Soru' }]
    running.endRunning('c1')
  })
  await catchingUp.checkActiveChatStatus(true, silentSince)
  expect(conversations.loadConversation.mock.calls).toEqual(loads)
})

const running = { item_id: 'user_1', started_at: 90 }
const waiting = { id: 'msg_9', text: 'Sonra' }
const wrapped = { ...waiting, text: 'Sonra\n\n<!-- TOVIN_ATTACHMENTS: [] -->' }

it.each<[string, ServerTask, object[], number]>([
  ['a prompt that runs', { item_id: 'user_9', started_at: 100 }, [], 1],
  ['a prompt that waits', { ...running, queued_prompts: [waiting] }, [], 1],
  ['its words', { ...running, queued_prompts: [waiting] }, [{ ...waiting, text: 'Önce' }], 1],
  ['its quote', { ...running, queued_prompts: [waiting] }, [{ ...waiting, reply_to: { id: 's1' } }], 1],
  ['its files', { ...running, queued_prompts: [waiting] }, [{ ...waiting, attachments: [{ url: '/fis.png' }] }], 1],
  ['a prompt that is gone', { ...running, queued_prompts: [] }, [waiting], 1],
  ['but nothing that it shows already', { ...running, started_at: 100, queued_prompts: [wrapped] }, [waiting], 0],
])('reads what another device has changed while the line was down: %s', async (_what, task, known, loads) => {
  const reply = { is_running: true, task: { conversation_id: 'c1', ...task } }
  const { catchingUp, conversations, delivery, server, voice } = await page(
    reply,
    ({ conversations: shown, queue }) => {
      shown.messages.value[1].queueId = 'user_1'
      queue.messageQueue.value = known
    },
  )
  delivery.isChatWsHealthy.mockReturnValue(true)
  server.get.mockResolvedValueOnce({ ok: false, body: null })
  await catchingUp.checkActiveChatStatus(true, 99_000)
  voice.isVoicePromptActive.mockReturnValueOnce(true)
  await catchingUp.checkActiveChatStatus()
  expect(conversations.loadConversation).not.toHaveBeenCalled()
  conversations.loadConversation.mockResolvedValue(true)
  for (const _look of [1, 2, 3]) await catchingUp.checkActiveChatStatus()
  expect(conversations.loadConversation).toHaveBeenCalledTimes(loads)
})

it('waits for what it reads over a slow line, but neither for ever nor after another gap', async () => {
  const { catchingUp, conversations } = await page({ last_finished: finished }, (all) => all.running.endRunning('c1'))
  const ends: ((isRead: boolean) => void)[] = []
  conversations.loadConversation.mockImplementation(() => new Promise((end) => ends.push(end)))
  vi.useFakeTimers()
  async function readingsAfter(seconds: number, silentSince?: number) {
    await vi.advanceTimersByTimeAsync(seconds * 1000)
    void catchingUp.checkActiveChatStatus(true, silentSince)
    await vi.advanceTimersByTimeAsync(0)
    return ends.length
  }
  expect([await readingsAfter(0, 99_000), await readingsAfter(15), await readingsAfter(15, 99_000)]).toEqual([1, 1, 2])
  ends[0]!(false)
  expect(await readingsAfter(15)).toBe(2)
  ends[1]!(false)
  expect([await readingsAfter(15), await readingsAfter(59), await readingsAfter(1)]).toEqual([3, 3, 4])
  vi.useRealTimers()
})

it('reads anew what was answered after a reading had begun, also where the server could not be asked at once', async () => {
  const { catchingUp, conversations, server } = await page({ last_finished: finished }, (all) =>
    all.running.endRunning('c1'),
  )
  const ends: ((isRead: boolean) => void)[] = []
  conversations.loadConversation.mockImplementation(() => new Promise((end) => ends.push(end)))
  const isDone = catchingUp.checkActiveChatStatus(true, 98_000)
  await vi.waitFor(() => expect(ends).toHaveLength(1))
  server.get.mockResolvedValueOnce({ ok: false, body: null })
  await catchingUp.checkActiveChatStatus(true, 99_000)
  ends[0]!(true)
  await isDone
  void catchingUp.checkActiveChatStatus()
  await vi.waitFor(() => expect(ends).toHaveLength(2))
})

it('waits for no other conversation than the one that is open now', async () => {
  const reply = { recent_finished: [finished, { ...finished, conversation_id: 'c2' }] }
  const { catchingUp, conversations } = await page(reply, (all) => all.running.endRunning('c1'))
  conversations.loadConversation.mockImplementation(() => new Promise(() => {}))
  void catchingUp.checkActiveChatStatus(true, 99_000)
  await vi.waitFor(() => expect(conversations.loadConversation).toHaveBeenCalledOnce())
  conversations.activeConversationId.value = conversations.loadedConversationId.value = 'c2'
  void catchingUp.checkActiveChatStatus()
  await vi.waitFor(() => expect(conversations.loadConversation).toHaveBeenLastCalledWith('c2', { skipScroll: true }))
})

it.each<[string, Partial<ServerTask>, (workspace: any) => void]>([
  ['the phone has told of it', {}, () => (window.TovinUpdater!.getLastNativeNotifiedAt = () => 99.95)],
  ['it is another channel’s', { queue_item_id: ' TG_5' }, () => {}],
  ['it was an earlier turn', {}, ({ delivery }) => delivery.isFinishedEventStaleForCurrentTurn.mockReturnValue(true)],
])('raises no notice when %s', async (_why, turn, change) => {
  const { catchingUp, notices, turns } = await page({ last_finished: { ...finished, ...turn } }, change)
  await catchingUp.checkActiveChatStatus()
  expect(notices.showOrUpdateResponseNotification).not.toHaveBeenCalled()
  expect(turns.isGenerating.value).toBe(false)
})

it('leaves a prompt alone that has only just been sent', async () => {
  const { catchingUp, turns } = await page({}, ({ delivery }) =>
    delivery.isInPromptStartupGraceWindow.mockReturnValue(true),
  )
  await catchingUp.checkActiveChatStatus()
  expect(turns.isGenerating.value).toBe(true)
})

it('opens a running turn by itself in an empty chat, unless somebody is writing', async () => {
  const reply = { is_running: true, task: { conversation_id: 'c9' } }
  const empty = ({ conversations }: any) => (conversations.activeConversationId.value = null)
  const idle = await page(reply, empty)
  await idle.catchingUp.checkActiveChatStatus()
  expect(idle.conversations.loadConversation).toHaveBeenCalledWith('c9')

  const busy = await page(reply, empty)
  busy.updates.isUserWritingPrompt.mockReturnValue(true)
  await busy.catchingUp.checkActiveChatStatus()
  expect(busy.conversations.loadConversation).not.toHaveBeenCalled()
})
