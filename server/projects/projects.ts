import type { Project, Subproject } from '../../src/wire/projects.ts'
import type { Company } from '../company.ts'
import firstProjects from './firstProjects.json' with { type: 'json' }

/** What a user says about a new project. The path is a text like the others: nothing is opened with it. */
export interface ProjectForm {
  name: string
  code?: string
  path?: string
  icon?: string
  description?: string
}

type StoredProject = Subproject & { created_at: number; subprojects: Subproject[] }

const letters: Record<string, string> = { ğ: 'g', ü: 'u', ş: 's', ı: 'i', ö: 'o', ç: 'c' }

/** A new id made of the name's plain letters, with a number behind it when it is taken. */
export function idFor(name: string, taken: (id: string) => boolean): string {
  const plain = name.toLocaleLowerCase('tr').replace(/[ğüşıöç]/g, (letter) => letters[letter]!)
  const base = plain.replace(/[^a-z0-9]+/g, '-').replace(/^-|-$/g, '') || 'proje'
  let id = base
  for (let number = 2; taken(id); number++) id = `${base}-${number}`
  return id
}

export function createProjects(company: Pick<Company, 'records' | 'conversations'>) {
  const projects = company.records.shelf<StoredProject>('projects')
  const order = company.records.shelf<string[]>('project_order')

  function plantFirst() {
    if (projects.list().length) return
    const created_at = Date.now() / 1000
    for (const project of firstProjects) projects.put(project.id, { subprojects: [], ...project, created_at })
  }

  /** In the order that the user dragged them into; new ones come last. */
  function list(): Project[] {
    const places = new Map((order.get('all') ?? []).map((id, place) => [id, place]))
    const placeOf = ({ id }: StoredProject) => places.get(id) ?? places.size
    return projects
      .list()
      .toSorted((one, other) => placeOf(one) - placeOf(other))
      .map((project) => ({ ...project, ...activityOf(project.id) }))
  }

  /** Those that are not named keep their places. */
  function reorder(ids: string[]) {
    const named = new Set(ids)
    const next = named.values()
    const all = list().map(({ id }) => (named.has(id) ? next.next().value! : id))
    order.put('all', all)
  }

  function activityOf(projectId: string) {
    const conversations = company.conversations.list(projectId)
    return {
      unread_count: conversations.reduce((sum, { unread_count }) => sum + (unread_count ?? 0), 0),
      active_conversation_id: conversations.find((conversation) => !conversation.is_closed)?.id ?? null,
      last_prompt_at: conversations[0]?.last_prompt_at ?? 0,
    }
  }

  function add(form: ProjectForm): Project {
    const id = idFor(form.name, (taken) => Boolean(projects.get(taken)))
    const project = { ...form, id, created_at: Date.now() / 1000, subprojects: [] }
    projects.put(id, project)
    return project
  }

  function addSub(parentId: string, form: ProjectForm): Subproject | null {
    const parent = projects.get(parentId)
    if (!parent) return null
    const isTaken = (taken: string) => parent.subprojects.some(({ id }) => id === taken)
    const subproject = { icon: parent.icon, ...form, id: `${idFor(`${parentId} ${form.name}`, isTaken)}` }
    projects.put(parentId, { ...parent, subprojects: [...parent.subprojects, subproject] })
    return subproject
  }

  /** The project in whose folder a file lies, the innermost one. */
  function idOfPath(path: string): string | undefined {
    const around = projects.list().flatMap(({ id, path: folder = '' }) => {
      const place = folder.replace(/\/*$/, '/')
      return folder && path.startsWith(place) ? [{ id, depth: place.length }] : []
    })
    return around.toSorted((one, other) => other.depth - one.depth)[0]?.id
  }

  /** How events name the project of a conversation. */
  function describe(projectId: string, subprojectId: string | null) {
    const project = projects.get(projectId)
    const subproject = project?.subprojects.find(({ id }) => id === subprojectId)
    return {
      project_id: projectId,
      project_name: project?.name,
      project_icon: project?.icon,
      subproject_id: subprojectId,
      subproject_name: subproject?.name ?? null,
      subproject_icon: subproject?.icon ?? null,
    }
  }

  return { plantFirst, list, add, addSub, describe, reorder, idOfPath }
}

export type Projects = ReturnType<typeof createProjects>
