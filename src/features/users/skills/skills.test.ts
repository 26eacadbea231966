// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createSkills } from './createSkills'

function page(routes: Record<string, unknown> = {}) {
  const net = fakeNetwork(routes)
  const workspace = createWorkspace(net.network)
  return { ...net, ...workspace, skills: workspace.insideOf(createSkills) }
}

it('finds skills by scope and words', () => {
  const { skills, users } = page()
  users.skillsList.value = [
    { name: 'a', scope: 'global', all_scopes: ['workspace', 'global'], description: 'Browser automation' },
    { name: 'b', scope: 'builtin', title: 'İçerik Yazarı' },
  ]
  const found = (scope: string, words: string) => {
    skills.skillScopeFilter.value = scope
    skills.skillSearchQuery.value = words
    return skills.filteredSkills.value.map(({ name }) => name).join(' ')
  }
  expect([found('all', ''), found('workspace', ''), found('global', ''), found('builtin', '')]).toEqual(
    ['a b', 'a', 'a', 'b'], // prettier-ignore
  )
  expect([found('all', ' AUTO '), found('all', 'içerik')]).toEqual(['a', 'b'])
})

it('installs what was found, and stays with it where that is refused', async () => {
  const INSTALL = 'POST /api/skills/install'
  const { routes, skills, toast, users } = page({
    'POST /api/skills/search': { results: [{ package: 'x@y', skill_id: 'y', repo: 'x' }] },
    'GET /api/skills': { skills: [{ name: 'y' }] },
    [INSTALL]: { status: 502, body: { detail: 'Katalog yanıt vermiyor.' } },
  })
  skills.skillsActiveTab.value = 'search'
  skills.onlineSkillsQuery.value = 'y'
  await skills.searchOnlineSkills()
  await skills.installSkill('x@y')
  expect(toast.updateGuideToast.value).toBe('⚠️ Katalog yanıt vermiyor.')
  expect([skills.skillsActiveTab.value, skills.onlineSkillsResults.value.length]).toEqual(['search', 1])
  users.skillsList.value = []
  routes[INSTALL] = { status: 502, text: '<h1>Bad Gateway' }
  await skills.installSkill('x@y')
  expect([toast.updateGuideToast.value, users.skillsList.value]).toEqual([
    expect.stringContaining('yine de yapılmış olabilir'),
    [{ name: 'y' }],
  ])
  routes[INSTALL] = {}
  await skills.installSkill('x@y')
  expect([skills.skillsActiveTab.value, users.skillsList.value]).toEqual(['installed', [{ name: 'y' }]])
})
