import { reactive, ref } from 'vue'
import { inTime, WORK_MS } from '@/platform/requests/patience'
import type { FactoryFeature, FactoryWorkflow } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { featureIn, type FeatureReply } from './featureReply'

type Form = ReturnType<typeof emptyForm>

/**
 * Forms that were begun and not sent, each under the project and the playbook it began from. Going back may happen by
 * mistake, and leaves the words in them. Cancelling throws them away.
 */
export type IntakeDrafts = Map<string, Form>

const WITHOUT_PLAYBOOK = ''

interface Neighbours {
  project: { id: string }
  drafts: IntakeDrafts
  begin(feature: FactoryFeature): void
  whyNot(reply: FeatureReply, otherwise: string): string
  tell(words: string, forMs: number): void
}

/** The form with which a feature begins. It keeps what was typed until the server has taken it. */
export function createIntake(
  { server }: Pick<Workspace, 'server'>,
  { project, drafts, begin, whyNot, tell }: Neighbours,
) {
  const showNewFeatureModal = ref(false)
  let origin = ''
  const newFeatureForm = ref(emptyForm(project.id))
  const isSubmitting = ref(false)
  const intakeError = ref('')

  function openForm(playbook: string, title = '', description = '') {
    origin = `${project.id} ${playbook}`
    const form = drafts.get(origin) ?? emptyForm(project.id, title, description)
    drafts.set(origin, form)
    newFeatureForm.value = form
    intakeError.value = ''
    showNewFeatureModal.value = true
  }

  const openNewFeatureDialog = () => openForm(WITHOUT_PLAYBOOK)

  function cancelNewFeature() {
    drafts.delete(origin)
    showNewFeatureModal.value = false
  }

  function startSprintFromWorkflow(workflow?: FactoryWorkflow) {
    if (!workflow) return
    const { code, name, tagline = '', dept_scope = '', trigger_condition = '' } = workflow
    const description = `${tagline}\nKapsam: ${dept_scope}\nTetikleme Koşulu: ${trigger_condition}`
    openForm(code, `${code}: ${name}`, description)
  }

  async function submitNewFeature() {
    const form = newFeatureForm.value
    const { project_id, title, description } = form
    if (!title.trim() || isSubmitting.value) return
    isSubmitting.value = true
    intakeError.value = ''
    // Meanwhile another one may be begun.
    const from = origin
    drafts.delete(from)
    const reply: FeatureReply = await server.post(
      '/api/factory/feature-create',
      {
        project_id,
        title: title.trim(),
        description: description.trim() || 'Yeni özellik isterleri ve kapsamı.',
      },
      inTime(WORK_MS),
    )
    isSubmitting.value = false
    const feature = featureIn(reply, '[FEATURE CREATE ERR]')
    // The dialog may have been closed since, and opened again for another feature.
    const isOnShow = showNewFeatureModal.value && newFeatureForm.value === form
    if (feature) {
      if (isOnShow) showNewFeatureModal.value = false
      return begin(feature)
    }
    if (!drafts.has(from)) drafts.set(from, form)
    const failure = whyNot(reply, 'Özellik oluşturulamadı.')
    if (isOnShow) intakeError.value = failure
    else tell(`⚠️ ${title.trim()}: ${failure}`, 6000)
  }

  return {
    showNewFeatureModal,
    newFeatureForm,
    isSubmitting,
    intakeError,
    openNewFeatureDialog,
    cancelNewFeature,
    startSprintFromWorkflow,
    submitNewFeature,
  }
}

const emptyForm = (project_id: string, title = '', description = '') => reactive({ project_id, title, description })
