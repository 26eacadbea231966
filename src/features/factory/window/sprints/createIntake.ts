import { reactive, ref } from 'vue'
import { failureText } from '@/platform/requests/failures'
import { inTime, WORK_MS } from '@/platform/requests/patience'
import type { FactoryFeature, FactoryWorkflow } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { featureIn, type FeatureReply } from './featureReply'

interface Neighbours {
  project: { id: string }
  begin(feature: FactoryFeature): void
  tell(words: string, forMs: number): void
}

/** The form with which a feature begins. It keeps what was typed until the server has taken it. */
export function createIntake({ server }: Pick<Workspace, 'server'>, { project, begin, tell }: Neighbours) {
  const showNewFeatureModal = ref(false)
  /** Going back may happen by mistake, and leaves the words in it. Cancelling throws them away. */
  let draft = emptyForm()
  const newFeatureForm = ref(draft)
  const isSubmitting = ref(false)
  const intakeError = ref('')

  function openForm(form: typeof draft) {
    form.project_id = project.id
    newFeatureForm.value = form
    intakeError.value = ''
    showNewFeatureModal.value = true
  }

  const openNewFeatureDialog = () => openForm(draft)

  function cancelNewFeature() {
    if (newFeatureForm.value === draft) draft = emptyForm()
    showNewFeatureModal.value = false
  }

  function startSprintFromWorkflow(workflow?: FactoryWorkflow) {
    if (!workflow) return
    const { code, name, tagline = '', dept_scope = '', trigger_condition = '' } = workflow
    openForm(emptyForm(`${code}: ${name}`, `${tagline}\nKapsam: ${dept_scope}\nTetikleme Koşulu: ${trigger_condition}`))
  }

  async function submitNewFeature() {
    const form = newFeatureForm.value
    const { project_id, title, description } = form
    if (!title.trim() || isSubmitting.value) return
    isSubmitting.value = true
    intakeError.value = ''
    // Meanwhile another one may be begun.
    const isDraft = form === draft
    if (isDraft) draft = emptyForm()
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
    if (isDraft && newFeatureForm.value === form) draft = form
    const failure = failureText(reply, 'Özellik oluşturulamadı.')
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

const emptyForm = (title = '', description = '') => reactive({ project_id: 'tovin', title, description })
