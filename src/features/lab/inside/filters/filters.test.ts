import { expect, it } from 'vitest'
import type { DuviVozItem, DuviVozProject } from '@/wire/lab'
import { filterFor, filterReels, type ItemFilter } from './matching'
import { departmentNodes, projectNodes } from './nodes'
import { synergyWith } from './synergy'

const tovin: DuviVozProject = { id: 'tovin', name: 'Tovin', match_terms: ['Çekirdek'] }
const pendro: DuviVozProject = { id: 'pendro', name: 'PENDRO Sipariş' }
const finds: DuviVozItem[] = [
  { id: 'kapi', name: 'kale/kapi', status: 'approved', applied: true, target_projects: ['Tovin (Çekirdek)'] },
  { id: 'iz', name: 'kale/IŞIK', status: 'inbox', target_projects: ['Pendro Sipariş'], cons: ['Yavaş'] },
  { id: 'her', name: 'kale/her', status: 'planned', target_projects: ['Tüm Projeler'], user_note: 'İlk bunu dene' },
]
const open: ItemFilter = { applied: 'all', status: 'all', search: '' }
const ids = (items: DuviVozItem[]) => items.map(({ id }) => id).join(' ')

it.each<[string, Partial<ItemFilter>, string]>([
  ['nothing', {}, 'kapi iz her'],
  ['what is applied', { applied: 'applied' }, 'kapi'],
  ['what waits', { applied: 'pending' }, 'iz her'],
  ['a status', { status: 'planned' }, 'her'],
  ['a project, by its terms or for all', { project: tovin }, 'kapi her'],
  ['a project, by its name', { project: pendro }, 'iz her'],
  ['capital letters with and without dots', { search: ' ışık ' }, 'iz'],
  ['words of the note', { search: 'ilk BUNU' }, 'her'],
  ['words of the risks', { search: 'yavaş' }, 'iz'],
])('filters by %s', (_, filter, expected) => {
  expect(ids(finds.filter(filterFor({ ...open, ...filter })))).toBe(expected)
})

it('gives each find to a role of its station, and opens a new one where it has another', () => {
  const station = { code: 'RES', name: 'Araştırma', sub_roles: [{ id: '1.1', name: '1.1 Tarama' }] }
  const items = [
    { id: 'a', name: 'a' },
    { id: 'b', name: 'b', department_code: 'RES', agent_role: 'Gezgin', applied: true },
    { id: 'c', name: 'c', department_code: 'YOK' },
  ]
  const [research, tirun, ...none] = departmentNodes([station], items)
  expect(research).toMatchObject({ appliedCount: 1, pendingCount: 1 })
  expect(research!.roleBlocks.map((block) => [block.roleName, ids(block.items)])).toEqual([
    ['1.1 Tarama', 'a'],
    ['Gezgin', 'b'],
  ])
  expect([tirun!.code, tirun!.roleBlocks.length, none]).toEqual(['TIRUN_QUANT', 4, []])
})

it('puts a find under each of its projects, on the first branch that takes it', () => {
  const branch = (id: string, dept: string, ...agents: string[]) => ({ id, name: id, dept, agents })
  const sub_branches = [branch('x', 'DEV', '3.1 Başmühendis & Mimari'), branch('y', 'DEV'), branch('z', 'QA')]
  const items = [
    { id: 'both', name: 'n', department_code: 'DEV', target_projects: ['Çekirdek', 'Pendro Sipariş'] },
    { id: 'agent', name: 'n', agent_role: '3.1 Başmühendis', target_projects: ['Çekirdek'] },
    { id: 'rest', name: 'n', target_projects: ['Tüm Projeler'] },
  ]
  const [own, other] = projectNodes([{ ...tovin, sub_branches }, pendro], items)
  expect(own!.branches.map((one) => ids(one.items))).toEqual(['both agent', '', 'rest'])
  expect(other!.branches.map((one) => [one.name, ids(one.items)])).toEqual([['Ana Proje Dalı', 'both']])
})

it.each([
  ['orsa/yelken', 'Yelken ile çalışır', true],
  ['orsa/YELKEN/alt', 'yelken ile çalışır', true],
  ['orsa/yel', 'yel ile çalışır', false],
  ['Önce Plan — sonra kod', 'önce plan kuralıyla', true],
  ['orsa/yelken — rüzgâr', 'yelken ile çalışır', false],
])('knows %s as a peer of what says "%s": %s', (name, compatibility, isPeer) => {
  const [one, other] = [
    { id: '1', name },
    { id: '2', name: 'x/y', compatibility },
  ]
  expect([synergyWith(one)(other), synergyWith(other)(one)]).toEqual([isPeer, isPeer])
  expect([synergyWith(other)(other), synergyWith(null)(one)]).toEqual([false, false])
})

it('finds short videos by their group and their words', () => {
  const reels = [
    { code: 'a', category: 'x', transcript: 'İyi fikir' },
    { code: 'b', category: 'y' },
  ]
  const found = (group: string, search: string) => filterReels(reels, group, search).map(({ code }) => code)
  expect([found('all', ''), found('y', ''), found('all', 'IYI'), found('y', 'iyi')]).toEqual([
    ['a', 'b'],
    ['b'],
    ['a'],
    [],
  ])
})
