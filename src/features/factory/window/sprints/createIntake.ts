import { ref } from 'vue'
import { failureText } from '@/platform/failures'
import type { FactoryFeature, FactoryWorkflow } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { featureIn, type FeatureReply } from './featureReply'

interface Surroundings {
  project: { id: string }
  begin(feature: FactoryFeature): void
}

/** The form with which a feature begins. It keeps what was typed until the server has taken it. */
export function createIntake({ server }: Pick<Workspace, 'server'>, { project, begin }: Surroundings) {
  const showNewFeatureModal = ref(false)
  const newFeatureForm = ref({ project_id: 'tovin', title: '', description: '' })
  const isSubmitting = ref(false)
  const intakeError = ref('')

  function openForm(title = '', description = '') {
    newFeatureForm.value = { project_id: project.id, title, description }
    intakeError.value = ''
    showNewFeatureModal.value = true
  }

  function startSprintFromWorkflow(workflow?: FactoryWorkflow) {
    if (!workflow) return
    const { code, name, tagline = '', dept_scope = '', trigger_condition = '' } = workflow
    openForm(`${code}: ${name}`, `${tagline}\nKapsam: ${dept_scope}\nTetikleme Koşulu: ${trigger_condition}`)
  }

  async function submitNewFeature() {
    const { project_id, title, description } = newFeatureForm.value
    if (!title.trim() || isSubmitting.value) return
    isSubmitting.value = true
    intakeError.value = ''
    const reply: FeatureReply = await server.post('/api/factory/feature-create', {
      project_id,
      title: title.trim(),
      description: description.trim() || 'Yeni özellik isterleri ve kapsamı.',
    })
    isSubmitting.value = false
    const feature = featureIn(reply, '[FEATURE CREATE ERR]')
    if (!feature) return void (intakeError.value = failureText(reply, 'Özellik oluşturulamadı.'))
    showNewFeatureModal.value = false
    begin(feature)
  }

  return {
    showNewFeatureModal,
    newFeatureForm,
    isSubmitting,
    intakeError,
    openNewFeatureDialog: () => openForm(),
    startSprintFromWorkflow,
    submitNewFeature,
  }
}
