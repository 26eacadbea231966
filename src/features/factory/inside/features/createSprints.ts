import { computed, onScopeDispose, reactive, ref } from 'vue'
import { isUnanswered } from '@/platform/requests/failures'
import { orderFailureText } from '@/platform/requests/orderFailure'
import { inTime, WORK_MS } from '@/platform/requests/patience'
import type { FactoryFeature, FactoryWorkflow } from '@/wire/factory'
import type { Workspace } from '@/workspace'
import { createNotice } from '@/ui/notice'
import type { Place } from '../place'
import { createListReading } from '../reading'
import { createPlaybooks } from './createPlaybooks'
import { createIntake, createIntakeDrafts } from './createIntake'
import { featureIn, type FeatureReply } from './featureReply'
import { runSprint } from './runSprint'
import { askForStep, runToEnd } from './runStep'

const LOOK_AGAIN_MS = 5000

interface Neighbours {
  place: Place
  project: { id: string }
  memory: ReturnType<typeof createSprintMemory>
  fetchProjectDms(projectId?: string): Promise<void>
  /** On whatever screen of the factory one is. */
  tell(words: string, forMs?: number): void
}

/** What goes on while the window is closed, and the next window shows. */
export const createSprintMemory = () => ({
  featuresList: ref<FactoryFeature[]>([]),
  isGoingLive: ref(false),
  intakeDrafts: createIntakeDrafts(),
})

export type FeatureFilter = 'all' | 'in_progress' | 'staging_ready' | 'live'

