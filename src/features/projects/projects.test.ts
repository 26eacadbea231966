// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import { createServer } from '@/platform/server'
import type { Conversation } from '@/wire/conversations'
import type { Project } from '@/wire/projects'
import type { Workspace } from '@/workspace'
import { allCode } from '../../../tests/support/allCode'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { createTovinFactoryModule } from '../factory/factory'
import { createTovinToastModule } from '../toast/toast'
import type { RunningTask } from './contract'
import { createProjectOrder } from './order'
import { createTovinProjectsModule } from './projects'

const tovin: Project = { id: 'tovin', name: 'Tovin', last_prompt_at: 10, created_at: 1 }
const pendro: Project = {
  id: 'pendro',
  name: 'Pendro',
  code: 'PNDR',
  path: '/root/projects/pendro',
  last_prompt_at: 30,
  created_at: 1,
  active_conversation_id: 'p1',
  subprojects: [{ id: 'filo', name: 'Filo' }],
}
const tirun: Project = { id: 'tirun', name: 'Tirun', created_at: 2 }

/** The neighbours of the projects, as far as they are asked something. */
async function page(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork({ 'GET /api/projects': { projects: [tirun, tovin, pendro] }, ...routes })
  const rooms = {
    server: createServer(net.network, () => ({ id: '', token: '' })),
    toast: createTovinToastModule(),
    factory: createTovinFactoryModule({ agents: { stepAside: vi.fn() }, insideOf: () => ({}) } as never),
    connections: {},
    cockpit: { fetchCockpitTelemetry: vi.fn() },
    floor: { fitFloorToScreen: vi.fn() },
    reading: { saveSmartScroll: vi.fn() },
    updates: { isUserWritingPrompt: vi.fn(() => false) },
    running: { activeParallelTasksList: ref<RunningTask[]>([]) },
    screens: { activeMainScreen: ref('chat'), switchMainScreen: vi.fn(), tellFloorMap: vi.fn() },
    conversations: {
      activeConversationId: ref<string | null>('c1'),
      messages: ref([{ id: 'm1' }]),
      conversations: ref<Conversation[]>([]),
      isMobileSidebarOpen: ref(true),
      isConvUnread: ({ unread_count }: Conversation) => Boolean(unread_count),
      getConvUnreadCount: ({ unread_count }: Conversation) => unread_count ?? 0,
      cancelMergeMode: vi.fn(),
      resetChatView: vi.fn(),
      fetchConversations: vi.fn(async () => true),
    },
  }
  const workspace = rooms as unknown as Workspace
  const projects = (workspace.projects = createTovinProjectsModule(workspace))
  await allCode()
  return { ...net, ...rooms, projects }
}

beforeEach(() => [localStorage, sessionStorage].forEach((store) => store.clear()))

const ids = (projects: Project[]) => projects.map(({ id }) => id)
const selection = ({ projects }: Awaited<ReturnType<typeof page>>) => [
  projects.selectedProject.value?.id,
  projects.selectedSubproject.value?.id,
]

it.each([
  ['nothing', {}, ['pendro', undefined]],
  [
    'the last conversation’s project',
    { active_conv_project_id: 'tovin', selected_proj_id: 'tirun' },
    ['tovin', undefined],
  ],
  ['a project that is gone', { selected_proj_id: 'old' }, ['pendro', undefined]],
  ['a sub-project', { selected_project_id: 'pendro', selected_subproj_id: 'filo' }, ['pendro', 'filo']],
  ['another project’s sub-project', { selected_proj_id: 'tovin', selected_subproj_id: 'filo' }, ['tovin', undefined]],
])('lists the last used first, and selects by what is stored: %s', async (_what, stored, selected) => {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(`tovin_${key}`, value)
  const all = await page()
  await all.projects.fetchProjects()
  expect(ids(all.projects.projectsList.value)).toEqual(['pendro', 'tovin', 'tirun'])
  expect(selection(all)).toEqual(selected)
})

it('leaves the selection alone while somebody writes, and on a failure', async () => {
  const all = await page()
  await all.projects.fetchProjects()
  localStorage.setItem('tovin_active_conv_project_id', 'tirun')
  all.updates.isUserWritingPrompt.mockReturnValue(true)
  all.routes['GET /api/projects'] = { projects: [tirun, { ...pendro, name: 'Pendro 2' }] }
  await all.projects.fetchProjects()
  expect(all.projects.selectedProject.value).toMatchObject({ id: 'pendro', name: 'Pendro 2' })
  all.routes['GET /api/projects'] = { status: 500, body: {} }
  await all.projects.fetchProjects()
  expect(all.projects.projectsList.value).toHaveLength(2)
})

