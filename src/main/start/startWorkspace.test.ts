// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { held } from '../../../tests/support/conversationPage'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { signInNext } from '../../../tests/support/signInNext'
import { localStore, writePlace } from '@/platform/storage'
import { createWorkspace } from '../createWorkspace'

const projects = [
  { id: 'tovin', name: 'Tovin' },
  { id: 'pendro', name: 'Pendro', code: 'PNDR', subprojects: [{ id: 'kasa', name: 'Kasa' }] },
]
const conversations = [
  { id: 'conv_new', title: 'Yeni', project_id: 'pendro', subproject_id: 'kasa', last_prompt_at: 20 },
  { id: 'conv_old', title: 'Eski', project_id: 'pendro', subproject_id: 'kasa', last_prompt_at: 10 },
]

function page(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork({
    'GET /api/projects': { projects },
    'GET /api/conversations': { conversations },
    'GET /api/conversations/*': ({ path }: { path: string }) => ({
      id: path.split('/').pop(),
      project_id: 'pendro',
      subproject_id: 'kasa',
      messages: [],
    }),
    'GET /api/auth/user-session': { authenticated: false },
    ...routes,
  })
  const workspace = createWorkspace(net.network)
  workspace.access.deviceStatus.value = 'approved'
  return { ...net, ...workspace }
}

const place = ({ projects: { selectedProject, selectedSubproject }, conversations: { activeConversationId } }: Page) =>
  [selectedProject.value?.id, selectedSubproject.value?.id, activeConversationId.value].join(' ')
type Page = ReturnType<typeof page>

const keepSnapshot = (snapshot: object, ageMs = 0) =>
  sessionStorage.setItem(
    'tovin_refresh_restore_snapshot',
    JSON.stringify({ timestamp: Date.now() - ageMs, subproject_id: null, scroll_state: null, ...snapshot }),
  )

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  localStorage.setItem('tovin_app_lock_enforced_v2', '1')
  localStorage.setItem('tovin_app_lock_required', '0')
  vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearTimeout', 'clearInterval'] })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  delete window.TovinUpdater
  history.replaceState(null, '', '/')
})

it('comes up in order: who is there, the socket, the projects, the conversations', async () => {
  const started = page()
  await started.start()
  const seen = started.requests.map(({ path }) => path)
  const order = ['/api/auth/user-session', '/api/projects', '/api/conversations'].map((path) => seen.indexOf(path))
  expect(order).toEqual(order.toSorted((a, b) => a - b))
  expect(order).not.toContain(-1)
  await vi.waitFor(() => expect(started.sockets).toHaveLength(1))
})

it('comes up as far as it can without the server', async () => {
  const started = page()
  for (const route of Object.keys(started.routes)) delete started.routes[route]
  await started.start()
  await vi.waitFor(() => expect(started.sockets).toHaveLength(1))
  expect(started.users.isAppSessionLocked.value).toBe(false)
})

it('does not wait for ever for who may sign in', async () => {
  const started = page({ 'GET /api/auth/users': () => new Promise(() => {}) })
  const isUp = started.start()
  await vi.advanceTimersByTimeAsync(4000)
  await isUp
  expect(started.sent('GET /api/conversations')).not.toHaveLength(0)
})

describe('the lock', () => {
  const owner = { authenticated: true }
  const nobody = { authenticated: false }
  const locked = { authenticated: true, project_allowed: false }
  const asStranger = { authenticated: false, project_allowed: false, device_approved: false }
  it.each<[string, { lock: string; token?: string; unlocked?: string; session: object }, boolean, number]>([
    ['shuts a tab that was not unlocked, without asking', { lock: '1', unlocked: '', session: owner }, true, 0],
    ['shuts out who may not open the project', { lock: '1', session: locked }, true, 1],
    ['lets the owner in', { lock: '1', session: owner }, false, 1],
    ['shuts nobody out while it is off', { lock: '0', token: '', session: nobody }, false, 1],
    ['shuts out also then whose sign-in has ended', { lock: '0', session: nobody }, true, 1],
    ['counts nothing that was said before the device was let in', { lock: '1', session: asStranger }, false, 1],
    ['takes no gateway for the server', { lock: '0', session: { status: 401, body: nobody } }, false, 1],
  ])('%s', async (_, { lock, token = 't', unlocked = '1', session }, isLocked, questions) => {
    localStorage.setItem('tovin_app_lock_required', lock)
    localStorage.setItem('tovin_user_auth_token', token)
    localStorage.setItem('tovin_current_user_account', JSON.stringify({ id: 'usr_orvel', username: 'orvel' }))
    sessionStorage.setItem('tovin_session_unlocked', unlocked)
    const started = page({ 'GET /api/auth/user-session': session })
    await started.start()
    expect(started.users.isAppSessionLocked.value).toBe(isLocked)
    expect(started.sent('GET /api/auth/user-session')).toHaveLength(questions)
    expect(started.users.userLoginError.value !== '').toBe(isLocked && questions > 0)
  })
})

