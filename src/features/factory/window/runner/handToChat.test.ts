import { expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { Conversation } from '@/wire/conversations'
import type { Project } from '@/wire/projects'
import type { Workspace } from '@/workspace'
import { handToChat } from './handToChat'

const [tovin, pendro] = [
  { id: 'tovin', name: 'Tovin' },
  { id: 'Pendro', name: 'Pendro' },
]
const prompt = { text: 'Başla', projectId: 'tovin', agentName: 'Kutay', taskTitle: 'Fikir Doğrulama' }
const title = 'Kutay: Fikir Doğrulama'

interface Chat {
  listed?: Conversation[]
  open?: string
  isClosed?: boolean
}

function page({ listed = [], open, isClosed = false }: Chat = {}) {
  const steps: string[] = []
  const selectedProject = ref<Project | null>(tovin!)
  const active = ref(open ?? null)
  const rooms = {
    toast: { showGuideToast: vi.fn() },
    screens: { switchMainScreen: vi.fn((id: string) => steps.push(`screen ${id}`)) },
    projects: {
      projectsList: ref([tovin!, pendro!]),
      selectedProject,
      selectProject: vi.fn(async (project: Project) => {
        steps.push(`project ${project.id}`)
        selectedProject.value = project
        active.value = null
      }),
    },
    conversations: {
      conversations: ref(listed),
      messages: ref([]),
      activeConversationId: active,
      loadedConversationId: ref(open ?? null),
      activeConversationIsClosed: ref(isClosed),
      isStatelessOrCatalogConv: (id: string) => id.startsWith('crm-'),
      loadConversation: vi.fn(async (id: string) => steps.push(`load ${id}`)),
    },
    composer: {
      sendPrompt: vi.fn(async ({ conversationId }) => {
        steps.push(`send ${conversationId}`)
        return { outcome: 'sent', detail: '' }
      }),
      takeBack: vi.fn(),
    },
  }
  const hand = (more = {}) => handToChat(rooms as unknown as Workspace, { ...prompt, ...more })
  return { rooms, steps, hand }
}

const conversation = (id: string, more: Partial<Conversation> = {}): Conversation => ({
  id,
  title: 'Sohbet',
  project_id: 'tovin',
  ...more,
})

it.each<[string, Chat, string[]]>([
  [
    'the task’s conversation',
    { listed: [conversation('a'), conversation('b', { title })], open: 'a' },
    ['load b', 'send b'],
  ],
  ['the open one where the task has none', { listed: [conversation('a')], open: 'a' }, ['send a']],
])('brings a task’s prompt into %s', async (_name, chat, expected) => {
  const { hand, steps } = page(chat)
  await hand()
  expect(steps).toEqual(['screen chat', ...expected])
})

it.each<[string, Chat]>([
  ['a customer’s conversation is open', { listed: [conversation('crm-1')], open: 'crm-1' }],
  ['the open one is closed', { listed: [conversation('a')], open: 'a', isClosed: true }],
  ['nothing has been said yet', { open: 'new' }],
  ['the task’s own one is closed', { listed: [conversation('b', { title, is_closed: true })] }],
])('begins a conversation under the task’s name when %s', async (_name, chat) => {
  const { hand, rooms } = page(chat)
  await hand()
  const [begun] = rooms.conversations.conversations.value
  expect(begun).toMatchObject({ title, custom_title: true, project_id: 'tovin' })
  expect(rooms.conversations.loadConversation).not.toHaveBeenCalled()
  expect(rooms.composer.sendPrompt.mock.lastCall![0]).toMatchObject({ conversationId: begun!.id, title })
  await hand()
  expect(rooms.composer.sendPrompt.mock.lastCall![0].conversationId).toBe(begun!.id)
})

it('goes to the factory’s project first', async () => {
  const { hand, steps, rooms } = page({ listed: [conversation('a')], open: 'a' })
  await hand({ projectId: 'pendro' })
  expect(steps.slice(0, 2)).toEqual(['screen chat', 'project Pendro'])
  expect(rooms.composer.sendPrompt.mock.lastCall![0]).toMatchObject({ projectId: 'Pendro', title })
})

it('leaves the screen alone while the factory stays open', async () => {
  const { hand, steps, rooms } = page({ listed: [conversation('a'), conversation('b', { title })], open: 'a' })
  await hand({ isInBackground: true })
  expect(steps).toEqual(['send b'])
  expect(rooms.composer.sendPrompt.mock.lastCall![0].isInBackground).toBe(true)
})

it('gives a refused prompt back', async () => {
  const { hand, rooms } = page()
  rooms.composer.sendPrompt.mockResolvedValueOnce({ outcome: 'refused', detail: 'Olmadı.' })
  await hand()
  expect(rooms.composer.takeBack.mock.lastCall![0]).toMatchObject({ text: 'Başla' })
  expect(rooms.toast.showGuideToast).toHaveBeenCalledWith('Olmadı.')
})
