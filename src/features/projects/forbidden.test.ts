// @vitest-environment happy-dom
import { beforeEach, expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { allCode } from '../../../tests/support/allCode'
import { fakeNetwork, type SeenRequest } from '../../../tests/support/fakeNetwork'

const reason = 'Bu projeye erişim yetkiniz yok.'
/** The newest prompt is in one that is not his. */
const all = ['pendro', 'holvet', 'tovin'].map((id, place) => ({
  id,
  name: id.toUpperCase(),
  last_prompt_at: 9 - place,
}))

async function page(his: string[], listed = all) {
  const net = fakeNetwork({
    'GET /api/projects': () => ({ projects: listed }),
    'GET /api/conversations': ({ query }: SeenRequest) =>
      his.includes(query.get('project_id')!) ? { conversations: [] } : { status: 403, body: { detail: reason } },
  })
  const workspace = createWorkspace(net.network)
  await allCode()
  const { conversations, projects, toast } = workspace
  const seen = () => [projects.selectedProject.value?.id, projects.hasNoProject.value, toast.updateGuideToast.value]
  await projects.fetchProjects()
  await conversations.fetchConversations(true)
  return { ...workspace, routes: net.routes, seen }
}

beforeEach(() => [localStorage, sessionStorage].forEach((store) => store.clear()))

it.each<[string, string[], typeof all, unknown[]]>([
  ['opens his own at once', ['pendro'], all, ['pendro', false, '']],
  ['leads on to the first that is his', ['tovin'], all, ['tovin', false, `${reason} "TOVIN" açıldı.`]],
  ['says that there is none', [], all, ['tovin', true, '']],
  ['says so also where the list is empty', [], [], [undefined, true, '']],
])('%s', async (_, his, listed, outcome) => {
  const { seen } = await page(his, listed)
  expect(seen()).toEqual(outcome)
})

it('leaves one that is taken away, with what was read there, and comes back when one is given', async () => {
  const his = ['pendro']
  const { conversations, projects, seen } = await page(his)
  conversations.addCard({ id: 'u1', sender: 'user', text: 'Maaşlar' })
  his.pop()
  await conversations.fetchConversations()
  expect([projects.hasNoProject.value, conversations.messages.value]).toEqual([true, []])
  his.push('holvet')
  projects.moveTo({ projectId: 'holvet' })
  await projects.lookForProject()
  expect(seen().slice(0, 2)).toEqual(['holvet', false])
})

it('comes back to where he was, also when it is given back while he looks', async () => {
  const his = ['tovin']
  const listed = [...all]
  const { conversations, projects, routes, seen } = await page(his, listed)
  his.length = listed.length = 0
  await conversations.fetchConversations()
  const giveBack = () => [his.push('tovin', 'pendro'), listed.push(...all)]
  const answer = routes['GET /api/conversations'] as (request: SeenRequest) => unknown
  routes['GET /api/conversations'] = (request: SeenRequest) => {
    const reply = answer(request)
    if (!listed.length) giveBack()
    return reply
  }
  await projects.lookForProject()
  if (!listed.length) giveBack()
  await projects.lookForProject()
  expect(seen().slice(0, 2)).toEqual(['tovin', false])
})