it('begins anew for whom the server names, where nothing here says whose the sign-in is', async () => {
  vi.spyOn(location, 'reload').mockImplementation(() => {})
  localStorage.setItem('tovin_user_auth_token', 'of talvia')
  sessionStorage.setItem('tovin_session_unlocked', '1')
  const user = { id: 'usr_talvia', username: 'talvia', pin: '••' }
  const session = { 'GET /api/auth/user-session': { authenticated: true, user } }
  await page(session).start()
  await vi.waitFor(() => expect(location.reload).toHaveBeenCalled())
  const { users } = page(session)
  expect(users.pageOwner).toEqual({ id: 'usr_talvia', username: 'talvia' })
  expect(users.isAppSessionLocked.value).toBe(false)
})

it.each(['', '1'])(
  'leaves to whom the server names what lies here, not to the next one (unlocked: "%s")',
  async (isOpen) => {
    localStorage.setItem('tovin_user_auth_token', 'of orvel')
    localStorage.setItem('tovin_app_lock_required', '1')
    sessionStorage.setItem('tovin_session_unlocked', isOpen)
    localStorage.setItem('tovin_active_conv_id', 'conv_old')
    const user = { id: 'usr_orvel', username: 'orvel' }
    await page({ 'GET /api/auth/user-session': { authenticated: true, user } }).start()
    signInNext('ada')
    expect(localStore.read('tovin_active_conv_id')).toBeNull()
  },
)

it('locks nobody out who has signed in while the server was asked about somebody else', async () => {
  localStorage.setItem('tovin_app_lock_required', '1')
  localStorage.setItem('tovin_user_auth_token', 'old')
  sessionStorage.setItem('tovin_session_unlocked', '1')
  const session = held({ authenticated: false })
  const { sent, start, users } = page({ 'GET /api/auth/user-session': session.answer })
  const isUp = start()
  await vi.waitFor(() => expect(sent('GET /api/auth/user-session')).toHaveLength(1))
  localStorage.setItem('tovin_user_auth_token', 'new')
  session.release()
  await isUp
  expect(users.isAppSessionLocked.value).toBe(false)
})

