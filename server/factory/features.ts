import { setTimeout } from 'node:timers/promises'
import type { FactoryFeature, FeatureStep } from '../../src/wire/factory.ts'
import { Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { sampleFeatures } from './seed/features.ts'
import { steps } from './seed/steps.ts'

interface Intake {
  project_id: string
  title: string
  description: string
}

type StoredFeature = FactoryFeature & { steps: FeatureStep[] }

const STEP_TAKES_MS = 900
/** As with prompts, the words of a feature decide whether its tests fail. */
const isFaulty = ({ title, description = '' }: FactoryFeature) => /hata|başarısız/i.test(`${title} ${description}`)
const testStep = 'S3'

const letters: Record<string, string> = { ğ: 'g', ü: 'u', ş: 's', ı: 'i', ö: 'o', ç: 'c' }
const branchFor = (title: string) => {
  const plain = title.toLocaleLowerCase('tr').replace(/[ğüşıöç]/g, (letter) => letters[letter]!)
  return `feature/${
    plain
      .replace(/[^a-z0-9]+/g, '-')
      .replace(/^-|-$/g, '')
      .slice(0, 40) || 'yeni'
  }`
}

const clock = new Intl.DateTimeFormat('tr-TR', { dateStyle: 'short', timeStyle: 'short', timeZone: 'Europe/Istanbul' })

/** Features go step by step: from the intake to staging, and from there into production. */
export function createFeatures({ records, pace, settings }: Pick<Company, 'records' | 'pace' | 'settings'>) {
  const kept = records.shelf<StoredFeature>('factory_features')
  const atWork = new Map<string, Promise<void>>()
  const workOn = ({ id }: FactoryFeature, code: string) => `${id} ${code}`

  function list(projectId: string): FactoryFeature[] {
    if (settings.seed && !kept.list().length) plant()
    return kept.list(projectId).toReversed().map(shown)
  }

  const plant = () =>
    records.together(() => {
      for (const { passed, ...intake } of sampleFeatures) {
        const feature = create(intake)
        feature.steps.slice(0, passed).forEach((step) => (step.status = 'passed'))
        keep(feature)
      }
    })

  const shown = (feature: StoredFeature): FactoryFeature => ({
    ...feature,
    steps: feature.steps.map((step) =>
      atWork.has(workOn(feature, step.code)) ? { ...step, status: 'running' } : step,
    ),
  })

  function create({ project_id, title, description }: Intake): StoredFeature {
    const code = `FEAT-${101 + kept.list().length}`
    const feature: StoredFeature = {
      id: code.toLowerCase(),
      code,
      project_id: project_id.toLowerCase(),
      title,
      description,
      status: 'in_progress',
      progress: 0,
      branch: branchFor(title),
      created_at: clock.format(new Date()),
      steps: steps.map(({ content: _content, expectedFile, ...step }) => ({
        ...step,
        id: `${code}-${step.code}`,
        expectedFile: `docs/${code}/${expectedFile}`,
        status: 'waiting',
      })),
    }
    keep(feature)
    return feature
  }

  function keep(feature: StoredFeature) {
    const passed = feature.steps.filter(({ status }) => status === 'passed').length
    feature.progress = Math.round((100 * passed) / feature.steps.length)
    if (passed === feature.steps.length && feature.status === 'in_progress') feature.status = 'staging_ready'
    kept.put(feature.id, feature, feature.project_id)
  }

  function find(id: string): StoredFeature {
    const feature = kept.get(id)
    if (!feature) throw new Refusal(404, 'Böyle bir özellik yok.')
    return feature
  }

  /** A step that has passed does not run again, and one that runs is only awaited. */
  async function runStep(id: string, code: string): Promise<FactoryFeature> {
    const feature = find(id)
    const step = feature.steps.find((one) => one.code === code)
    if (!step) throw new Refusal(404, 'Bu özellikte böyle bir adım yok.')
    if (step.status !== 'passed') {
      const key = workOn(feature, code)
      if (!atWork.has(key))
        atWork.set(
          key,
          run(feature, code).finally(() => atWork.delete(key)),
        )
      await atWork.get(key)
    }
    return shown(find(id))
  }

  async function run(feature: StoredFeature, code: string) {
    await setTimeout(STEP_TAKES_MS / (pace.speed || 1))
    if (code === testStep && isFaulty(feature))
      throw new Refusal(409, 'Kabul testleri kırmızı: 18 testin 2’si geçmedi.')
    const now = find(feature.id)
    now.steps.find((one) => one.code === code)!.status = 'passed'
    keep(now)
  }

  function goLive(id: string): FactoryFeature {
    const feature = find(id)
    if (feature.status === 'in_progress') throw new Refusal(409, 'Özellik henüz staging ortamına ulaşmadı.')
    keep({ ...feature, status: 'live' })
    return shown(find(id))
  }

  return { list, find, create, runStep, goLive }
}
