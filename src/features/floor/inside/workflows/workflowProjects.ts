import type { MasterWorkflow } from './workflow'

/** Goes before what a workflow says of itself. */
export const PROJECT_SPECIFIC_WORKFLOW_MAP: Record<string, string> = {
  'wf-29': 'pendro',
  'wf-30': 'kuloterin',
  'wf-18': 'tirun',
  'wf-21': 'tirun',
  'wf-24': 'yorun',
  'wf-31': 'qelmarin-fintech',
  'wf-20': 'halcovalabs',
}

const coreProjects = ['', 'tovin', 'core', 'general']

/** What a project's id may contain, and how the project is then called. */
const names: [trace: string, name: string][] = [
  ['pendr', 'Pendro'],
  ['oterin', 'KuloTerin'],
  ['tirun', 'Tovin.Tirun'],
  ['yorun', 'Tovin Yorun'],
  ['qel', 'Qelfora'],
  ['fintech', 'Qelfora'],
  ['halcova', 'Halcova'],
]

type Owned = Partial<Pick<MasterWorkflow, 'id' | 'project_id'>> & { project?: string }

/** The venture's project to which a workflow belongs; null for one of the core system. */
export function isProjectSpecificWorkflow(workflow?: Owned | null): string | null {
  const listed = PROJECT_SPECIFIC_WORKFLOW_MAP[workflow?.id?.toLowerCase() ?? '']
  if (listed) return listed
  const own = (workflow?.project_id || workflow?.project || '').toLowerCase()
  return coreProjects.includes(own) ? null : own
}

export function getWorkflowProjectName(workflow?: Owned | null): string {
  const project = isProjectSpecificWorkflow(workflow)
  if (!project) return 'Genel'
  return names.find(([trace]) => project.includes(trace))?.[1] ?? project.toUpperCase()
}