it('stays in its own project when another tab has gone to another one', async () => {
  const all = await page()
  await all.projects.fetchProjects()
  all.projects.moveTo({ projectId: 'tovin' })
  localStorage.setItem('tovin_active_conv_project_id', 'pendro')
  localStorage.setItem('tovin_selected_subproj_id', 'filo')
  await all.projects.fetchProjects()
  expect(selection(all)).toEqual(['tovin', undefined])
})

it.each([false, true])(
  'goes to a sub-project that another device has added, with words in the field: %s',
  async (isWriting) => {
    const all = await page()
    await all.projects.fetchProjects()
    all.updates.isUserWritingPrompt.mockReturnValue(isWriting)
    all.routes['GET /api/projects'] = { projects: [tovin, { ...pendro, subprojects: [{ id: 'depo', name: 'Depo' }] }] }
    all.projects.moveTo({ projectId: 'pendro', subprojectId: 'depo' })
    // What is asked at once goes there, too.
    expect(all.projects.placeOf()).toEqual({ projectId: 'pendro', subprojectId: 'depo' })
    await vi.waitFor(() => expect(all.projects.selectedSubproject.value?.name).toBe('Depo'))
  },
)

it('drops an answer that a later one has overtaken', async () => {
  let answerFirst: (answer: unknown) => void
  const all = await page({ 'GET /api/projects': () => new Promise((resolve) => (answerFirst = resolve)) })
  const first = all.projects.fetchProjects()
  all.routes['GET /api/projects'] = { projects: [tovin, tirun] }
  await all.projects.fetchProjects()
  answerFirst!({ projects: [tovin] })
  await first
  expect(ids(all.projects.projectsList.value)).toEqual(['tovin', 'tirun'])
})

it('moves the whole workspace to another project', async () => {
  const all = await page()
  const { projects, conversations, screens } = all
  const heard = vi.fn()
  window.addEventListener('tovin:project-changed', (event) => heard((event as CustomEvent).detail.projectId))
  await projects.selectProject(pendro, pendro.subprojects![0])
  expect(selection(all)).toEqual(['pendro', 'filo'])
  expect(all.reading.saveSmartScroll).toHaveBeenCalledWith(true, false, 'c1')
  expect(heard).toHaveBeenCalledWith('pendro')
  expect(screens.tellFloorMap).toHaveBeenCalledWith(expect.objectContaining({ type: 'PROJECT_CHANGED' }))
  expect(screens.switchMainScreen).not.toHaveBeenCalled()
  expect(all.factory.factorySelectedProject.value).toBe('pendro')
  expect(conversations.isMobileSidebarOpen.value).toBe(false)
  expect(conversations.resetChatView).toHaveBeenLastCalledWith(null)
  expect(conversations.fetchConversations).toHaveBeenLastCalledWith(true, false)
  expect({ ...localStorage }).toEqual({
    tovin_active_conv_project_id: 'pendro',
    tovin_selected_proj_id: 'pendro',
    tovin_selected_project_id: 'pendro',
    tovin_selected_subproj_id: 'filo',
    tovin_last_active_screen: 'chat',
  })

  await projects.selectProject(tovin)
  await projects.selectProject(pendro)
  expect(conversations.resetChatView).toHaveBeenLastCalledWith('p1')
  all.running.activeParallelTasksList.value = [{ conversationId: 'p7', projectId: 'pendro' }]
  await projects.selectProject(pendro)
  expect(conversations.resetChatView).toHaveBeenLastCalledWith('p7')
  expect(localStorage.getItem('tovin_selected_subproj_id')).toBeNull()

  await projects.selectProject(pendro, null, true, 'p3')
  expect(conversations.resetChatView).toHaveBeenLastCalledWith('p3')
  expect(screens.switchMainScreen).toHaveBeenCalledWith('chat')
  expect(conversations.fetchConversations).toHaveBeenLastCalledWith(false, true)
})

it('counts what is unread and what runs in a project', async () => {
  const { projects, conversations, running } = await page()
  conversations.conversations.value = [
    { id: 'a', project_id: 'pendro', unread_count: 1 },
    { id: 'b', project_id: 'x', subproject_id: 'filo', unread_count: 5 },
    { id: 'c', project_id: 'x', unread_count: 9 },
  ]
  expect(projects.getProjectUnreadCount({ ...pendro, unread_count: 2 })).toBe(5)
  running.activeParallelTasksList.value = [
    { conversationId: 'a', projectId: ' pndr ' },
    { conversationId: 'b', projectId: 'x', subprojectId: 'FILO' },
    { conversationId: 'c', projectId: 'x' },
  ]
  expect(projects.getProjectRunningTasks(pendro).map((task) => task.conversationId)).toEqual(['a', 'b'])
})