describe('the owner comes back', () => {
  it('to what was on screen before the reload', async () => {
    keepSnapshot({ conv_id: 'conv_old', project_id: 'pendro', subproject_id: 'kasa' })
    const started = page()
    await started.start()
    expect(place(started)).toBe('pendro kasa conv_old')
  })

  it('to the last conversation, whose project only the server knows', async () => {
    localStorage.setItem('tovin_active_conv_id', 'conv_old')
    const started = page()
    await started.start()
    expect(place(started)).toBe('pendro kasa conv_old')
  })

  it('at once, so that a prompt written while the server is asked goes there', async () => {
    localStorage.setItem('tovin_active_conv_id', 'conv_old')
    localStorage.setItem('tovin_active_conv_project_id', 'pendro')
    const started = page()
    const isUp = started.start()
    expect(started.conversations.activeConversationId.value).toBe('conv_old')
    expect(started.projects.placeOf()).toEqual({ projectId: 'pendro', subprojectId: null })
    await isUp
  })

  it('to the conversation of this tab while another one starts, too', async () => {
    localStorage.setItem('tovin_active_conv_id', 'conv_new')
    localStorage.setItem('tovin_active_conv_project_id', 'tovin')
    sessionStorage.setItem('tovin_active_conv_id', 'conv_old')
    sessionStorage.setItem('tovin_active_conv_project_id', 'pendro')
    const started = page()
    await started.start()
    expect(place(started)).toBe('pendro kasa conv_old')
  })

  it.each<[string, object, string]>([
    ['to where his conversation was merged', { id: 'conv_old', project_id: 'pendro', messages: [] }, 'conv_old'],
    ['to no other conversation than the deleted one that his words were meant for', { status: 404 }, ''],
  ])('%s while no page was open', async (_, reply, opened) => {
    localStorage.setItem('tovin_active_conv_id', 'conv_gone')
    const started = page({ 'GET /api/conversations/conv_gone': reply })
    started.composer.inputPrompt.value = 'Yarım'
    await started.start()
    const { activeConversationId, isNewChatDraft } = started.conversations
    expect(isNewChatDraft.value ? '' : activeConversationId.value).toBe(opened)
    expect(started.composer.inputPrompt.value).toBe('Yarım')
  })

  it('also when the list of conversations cannot be read', async () => {
    localStorage.setItem('tovin_active_conv_id', 'conv_old')
    const started = page({ 'GET /api/conversations': () => ({ status: 500, body: {} }) })
    await started.start()
    expect(started.conversations.loadedConversationId.value).toBe('conv_old')
  })

  it.each<[string, (started: Page) => void, boolean]>([
    ['of this tab', () => sessionStorage.setItem('tovin_active_conv_id', 'conv_draft'), true],
    ["of the phone's app, which has forgotten its tab", () => (window.TovinUpdater = {}), true],
    ['whose draft he has here, too', ({ voice }) => (voice.voiceDraftOriginConvId.value = 'conv_draft'), true],
    ['but to one of its own in another tab', () => {}, false],
  ])('to the new chat %s, in which nothing was asked yet', async (_, remember, isSame) => {
    localStorage.setItem('tovin_is_new_chat_draft', '1')
    localStorage.setItem('tovin_active_conv_id', 'conv_draft')
    const started = page()
    remember(started)
    await started.start()
    const { activeConversationId, isNewChatDraft } = started.conversations
    expect(activeConversationId.value === 'conv_draft').toBe(isSame)
    // A reload must not lead into the other tab's either.
    expect(sessionStorage.getItem('tovin_active_conv_id')).toBe(activeConversationId.value)
    expect(isNewChatDraft.value).toBe(true)
  })

  it('to the title that he has given to a new chat', async () => {
    const { conversations: chats } = page()
    chats.startNewChat()
    chats.openRenameModal({ id: '', title: 'Ödeme' })
    await chats.submitRename()
    const started = page()
    await started.start()
    const { activeConversationTitle, isTitleTyped, startNewChat } = started.conversations
    expect([activeConversationTitle.value, isTitleTyped.value]).toEqual(['Ödeme', true])
    startNewChat()
    expect(page().conversations.activeConversationTitle.value).toBe('Yeni Sohbet')
  })

  it('to a new chat in which something was asked meanwhile', async () => {
    writePlace('tovin_is_new_chat_draft', '1')
    writePlace('tovin_active_conv_id', 'conv_old')
    const started = page()
    await started.start()
    expect(place(started)).toBe('pendro kasa conv_old')
    expect(started.conversations.isNewChatDraft.value).toBe(false)
  })

  it('not again to a new chat that he has left since the reload', async () => {
    keepSnapshot({ conv_id: 'conv_draft', project_id: 'tovin', is_new_chat_draft: true })
    await page().start()
    writePlace('tovin_active_conv_id', 'conv_old')
    writePlace('tovin_active_conv_project_id', 'pendro')
    const listed = ({ query }: { query: URLSearchParams }) => ({
      conversations: query.get('project_id') === 'pendro' ? conversations : [],
    })
    const started = page({ 'GET /api/conversations': listed })
    await started.start()
    expect(place(started)).toBe('pendro kasa conv_old')
  })

  it('not to a snapshot that is older than three minutes', async () => {
    localStorage.setItem('tovin_active_conv_id', 'conv_new')
    keepSnapshot({ conv_id: 'conv_old', project_id: 'pendro' }, 181_000)
    const started = page()
    await started.start()
    expect(place(started)).toBe('pendro kasa conv_new')
  })
})

describe('a notice that opened the page', () => {
  it.each<[string, (started: Page) => void]>([
    ['kept by the tab', () => sessionStorage.setItem('tovin_notif_target', 'pndr::::::conv_old')],
    ['kept by the shell', () => (window.TovinUpdater = { getPendingNotificationTarget: () => ' pndr::::::conv_old ' })],
    [
      'tapped while the device waited',
      ({ access, notices }) => {
        access.deviceStatus.value = 'pending'
        notices.startNotices()
        window.onNotificationMessageFocus!({ project_id: 'PNDR', conv_id: 'conv_old' })
        access.deviceStatus.value = 'approved'
      },
    ],
  ])('leads to its conversation: %s', async (_, arrive) => {
    localStorage.setItem('tovin_active_conv_id', 'conv_new')
    localStorage.setItem('tovin_active_conv_project_id', 'pendro')
    localStorage.setItem('tovin_last_active_screen', 'radar')
    const started = page()
    arrive(started)
    await started.start()
    expect(place(started)).toBe('pendro kasa conv_old')
    expect(started.screens.activeMainScreen.value).toBe('chat')
    expect(started.sent('GET /api/conversations/conv_old')).toHaveLength(1)
    expect(started.sent('GET /api/conversations/conv_new')).toHaveLength(0)
    // A reload comes back to where its owner is by then.
    expect(sessionStorage.getItem('tovin_notif_target')).toBeNull()
  })
})
