import type { Workspace } from '@/workspace'
import type { Project } from '@/wire/projects'

/** Finds projects by what notices and turns call them. */
export function createPlaces(workspace: Pick<Workspace, 'projects'>) {
  const listedProject = (idOrCode: string) =>
    workspace.projects.projectsList.value.find(
      ({ id, code }) => id === idOrCode || code?.toLowerCase() === idOrCode.toLowerCase(),
    )

  /** A project that is not listed may be a new one. */
  async function findProject(idOrCode: string): Promise<Project | undefined> {
    if (!listedProject(idOrCode)) await workspace.projects.fetchProjects()
    return listedProject(idOrCode)
  }

  return { listedProject, findProject }
}

export const subprojectOf = (project: Project, id: string | null) =>
  project.subprojects?.find((subproject) => subproject.id === id) ?? null
