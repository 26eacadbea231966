// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import type { Conversation } from '@/wire/conversations'
import type { QueueItem } from '@/wire/prompts'
import type { ServerTask } from '@/wire/tasks'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'

const now = 1_800_000_000_000

function page(listed: Conversation[] = []) {
  const workspace = createWorkspace(fakeNetwork().network)
  workspace.conversations.conversations.value = listed
  workspace.projects.projectsList.value = [
    { id: 'tovin', name: 'Tovin', icon: '🚀', subprojects: [{ id: 'mobil', name: 'Mobil' }] },
  ]
  return workspace
}

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now })
})
afterEach(() => void vi.useRealTimers())

it.each<[ServerTask, object]>([
  [
    { status: 'tunnel_waiting' },
    { tunnelState: 'waiting', queuePosition: 1, queueTotal: 1, statusText: '⏳ Sohbet Kuyruğu: Sıra #1...' },
  ],
  [{ tunnel_state: 'waiting', queue_position: 2, queue_total: 5 }, { statusText: '⏳ Sohbet Kuyruğu: Sıra #2 / 5...' }],
  [
    { tunnel_state: 'waiting', locked_file: 'a.ts' },
    { statusText: '🔒 Dosya Kilidi Bekliyor (a.ts): Sıra #1', lockedFile: 'a.ts' },
  ],
  [
    { current_tool: { name: 'grep' }, status: 'thinking' },
    { statusText: 'Çalıştırılıyor: grep', queuePosition: 0 },
  ],
  [{ status: 'thinking' }, { statusText: 'Düşünce Süreci (Thinking)...', tunnelState: 'processing' }],
  [{ model: 'auto' }, { model: 'm1', subprojectId: 'mobil', subprojectName: 'Mobil', projectIcon: '🚀' }],
  [{ subproject_id: null }, { subprojectId: null, subprojectName: null }],
  [{ started_at: now / 1000 - 9.5 }, { startedAt: now - 9500 }],
  [{ elapsed_seconds: 3 }, { startedAt: now - 5000 }],
])('takes over a task %j', (task, entry) => {
  const { running } = page()
  running.updateRunning('a', { model: 'm1', subprojectId: 'mobil', startedAt: now - 5000 })
  running.upsertRunningConversationFromServerTask('a', task)
  expect(running.runningConversations.value.a).toMatchObject(entry)
})

const [asked, next] = ['user_1', 'user_2'].map((id) => ({ id, sender: 'user' as const, text: id }))

it.each<ServerTask>([{ started_at: now / 1000 - 3 }, { elapsed_seconds: 3 }])(
  'counts anew, and leaves the old answer as it is, when the next prompt has taken its turn unheard: %j',
  (task) => {
    const { running, conversations, turns } = page()
    conversations.showConversation('a')
    const answer = { id: 'tovin_1', sender: 'tovin' as const, text: 'Eski', isStreaming: true }
    for (const card of [asked!, answer, next!]) conversations.addCard(card)
    running.updateRunning('a', { firstPromptId: asked!.id, startedAt: now - 60_000 })
    expect(turns.chatElapsedSec.value).toBe(60)
    turns.followTask('a', { ...task, item_id: next!.id, text: 'Yeni' })
    expect([turns.chatElapsedSec.value, conversations.messages.value[1]!.text]).toEqual([3, 'Eski'])
    turns.endTurn('a')
  },
)

it('keeps registry and list in step', () => {
  const { running, conversations } = page([{ id: 'a' }, { id: 'b' }, { id: 'c' }])
  running.updateRunning('b', {})
  const shown = () =>
    conversations.conversations.value.map(({ is_running, tunnel_state }) => [is_running, tunnel_state])
  running.applyServerTasks({ a: { tunnel_state: 'waiting', title: 'Plan' } })
  expect(shown()).toEqual([
    [true, 'waiting'],
    [false, 'idle'],
    [undefined, undefined],
  ])
  expect(conversations.conversations.value[0]!.title).toBe('Plan')
  running.moveRunning('a', 'c')
  expect(shown()).toEqual([
    [false, 'idle'],
    [false, 'idle'],
    [true, 'waiting'],
  ])
  expect(running.applyServerTasks({})).toBe(false)
  expect(running.runningConversations.value).toEqual({})
  expect(shown()[2]).toEqual([false, 'idle'])
})

it('lists the open conversation first, then what runs, then what waits', () => {
  const { running, conversations, projects, turns } = page([{ id: 'listed', title: 'Liste' }])
  projects.moveTo({ projectId: projects.projectsList.value[0]!.id })
  conversations.showConversation('open')
  turns.showTurn()
  running.updateRunning('listed', { projectId: 'tovin', startedAt: now })
  running.updateRunning('waits', { projectId: 'pendro', tunnelState: 'waiting', startedAt: now - 1000 })
  running.updateRunning('runs', {
    prompt: 'Düzelt <!-- gizli --> bunu',
    tunnelState: 'processing',
    startedAt: now - 90_000,
    queuedPrompts: [{ id: 'q', text: 'Sonra' } as QueueItem],
    queuedPromptsCount: 3,
  })
  const items = running.activeParallelTasksList.value
  expect(items.map(({ conversationId }) => conversationId)).toEqual(['open', 'listed', 'runs', 'waits'])
  expect(items[2]).toMatchObject({ prompt: 'Düzelt  bunu', elapsedSec: 90, queuedPromptsCount: 3, isSameProject: true })
  expect(items[3]).toMatchObject({
    projectName: 'PENDRO',
    projectIcon: '📁',
    isSameProject: false,
    isRunningNow: false,
  })
  expect(running.activeParallelDisplayLabel.value).toBe('4+3')
  expect(running.currentProjectBackgroundWaitingCount.value).toBe(0)
  expect(running.currentProjectBackgroundRunningCount.value).toBe(1)
  projects.moveTo({ projectId: 'tovin', subprojectId: 'mobil' })
  expect(running.currentProjectBackgroundRunningCount.value).toBe(1)
})

it('tells of prompts that wait in the open conversation while nothing runs', () => {
  const { running, conversations, queue, turns } = page([{ id: 'open', title: 'Ödeme' }])
  conversations.showConversation('open')
  expect(running.waitingOpenConversation.value).toBeNull()
  queue.mergeServerQueue('open', [{ id: 'q', text: 'Sonra' } as QueueItem])
  expect(running.activeParallelDisplayLabel.value).toBe('0+1')
  const waiting = { title: 'Ödeme', prompt: 'Sonra', isRunningNow: false, queuedPromptsCount: 1 }
  expect(running.waitingOpenConversation.value).toMatchObject(waiting)
  turns.showTurn()
  expect(running.waitingOpenConversation.value).toBeNull()
})

it('reads the place in the tunnel back from the status line', () => {
  const { running, turns } = page()
  turns.showTurnStep({ status: '⏳ Kod Geliştirme Tüneli: Sıra #3...' })
  expect([running.activeTunnelQueuePosition.value, running.activeTunnelQueueTotal.value]).toEqual([3, 3])
})