it('reorders while dragging and saves the order once', async () => {
  const { projects, sent, server } = await page({ 'POST /api/projects/reorder': {} })
  await projects.fetchProjects()
  const order = createProjectOrder({ projects, server })
  const drag = { preventDefault() {} } as DragEvent
  order.onProjectDragStart(drag, 0)
  order.onProjectDragOver(drag, 1)
  order.onProjectDragOver(drag, 2)
  order.onProjectDrop(2)
  order.onProjectDragEnd()
  expect(sent('POST /api/projects/reorder').map(({ body }) => body)).toEqual([
    { project_ids: ['tovin', 'tirun', 'pendro'] },
  ])
  order.onProjectDragStart(drag, 1)
  order.onProjectDragEnd()
  expect(sent('POST /api/projects/reorder')).toHaveLength(1)
})

it('creates a project and goes to it', async () => {
  const created = { id: 'deneme', name: 'deneme' }
  const { projects, toast, sent } = await page({ 'POST /api/projects': { project: created } })
  projects.openAddProjectModal()
  projects.projectForm.name = 'deneme'
  projects.onProjectFormNameInput()
  await Promise.all([projects.saveProjectOrSubproject(), projects.saveProjectOrSubproject()])
  expect(sent('POST /api/projects').map(({ body }) => body)).toEqual([
    { name: 'deneme', code: 'DENEM', path: '/root/deneme', icon: '📁', description: '' },
  ])
  expect(projects.selectedProject.value).toEqual(created)
  expect(projects.showProjectModal.value).toBe(false)
  expect(toast.updateGuideToast.value).toBe('✅ "deneme" ana projesi oluşturuldu.')
})

it('creates a sub-project below its project, whatever the id holds', async () => {
  const parent = { ...tovin, id: 'a/b' }
  const { projects, toast, sent } = await page({ 'POST /api/projects/*': { subproject: { id: 's', name: 'ab' } } })
  projects.openAddSubprojectModal(parent)
  projects.projectForm.name = 'ab'
  projects.projectForm.path = '/srv/ab'
  projects.projectForm.pathManuallyEdited = true
  projects.onProjectFormNameInput()
  await projects.saveProjectOrSubproject()
  expect(sent('POST /api/projects/a%2Fb/subprojects')[0]!.body).toMatchObject({ code: 'AB', path: '/srv/ab' })
  expect(projects.selectedSubproject.value?.id).toBe('s')
  expect(toast.updateGuideToast.value).toBe('✅ "ab" alt projesi (Tovin) eklendi.')
})

it('finds a half-written form again, until it is given up', async () => {
  const { projects } = await page()
  projects.openAddProjectModal()
  projects.projectForm.description = 'Yarım'
  projects.showProjectModal.value = false
  projects.openAddProjectModal()
  expect(projects.projectForm.description).toBe('Yarım')
  const next = (await page()).projects
  await next.openAddProjectModal()
  expect(next.projectForm.description).toBe('Yarım')
  projects.dropProjectForm()
  projects.openAddProjectModal()
  expect(projects.projectForm.description).toBe('')
})

it('keeps the form when a project could not be created', async () => {
  const alert = vi.fn()
  vi.stubGlobal('alert', alert)
  const { projects, routes } = await page({ 'POST /api/projects': { status: 409, body: { detail: 'Klasör dolu' } } })
  projects.openAddProjectModal()
  projects.projectForm.name = 'Deneme'
  await projects.saveProjectOrSubproject()
  expect(alert).toHaveBeenLastCalledWith('Proje kaydedilirken hata oluştu: Klasör dolu')
  delete routes['POST /api/projects']
  await projects.saveProjectOrSubproject()
  expect(alert).toHaveBeenLastCalledWith(expect.stringContaining('yine de yapılmış olabilir'))
  expect(projects.showProjectModal.value).toBe(true)
  expect(projects.projectForm.name).toBe('Deneme')
})

it.each([
  ['another project, and leaves the sub-project behind', { projectId: 'tirun' }, true, 'tirun', undefined],
  ['a sub-project', { projectId: 'pendro', subprojectId: 'filo' }, false, 'pendro', 'filo'],
  ['the selected project, and keeps its sub-project', { projectId: 'pendro' }, false, 'pendro', 'filo'],
  ['the project itself', { projectId: 'pendro', subprojectId: null }, false, 'pendro', undefined],
])('selects %s, where the next start begins, too', async (_, place, hasMoved, project, subproject) => {
  const all = await page()
  await all.projects.fetchProjects()
  all.projects.moveTo({ projectId: 'pendro', subprojectId: 'filo' })
  expect(all.projects.moveTo(place)).toBe(hasMoved)
  expect(selection(all)).toEqual([project, subproject])
  const next = await page()
  await next.projects.fetchProjects()
  expect(selection(next)).toEqual([project, subproject])
})
