/*
 * Holds the state behind the workflow catalogue: the chosen stream, the search, the open detail
 * with its job, and the unfolded tasks. The visible list is computed from the stream, the search
 * and a project filter that the metro map owns, so changing one of them is enough to refresh it.
 * Handing a workflow over goes through the workspace's composer, while running one only shows an
 * alert.
 */
import { computed, ref, shallowRef } from 'vue'
import type { Workspace } from '@/workspace'
import { createFolds } from '../folds'
import { createMetroMap } from '../metro/createMetroMap'
import { masterWorkflows } from './masterWorkflows'
import type { MasterWorkflow, WorkflowJob } from './workflow'
import { getWorkflowProjectName, isProjectSpecificWorkflow } from './workflowProjects'

/** A workflow as the catalogue has it, or as somebody outside wrote it: without agents, jobs or a trigger. */
export type AnyWorkflow = Pick<MasterWorkflow, 'code' | 'name'> & Partial<MasterWorkflow>

/** The workflows of the company, by stream, project and search. */
export function createWorkflowLibrary(workspace: Pick<Workspace, 'composer' | 'insideOf'>) {
  const { selectedWorkflowProjectFilter } = workspace.insideOf(createMetroMap)
  // The window gets the catalogue itself; replacing masterWorkflowsData later does not change what
  // stands there.
  window.MASTER_WORKFLOWS_DATA = masterWorkflows
  // Shallow, so the lists below refresh when the whole array is replaced, not when something
  // inside it changes.
  const masterWorkflowsData = shallowRef(masterWorkflows)
  const activeMasterStreamId = ref('M1')
  const workflowSearchQuery = ref('')
  const selectedWorkflow = shallowRef<AnyWorkflow | null>(null)
  const selectedWorkflowJob = shallowRef<WorkflowJob | null>(null)
  const isWorkflowDetailOpen = ref(false)
  // Folds are kept by task code alone, so they outlast a change of workflow, and a code that two
  // workflows share is open in both.
  const tasks = createFolds<string>()

  // An unknown stream id falls back to the first stream; the result is undefined only if there are
  // no streams.
  const activeMasterStream = computed(
    () => masterWorkflowsData.value.find(({ id }) => id === activeMasterStreamId.value) ?? masterWorkflowsData.value[0],
  )
  const filteredWorkflows = computed(() => {
    // Lowered once here, because tellsOf lowers only the texts and expects a query in lower case.
    const query = workflowSearchQuery.value.trim().toLowerCase()
    const project = selectedWorkflowProjectFilter.value || 'all'
    return (activeMasterStream.value?.workflows ?? []).filter(
      (workflow) => belongsTo(workflow, project) && tellsOf(workflow, query),
    )
  })

  function openWorkflowDetail(workflow: AnyWorkflow, job?: WorkflowJob) {
    selectedWorkflow.value = workflow
    // A job passed in comes first, then the workflow's first job, then null, so no job of the
    // previous workflow stays selected.
    selectedWorkflowJob.value = job ?? workflow.jobs?.[0] ?? null
    isWorkflowDetailOpen.value = true
  }

  function selectWorkflowJob(job: WorkflowJob) {
    selectedWorkflowJob.value = job
  }

  /** Hands a workflow to the agent who leads it. */
  function assignTaskFromWorkflow(workflow: AnyWorkflow, job = selectedWorkflowJob.value) {
    isWorkflowDetailOpen.value = false
    // Cuts the role off the first agent: "Kutay (Lider)" gives "Kutay". An empty name falls back
    // as well as a missing one.
    const lead = workflow.assigned_agents?.[0]?.split('(')[0]!.trim() || 'Kutay'
    void workspace.composer.preparePrompt(
      `@${lead} [${workflow.code} - ${workflow.name}] ${job?.name ?? ''} iş akışını başlat: `,
    )
  }

  function runWorkflowSimulated({ code, name, assigned_agents, trigger_condition = '' }: AnyWorkflow) {
    // Only a missing list gets the fallback; an empty one gives an empty text.
    const agents = assigned_agents?.join(', ') ?? 'Uzman Ajanlar'
    alert(
      `⚡ İş Akışı Devreye Alındı:\n\n[${code} - ${name}]\nOrkestratör: ${agents}\nTetikleyici: ${trigger_condition}\n\nİlgili işler deterministik sırayla arka planda işletilmeye başlandı.`,
    )
  }

  return {
    masterWorkflowsData,
    activeMasterStreamId,
    activeMasterStream,
    workflowSearchQuery,
    filteredWorkflows,
    selectedWorkflow,
    selectedWorkflowJob,
    isWorkflowDetailOpen,
    expandedWorkflowTaskCodes: tasks.flags,
    isProjectSpecificWorkflow,
    getWorkflowProjectName,
    openWorkflowDetail,
    selectWorkflowJob,
    toggleWorkflowTaskDetails: tasks.toggle,
    isWorkflowTaskExpanded: tasks.isOpen,
    assignTaskFromWorkflow,
    runWorkflowSimulated,
  }
}

/** Every project also uses the core system's workflows. */
function belongsTo(workflow: MasterWorkflow, project: string) {
  // Despite its name, the check yields the owning project or something falsy. For wf-29 that is
  // pendro, so the workflow shows under "all" and "pendro". No project is called core_only, so
  // that filter leaves just the workflows without an owner.
  const owner = isProjectSpecificWorkflow(workflow)
  return project === 'all' || !owner || owner === project
}

/**
 * An empty query matches everything. Fields that an outside workflow lacks are skipped.
 */
function tellsOf({ code, name, tagline, trigger_condition, assigned_agents = [] }: AnyWorkflow, query: string) {
  const texts = [code, name, tagline, trigger_condition, ...assigned_agents]
  return !query || texts.some((text) => text?.toLowerCase().includes(query))
}
