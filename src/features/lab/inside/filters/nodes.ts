import type { DuviVozItem, DuviVozProject, DuviVozStation, ProjectBranch } from '@/wire/lab'
import { isForAllProjects, isNamedFor, stationOf } from './matching'
import { tirunStation } from './tirunStation'

export interface RoleBlock {
  roleName: string
  roleDesc: string
  items: DuviVozItem[]
}

interface Counts {
  appliedCount: number
  pendingCount: number
}

export interface DepartmentNode extends DuviVozStation, Counts {
  roleBlocks: RoleBlock[]
}

export interface ProjectNode extends DuviVozProject, Counts {
  branches: (ProjectBranch & { items: DuviVozItem[] })[]
}

/** The company's own project: what is meant for all projects stands there. */
const rootProject = 'tovin'
/** Agents are known by the beginning of their name; what follows may be worded differently. */
const AGENT_LETTERS = 12

function countsOf(items: readonly DuviVozItem[]): Counts {
  const appliedCount = items.filter(({ applied }) => applied).length
  return { appliedCount, pendingCount: items.length - appliedCount }
}

/** The factory's stations, with the finds that each of its roles looks after. */
export function departmentNodes(stations: readonly DuviVozStation[], items: readonly DuviVozItem[]): DepartmentNode[] {
  return [...stations, tirunStation].map((station) => {
    const own = items.filter((item) => stationOf(item) === station.code)
    return { ...station, ...countsOf(own), roleBlocks: roleBlocks(station, own) }
  })
}

function roleBlocks({ sub_roles = [] }: DuviVozStation, items: readonly DuviVozItem[]): RoleBlock[] {
  const blocks: RoleBlock[] = sub_roles.map(({ name, desc = '' }) => ({ roleName: name, roleDesc: desc, items: [] }))
  const firstRole = sub_roles[0]?.name ?? 'Genel İstasyon Ajanı'
  for (const item of items) {
    const roleName = item.agent_role || firstRole
    let block = blocks.find((one) => one.roleName === roleName)
    if (!block) blocks.push((block = { roleName, roleDesc: '', items: [] }))
    block.items.push(item)
  }
  return blocks
}

/** The company's projects. A find stands under each project that it is meant for, on one branch. */
export function projectNodes(projects: readonly DuviVozProject[], items: readonly DuviVozItem[]): ProjectNode[] {
  return projects.map((project) => {
    const isNamed = isNamedFor(project)
    const isMeant = (item: DuviVozItem) => isNamed(item) || (project.id === rootProject && isForAllProjects(item))
    const own = items.filter(isMeant)
    const branches = branchesOf(project).map((branch) => ({ ...branch, items: [] as DuviVozItem[] }))
    for (const item of own) (branches.find((branch) => takes(branch, item)) ?? branches.at(-1)!).items.push(item)
    return { ...project, ...countsOf(own), branches }
  })
}

const branchesOf = ({ id, sub_branches }: DuviVozProject): ProjectBranch[] =>
  sub_branches?.length
    ? sub_branches
    : [{ id: `${id}-main`, name: 'Ana Proje Dalı', dept: 'DEV', agents: ['3.1 Başmühendis & Mimari Orkestratör'] }]

const takes = ({ dept, agents }: ProjectBranch, item: DuviVozItem) =>
  stationOf(item) === dept ||
  (agents ?? []).some((agent) => item.agent_role?.includes(agent.slice(0, AGENT_LETTERS)) ?? false)
