import { computed, reactive, ref } from 'vue'
import { orderFailureText } from '@/platform/requests/orderFailure'
import { inTime, WORK_MS } from '@/platform/requests/patience'
import { keptForm } from '@/ui/fields/keptForm'
import type { FactoryFeature, FactoryWorkflow } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { featureIn, type FeatureReply } from './featureReply'

type Form = ReturnType<typeof emptyForm>

/**
 * Forms that were begun and that the server has not taken. Going back may happen by mistake, and leaves the words in
 * them, also in one that is on its way; so does the end of the page. Cancelling throws them away.
 */
export function createIntakeDrafts() {
  const kept = keptForm('tovin_new_project_features', () => ({ forms: [] as Form[] }))
  // Nobody has heard what became of those that were on their way when their page ended.
  for (const form of kept.value.forms)
    if (form.isOnItsWay) Object.assign(form, { isOnItsWay: false, failure: orderFailureText(unanswered, '') })
  return computed({ get: () => kept.value.forms, set: (forms) => (kept.value = { forms }) })
}
const unanswered = { status: 0, detail: '' }

const WITHOUT_PLAYBOOK = ''

interface Neighbours {
  project: { id: string }
  drafts: ReturnType<typeof createIntakeDrafts>
  begin(feature: FactoryFeature, isOnShow: boolean): void
  whyNot(reply: FeatureReply, otherwise: string): string
  tell(words: string, forMs: number): void
}

/** The form with which a feature begins. It keeps what was typed until the server has taken it. */
export function createIntake(
  { server }: Pick<Workspace, 'server'>,
  { project, drafts, begin, whyNot, tell }: Neighbours,
) {
  const isOpen = ref(false)
  const newFeatureForm = ref(emptyForm(project.id, WITHOUT_PLAYBOOK))
  /** Once its form is taken, the dialog is over, also in a window that was opened since. */
  const showNewFeatureModal = computed({
    get: () => isOpen.value && drafts.value.includes(newFeatureForm.value),
    set: (isShown) => {
      isOpen.value = isShown
      if (!isShown) Object.assign(newFeatureForm.value, { failure: '', news: '' })
    },
  })

  function openForm(playbook: string, title = '', description = '') {
    const isBegun = (form: Form) => form.begunIn === project.id && form.playbook === playbook
    if (!drafts.value.some(isBegun)) drafts.value.push(emptyForm(project.id, playbook, title, description))
    newFeatureForm.value = drafts.value.find(isBegun)!
    isOpen.value = true
  }

  const openNewFeatureDialog = () => openForm(WITHOUT_PLAYBOOK)

  function cancelNewFeature() {
    letGo(newFeatureForm.value)
    isOpen.value = false
  }

  const letGo = (form: Form) => (drafts.value = drafts.value.filter((one) => one !== form))

  function startSprintFromWorkflow(workflow?: FactoryWorkflow) {
    if (!workflow) return
    const { code, name, tagline = '', dept_scope = '', trigger_condition = '' } = workflow
    const description = `${tagline}\nKapsam: ${dept_scope}\nTetikleme Koşulu: ${trigger_condition}`
    openForm(code, `${code}: ${name}`, description)
  }

  async function submitNewFeature() {
    const form = newFeatureForm.value
    const { project_id, title, description } = form
    if (!title.trim() || form.isOnItsWay) return
    Object.assign(form, { isOnItsWay: true, failure: '', news: '' })
    const reply: FeatureReply = await server.post(
      '/api/factory/feature-create',
      {
        project_id,
        title: title.trim(),
        description: description.trim() || 'Yeni özellik isterleri ve kapsamı.',
      },
      inTime(WORK_MS),
    )
    form.isOnItsWay = false
    const feature = featureIn(reply, '[FEATURE CREATE ERR]')
    const isOnShow = showNewFeatureModal.value && newFeatureForm.value === form
    if (feature) {
      const isAsSent = form.project_id === project_id && form.title === title && form.description === description
      if (isAsSent) letGo(form)
      else form.news = `${feature.code} gönderdiğiniz hâliyle oluşturuldu. Sonradan yazdıklarınız burada duruyor.`
      return begin(feature, isOnShow)
    }
    // It may have been cancelled meanwhile, and another one begun.
    if (!drafts.value.includes(form)) drafts.value.push(form)
    form.failure = whyNot(reply, 'Özellik oluşturulamadı.')
    if (!isOnShow) tell(`⚠️ ${title.trim()}: ${form.failure}`, 6000)
  }

  return {
    showNewFeatureModal,
    newFeatureForm,
    isSubmitting: computed(() => newFeatureForm.value.isOnItsWay),
    intakeError: computed(() => newFeatureForm.value.failure),
    intakeNews: computed(() => newFeatureForm.value.news),
    openNewFeatureDialog,
    cancelNewFeature,
    startSprintFromWorkflow,
    submitNewFeature,
  }
}

const emptyForm = (project_id: string, playbook: string, title = '', description = '') =>
  reactive({ begunIn: project_id, playbook, project_id, title, description, isOnItsWay: false, failure: '', news: '' })
