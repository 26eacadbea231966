import { researchStation, type DuviVozGroup, type DuviVozItem, type DuviVozProject, type DuviVozReel } from '@/wire/lab'
import { folded, foldedTogether } from '@/text/folded'

export type AppliedFilter = 'all' | 'pending' | 'applied'

export interface ItemFilter {
  applied: AppliedFilter
  status: string
  /** The project that is chosen; without one every find passes. */
  project?: DuviVozProject
  search: string
}

const allProjects = folded('Tüm Projeler')

export const stationOf = ({ department_code }: DuviVozItem) => department_code || researchStation

/** Meant for the project by one of the terms by which it is known. */
export function isNamedFor(project: DuviVozProject) {
  const terms = (project.match_terms?.length ? project.match_terms : [project.name]).map(folded)
  return (item: DuviVozItem) => {
    const targets = foldedTogether(item.target_projects ?? [])
    return terms.some((term) => targets.includes(term))
  }
}

export const isForAllProjects = (item: DuviVozItem) => foldedTogether(item.target_projects ?? []).includes(allProjects)

/** Tells which finds pass. */
export function filterFor({ applied, status, project, search }: ItemFilter): (item: DuviVozItem) => boolean {
  const isMeant = project ? isNamedFor(project) : () => true
  const words = folded(search.trim())
  return (item) =>
    (applied === 'all' || (applied === 'applied') === Boolean(item.applied)) &&
    (status === 'all' || item.status === status) &&
    (isMeant(item) || isForAllProjects(item)) &&
    (!words || wordsOf(item).includes(words))
}

const wordsOf = (item: DuviVozItem) =>
  foldedTogether([
    item.name,
    item.type,
    item.department_code,
    item.agent_role,
    item.ai_proposal,
    item.use_case,
    item.compatibility,
    item.source,
    item.user_note,
    ...(item.target_projects ?? []),
    ...(item.pros ?? []),
    ...(item.cons ?? []),
  ])

export function filterReels(reels: readonly DuviVozReel[], groupId: DuviVozGroup['id'], search: string) {
  const words = folded(search.trim())
  return reels.filter(
    ({ category, code, transcript, username }) =>
      (groupId === 'all' || category === groupId) &&
      (!words || foldedTogether([username, code, transcript, category]).includes(words)),
  )
}
