import { computed, reactive, ref } from 'vue'
import { failureText } from '@/platform/failures'
import type { Reply } from '@/platform/server'
import type { FactoryFeature, FactoryWorkflow } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { createNotice } from '../notice'
import { isTabletOrDesktop, type Place } from '../place'
import { createListReading } from '../reading'
import { getInitialWorkflows } from '../seed/workflows'
import { runSprint } from './runSprint'

interface Surroundings {
  place: Place
  project: { id: string }
  fetchProjectDms(projectId?: string): Promise<void>
}

type FeatureReply = Reply<{ ok?: boolean; feature?: FactoryFeature }>
export type FeatureFilter = 'all' | 'in_progress' | 'staging_ready' | 'live'

/** The playbooks, and the features that the server takes through its steps. */
export function createSprints({ server, toast }: Workspace, { place, project, fetchProjectDms }: Surroundings) {
  const coreWorkflows = ref<FactoryWorkflow[]>(getInitialWorkflows())
  const selectedWorkflowId = ref('wf-10')
  const workflowSubTab = ref<'catalog' | 'features'>('catalog')
  const featuresList = ref<FactoryFeature[]>([])
  const selectedFeatureId = ref<string | null>(null)
  const featureStatusFilter = ref<FeatureFilter>('all')
  const showNewFeatureModal = ref(false)
  const newFeatureForm = ref({ project_id: 'tovin', title: '', description: '' })
  const isSubmitting = ref(false)
  const intakeError = ref('')
  const isSprintRunning = ref(false)
  const isGoingLive = ref(false)
  const { text: featureToast, tell } = createNotice(toast.showGuideToast)

  const selectedWorkflow = computed(
    () =>
      coreWorkflows.value.find(({ id, code }) => [id, code].includes(selectedWorkflowId.value)) ??
      coreWorkflows.value[0],
  )
  const selectedFeature = computed(
    () => featuresList.value.find(({ id }) => id === selectedFeatureId.value) ?? featuresList.value[0],
  )
  const filteredFeatures = computed(() => {
    const filter = featureStatusFilter.value
    return filter === 'all' ? featuresList.value : featuresList.value.filter(({ status }) => status === filter)
  })

  // What the server has

  async function fetchCoreWorkflows() {
    const { body } = await server.get<{ ok?: boolean; workflows?: FactoryWorkflow[] }>('/api/factory/workflows')
    if (body?.ok === true && Array.isArray(body.workflows) && body.workflows.length)
      coreWorkflows.value = body.workflows
  }

  const readFeatures = createListReading<'features', FactoryFeature>(
    server,
    '/api/factory/features',
    'features',
    (projectId) => projectId === project.id,
  )
  async function fetchFeatures(projectId = project.id) {
    const features = await readFeatures(projectId.toLowerCase())
    if (!features) return
    featuresList.value = features
    selectedFeatureId.value ??= features[0]?.id ?? null
  }

  const featureIn = ({ body }: FeatureReply) => (body?.ok === true ? body.feature : undefined)

  function replace(feature: FactoryFeature) {
    const at = featuresList.value.findIndex(({ id }) => id === feature.id)
    if (at >= 0) featuresList.value[at] = feature
  }

  // A new feature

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
    const feature = featureIn(reply)
    if (!feature) {
      intakeError.value = failureText(reply, 'Özellik oluşturulamadı.')
      return
    }
    featuresList.value.unshift(feature)
    selectedFeatureId.value = feature.id
    workflowSubTab.value = 'features'
    place.showDetail()
    showNewFeatureModal.value = false
    tell(`✨ ${feature.code} başarıyla oluşturuldu! SPEC.md hazırlandı.`, 4000)
    if (project_id === project.id) void fetchProjectDms()
  }

  // Its way

  const stepOf = (feature: FactoryFeature, code: string) =>
    featuresList.value.find(({ id }) => id === feature.id)?.steps?.find((step) => step.code === code)

  function setMark(feature: FactoryFeature, code: string, status: string) {
    const step = stepOf(feature, code)
    if (step && step.status !== 'passed') step.status = status
  }

  /** Runs one step of one feature, whichever is selected by now. Answers why it failed; nothing when it passed. */
  async function runStep(feature: FactoryFeature, code: string): Promise<string | null> {
    setMark(feature, code, 'running')
    const reply: FeatureReply = await server.post('/api/factory/feature-run-step', {
      feature_id: feature.id,
      step_code: code,
    })
    const after = featureIn(reply)
    if (!after) {
      setMark(feature, code, 'waiting')
      return failureText(reply, 'Adım tamamlanamadı.')
    }
    replace(after)
    if (feature.project_id === project.id) void fetchProjectDms()
    return null
  }

  async function runFeatureStep(code: string) {
    const feature = selectedFeature.value
    if (!feature) return
    const failure = await runStep(feature, code)
    if (failure === null) tell(`✅ Adım [${code}] başarıyla tamamlandı ve çıktısı üretildi!`, 3500)
    else tell(`⚠️ ${feature.code} • Adım [${code}] tamamlanamadı: ${failure}`, 6000)
  }

  async function runAutonomousFeatureSprint() {
    const feature = selectedFeature.value
    if (!feature || isSprintRunning.value) return
    isSprintRunning.value = true
    tell(`⚡ Otonom Özellik Sprinti Başlatıldı (${feature.code})...`)
    const failed = await runSprint({
      codes: (feature.steps ?? []).map(({ code }) => code),
      hasPassed: (code) => stepOf(feature, code)?.status === 'passed',
      announce: (code) => setMark(feature, code, 'running'),
      run: (code) => runStep(feature, code),
    })
    isSprintRunning.value = false
    if (!failed.length) return tell(`🎉 ${feature.code} tüm sprint adımlarını başarıyla geçti! Staging hazır.`, 5000)
    const reasons = failed.map(({ code, failure }) => `[${code}] ${failure}`).join(' ')
    tell(`⚠️ ${feature.code} sprintinde tamamlanamayan adımlar: ${reasons}`, 8000)
  }

  async function featureGoLive() {
    const feature = selectedFeature.value
    if (!feature || isGoingLive.value) return
    isGoingLive.value = true
    const reply: FeatureReply = await server.post('/api/factory/feature-go-live', { feature_id: feature.id })
    isGoingLive.value = false
    const after = featureIn(reply)
    if (!after)
      return tell(`⚠️ ${feature.code} canlıya alınamadı: ${failureText(reply, 'Sunucu isteği geri çevirdi.')}`, 6000)
    replace(after)
    tell(`🚀 ${after.code} başarıyla CANLIYA ALINDI (main'e birleştirildi)!`, 5000)
  }

  function selectFeature({ id }: FactoryFeature) {
    selectedFeatureId.value = id
    if (!isTabletOrDesktop()) place.showDetail()
  }

  function selectWorkflow({ id, code }: FactoryWorkflow) {
    selectedWorkflowId.value = id || code
    if (!isTabletOrDesktop()) place.showDetail()
  }

  return reactive({
    coreWorkflows,
    selectedWorkflow,
    selectWorkflow,
    workflowSubTab,
    featuresList,
    filteredFeatures,
    featureStatusFilter,
    selectedFeature,
    selectFeature,
    showNewFeatureModal,
    newFeatureForm,
    isSubmitting,
    intakeError,
    isSprintRunning,
    isGoingLive,
    featureToast,
    fetchCoreWorkflows,
    fetchFeatures,
    openNewFeatureDialog: () => openForm(),
    startSprintFromWorkflow,
    submitNewFeature,
    runFeatureStep,
    runAutonomousFeatureSprint,
    featureGoLive,
  })
}
