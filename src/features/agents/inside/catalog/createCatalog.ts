import { computed, reactive, watch } from 'vue'
import { withProgress } from '@/text/agents/department'
import type { Project } from '@/wire/projects'
import type { Workspace } from '@/workspace'
import { factoryProjects, type FactoryProjectMeta } from '@/text/factory/projects'
import { attachAutomationTasksToDepartments, buildFactoryDepartmentsForProject } from './buildDepartments'
import type { ProjectDepartment } from './records'

const withId = <Row extends { id: string }>(rows: Row[], id: string) => rows.find((row) => row.id.toLowerCase() === id)

/** The projects in which the agents work, and the departments of each. What is changed in them lasts as long as the page. */
export function createCatalog({ factory, projects, updates }: Pick<Workspace, 'factory' | 'projects' | 'updates'>) {
  const projectId = computed(() =>
    (factory.factorySelectedProject.value || projects.selectedProject.value?.id || 'tovin').toLowerCase(),
  )
  const runningVersion = () => `Prod • v${updates.currentVersionName.value || '1.1.69'}`

  const factoryProjectsCatalog = computed(() => {
    const own = projects.projectsList.value
    if (!own.length) return factoryProjects
    const shown = own.map(asMeta)
    return [...shown, ...factoryProjects.filter(({ id }) => !withId(shown, id))]
  })

  function asMeta(project: Project): FactoryProjectMeta {
    const known = withId(factoryProjects, project.id.toLowerCase())
    return {
      id: project.id,
      name: project.name,
      icon: project.icon || known?.icon || '📁',
      description: project.description || known?.description || '',
      envStatus:
        project.id === 'tovin'
          ? runningVersion()
          : project.envStatus || known?.envStatus || (project.path ? 'Aktif' : 'Hazır'),
    }
  }

  /** The first one stands in for a project that nobody knows. */
  function metaOf(id: string): FactoryProjectMeta {
    const rows = factoryProjectsCatalog.value
    const meta = withId(rows, id) ?? rows[0]!
    return id === 'tovin' ? { ...meta, envStatus: runningVersion() } : meta
  }
  const activeFactoryProjectMeta = computed(() => metaOf(projectId.value))

  const factoryProjectDeptsMap: Record<string, ProjectDepartment[]> = reactive({})

  /** The departments of a project, to read and to change. They are made when they are first asked for. */
  function departmentsOf(id: string): ProjectDepartment[] {
    if (!factoryProjectDeptsMap[id]) {
      const { name } = withId(factoryProjects, id) ?? activeFactoryProjectMeta.value
      factoryProjectDeptsMap[id] = attachAutomationTasksToDepartments(buildFactoryDepartmentsForProject(name), name)
    }
    return factoryProjectDeptsMap[id]!
  }
  watch(projectId, departmentsOf, { immediate: true, flush: 'sync' })

  const storedDepartments = computed(() => factoryProjectDeptsMap[projectId.value] ?? [])
  const computedFactoryDepartments = computed(() =>
    storedDepartments.value.map((department) => ({
      ...withProgress(department),
      isSample: department.setupSteps.some((step) => step.isSample),
    })),
  )

  return {
    projectId,
    factoryProjectsCatalog,
    activeFactoryProjectMeta,
    metaOf,
    /** As the workspace lists it; the agents have projects that are not there. */
    listedProject: (id: string) => withId(projects.projectsList.value, id),
    departmentsOf,
    storedDepartments,
    computedFactoryDepartments,
    getDeptNameById: (id: string) => withId(computedFactoryDepartments.value, id)?.name ?? id,
  }
}

export type Catalog = ReturnType<typeof createCatalog>