/** The project's features, which the server takes through their steps, and the playbooks from which they may begin. */
export function createSprints(
  workspace: Pick<Workspace, 'factory' | 'questions' | 'server' | 'toast'>,
  { place, project, memory, fetchProjectDms, tell: tellInWindow }: Neighbours,
) {
  const { server, toast } = workspace
  const { featuresList, isGoingLive } = memory
  const { isSprintRunning } = workspace.factory
  const workflowSubTab = ref<'catalog' | 'features'>('catalog')
  const featuresState = ref<'reading' | 'ready' | 'failed'>('reading')
  const selectedFeatureId = ref<string | null>(null)
  const featureStatusFilter = ref<FeatureFilter>('all')
  const { text: featureToast, tell: tellInDetail } = createNotice(toast.showGuideToast)
  let isClosed = false
  onScopeDispose(() => (isClosed = true))
  const { selectedWorkflowId, ...catalog } = createPlaybooks(workspace)
  const intake = createIntake(workspace, { project, drafts: memory.intakeDrafts, begin, whyNot, tell: tellInWindow })

  const find = (featureId: string | null) => featuresList.value.find(({ id }) => id === featureId)
  const selectedFeature = computed(() => find(selectedFeatureId.value) ?? featuresList.value[0])
  /** As the screens tell it: nobody knows it before the list is there. */
  const featureCount = computed(() => featuresList.value.length || (featuresState.value === 'ready' ? 0 : '—'))
  const filteredFeatures = computed(() => {
    const filter = featureStatusFilter.value
    return filter === 'all' ? featuresList.value : featuresList.value.filter(({ status }) => status === filter)
  })

  const isDetailOnShow = () =>
    place.activeView === 'features' && place.mobileActivePane === 'detail' && workflowSubTab.value === 'features'
  function tell(words: string, forMs?: number) {
    tellInDetail(words, forMs)
    if (!isDetailOnShow() && !isClosed) tellInWindow(words, forMs)
  }

  const readFeatures = createListReading<'features', FactoryFeature>(server, project, {
    path: '/api/factory/features',
    field: 'features',
    failure: '[FEATURES FETCH ERR]',
  })
  let lookAgain: ReturnType<typeof setTimeout> | undefined
  async function fetchFeatures(projectId = project.id) {
    featuresList.value = featuresList.value.filter(({ project_id }) => project_id === projectId)
    if (!featuresList.value.length) featuresState.value = 'reading'
    await readQuietly(projectId)
  }

  async function readQuietly(projectId = project.id) {
    const features = await readFeatures(projectId)
    if (features === undefined) return
    featuresState.value = features ? 'ready' : 'failed'
    if (features) featuresList.value = features
    selectedFeatureId.value ??= featuresList.value[0]?.id ?? null
    // Another page has begun it, maybe one that has ended since: nobody else tells how it goes on. And where an order's
    // answer was lost with the line, an old list would have it given again.
    clearTimeout(lookAgain)
    const isAtWork = featuresList.value.some(({ steps }) => steps?.some(({ status }) => status === 'running'))
    if ((isAtWork || !features) && !isClosed) lookAgain = setTimeout(() => void readQuietly(), LOOK_AGAIN_MS)
  }
  onScopeDispose(() => clearTimeout(lookAgain))

  /** What got no answer may have been done all the same: the list tells. */
  function whyNot(reply: FeatureReply, otherwise: string) {
    if (isUnanswered(reply)) void fetchFeatures()
    return orderFailureText(reply, otherwise)
  }

  /** Whoever has left the form meanwhile is not taken along. */
  function begin(feature: FactoryFeature, isAwaited: boolean) {
    // The list may have been read since, and hold it.
    featuresList.value = [feature, ...featuresList.value.filter(({ id }) => id !== feature.id)]
    if (isAwaited) {
      selectedFeatureId.value = feature.id
      workflowSubTab.value = 'features'
      place.showDetail()
    }
    tell(`✨ ${feature.code} başarıyla oluşturuldu! SPEC.md hazırlandı.`, 4000)
    renewLists(feature)
  }

  function replace(feature: FactoryFeature) {
    const at = featuresList.value.findIndex(({ id }) => id === feature.id)
    if (at >= 0) featuresList.value[at] = feature
  }

  /** Another project's documents are not on show. What could not be read before may be read now. */
  function renewLists(feature: FactoryFeature) {
    if (feature.project_id !== project.id) return
    void fetchProjectDms()
    if (featuresState.value !== 'ready') void fetchFeatures()
  }

  /** The feature may have left the list since, with its project. */
  const stepOf = (feature: FactoryFeature, code: string) =>
    (find(feature.id) ?? feature).steps?.find((step) => step.code === code)

  function setMark(feature: FactoryFeature, code: string, status: string) {
    const step = stepOf(feature, code)
    if (step && step.status !== 'passed') step.status = status
  }

  /** Runs one step of one feature, whichever is selected by now. Answers why it failed; nothing when it passed. */
  async function runStep(feature: FactoryFeature, code: string, answer: Promise<FeatureReply>): Promise<string | null> {
    setMark(feature, code, 'running')
    const reply = await answer
    const after = featureIn(reply, '[RUN STEP ERR]')
    if (!after) {
      setMark(feature, code, 'waiting')
      return whyNot(reply, 'Adım tamamlanamadı.')
    }
    replace(after)
    renewLists(after)
    return null
  }

  async function runFeatureStep(code: string) {
    const feature = selectedFeature.value
    if (!feature) return
    const failure = await runStep(feature, code, askForStep(server, feature, code))
    if (failure === null) tell(`✅ Adım [${code}] başarıyla tamamlandı ve çıktısı üretildi!`, 3500)
    else tell(`⚠️ ${feature.code} • Adım [${code}]: ${failure}`, 6000)
  }

  const tellHeldUp = ({ code }: FactoryFeature, step: string) =>
    tell(`⏳ ${code} • Adım [${step}]: sunucudan yanıt bekleniyor, sprint sonra sürer.`, 5000)

  async function runAutonomousFeatureSprint() {
    const feature = selectedFeature.value
    if (!feature || isSprintRunning.value) return
    isSprintRunning.value = true
    tell(`⚡ Otonom Özellik Sprinti Başlatıldı (${feature.code})...`)
    const failed = await runSprint({
      codes: (feature.steps ?? []).map(({ code }) => code),
      hasPassed: (code) => stepOf(feature, code)?.status === 'passed',
      announce: (code) => setMark(feature, code, 'running'),
      // A tunnel on the way only holds it up: the next steps build on this one.
      run: (code) =>
        runStep(
          feature,
          code,
          runToEnd(server, feature, code, () => tellHeldUp(feature, code)),
        ),
    })
    isSprintRunning.value = false
    if (!failed.length) return tell(`🎉 ${feature.code} tüm sprint adımlarını başarıyla geçti! Staging hazır.`, 5000)
    const reasons = failed.map(({ code, failure }) => `[${code}] ${failure}`).join(' ')
    tell(`⚠️ ${feature.code} sprintinde tamamlanamayan adımlar: ${reasons}`, 8000)
  }

  async function featureGoLive() {
    const feature = selectedFeature.value
    if (!feature || isGoingLive.value) return
    const isSure = await workspace.questions.ask({
      title: 'Canlıya alınsın mı?',
      text: `${feature.code} main'e birleştirilir ve canlı ortama çıkar.`,
      quote: feature.title,
      confirm: 'Canlıya Al',
      isDangerous: true,
    })
    if (!isSure) return
    isGoingLive.value = true
    const reply: FeatureReply = await server.post(
      '/api/factory/feature-go-live',
      { feature_id: feature.id },
      inTime(WORK_MS),
    )
    isGoingLive.value = false
    const after = featureIn(reply, '[GO LIVE ERR]')
    if (after) {
      replace(after)
      tell(`🚀 ${after.code} başarıyla CANLIYA ALINDI (main'e birleştirildi)!`, 5000)
    } else tell(`⚠️ ${feature.code} • Canlıya alma: ${whyNot(reply, 'Sunucu isteği geri çevirdi.')}`, 6000)
  }

  function selectFeature({ id }: FactoryFeature) {
    selectedFeatureId.value = id
    place.showDetail()
  }

  function selectWorkflow({ id, code }: FactoryWorkflow) {
    selectedWorkflowId.value = id || code
    place.showDetail()
  }

  return reactive({
    ...catalog,
    ...intake,
    selectWorkflow,
    workflowSubTab,
    featuresList,
    featuresState,
    featureCount,
    filteredFeatures,
    featureStatusFilter,
    selectedFeature,
    selectFeature,
    isSprintRunning,
    isGoingLive,
    featureToast,
    fetchFeatures,
    runFeatureStep,
    runAutonomousFeatureSprint,
    featureGoLive,
  })
}
