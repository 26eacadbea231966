import { computed, ref } from 'vue'
import type { FactoryWorkflow } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { getInitialWorkflows } from '../seed/workflows'

/** The playbooks: the server's, else those that come with the page. */
export function createPlaybooks({ server }: Pick<Workspace, 'server'>) {
  const coreWorkflows = ref<FactoryWorkflow[]>(getInitialWorkflows())
  const selectedWorkflowId = ref('wf-10')
  const selectedWorkflow = computed(
    () =>
      coreWorkflows.value.find(({ id, code }) => [id, code].includes(selectedWorkflowId.value)) ??
      coreWorkflows.value[0],
  )

  async function fetchCoreWorkflows() {
    const { body } = await server.get<{ ok?: boolean; workflows?: FactoryWorkflow[] }>('/api/factory/workflows')
    if (!body) console.warn('[WORKFLOWS FETCH FALLBACK]')
    if (body?.ok === true && Array.isArray(body.workflows) && body.workflows.length)
      coreWorkflows.value = body.workflows
  }

  return { coreWorkflows, selectedWorkflowId, selectedWorkflow, fetchCoreWorkflows }
}
