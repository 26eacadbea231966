import { createWorkspace } from '@/main/createWorkspace'
import type { Locks } from '@/platform/locks'
import type { Conversation, ConversationDetail } from '@/wire/conversations'
import { fakeNetwork } from './fakeNetwork'

const projects = [
  { id: 'tovin', name: 'Tovin', subprojects: [{ id: 'mobil', name: 'Mobil' }] },
  { id: 'pendro', name: 'Pendro', subprojects: [] },
]

/** A workspace whose lock is open, on a server that knows the given conversations. */
export function pageWith(listed: Conversation[], details: Partial<ConversationDetail>[] = []) {
  const net = fakeNetwork({
    'GET /api/conversations': { conversations: listed },
    'POST /api/conversations/*': {},
    ...Object.fromEntries(
      details.map((detail) => [`GET /api/conversations/${detail.id}`, { messages: [], ...detail }]),
    ),
  })
  const workspace = createWorkspace(net.network)
  workspace.users.isAppSessionLocked.value = false
  workspace.projects.projectsList.value = projects
  workspace.projects.moveTo({ projectId: projects[0]!.id })
  return { ...net, ...workspace }
}

/** Lets a reply wait until the test releases it. */
export function held<T>(body: T) {
  let release!: () => void
  const gate = new Promise<void>((resolve) => (release = resolve))
  return { answer: async () => (await gate, body), release }
}

/** The pages of a test follow each other: none keeps from the next one what it looked after. */
export function endEachPage() {
  const request: Locks['request'] = async (_name, _options, act) => act({})
  Object.defineProperty(navigator, 'locks', { value: { request }, configurable: true })
}
