import { readFileSync } from 'node:fs'
import { getInitialDmsFilesCatalog } from '../../src/features/factory/inside/seed/documents.ts'
import type { DmsDocument, FactoryFeature } from '../../src/wire/factory.ts'
import { steps } from './seed/steps.ts'

export const floorplan = readFileSync(new URL('seed/floorplan.html', import.meta.url), 'utf8')

const floorplanDocument: DmsDocument = {
  name: 'docs/FLOORPLAN.html',
  dept: 'Mimari',
  version: 'v1.0',
  icon: '🗺️',
  assignedAgentId: 'mete',
  summary: 'Kod tabanının odaları, yolları ve akışları; dokunarak gezilir.',
  isHtml: true,
  content: floorplan,
  date: '31.10.2026',
}

export const textOf = ({ content, versions }: DmsDocument) => content ?? versions?.[0]?.content ?? ''

/** What the line has produced for a project, and what its features add to it step by step. */
export function documentsOf(projectId: string, features: FactoryFeature[]): DmsDocument[] {
  const own = projectId === 'tovin' ? [...getInitialDmsFilesCatalog(), floorplanDocument] : []
  return [...own, ...features.flatMap(documentsOfFeature)]
}

function documentsOfFeature(feature: FactoryFeature): DmsDocument[] {
  const { code, title, description = '', created_at } = feature
  const file = (name: string, author: string, assignedAgentId: string, summary: string, text: string): DmsDocument => ({
    name: `${code}/${name}`,
    path: `docs/${code}/${name}`,
    dept: 'Geliştirme',
    version: 'v1.0',
    icon: '✨',
    assignedAgentId,
    author,
    date: created_at,
    summary,
    content: `# ${code} • ${title}\n\n${text}`,
  })
  const passed = (feature.steps ?? []).filter(({ status }) => status === 'passed')
  return [
    file('SPEC.md', 'Ergin', 'ergin', `${title}: isterler ve değer hipotezi.`, description),
    ...passed.map((step) => {
      const { content } = steps.find((one) => one.code === step.code)!
      const agent = agentIds[step.agentName ?? ''] ?? ''
      return file(
        step.expectedFile!.split('/').at(-1)!,
        step.agentName ?? '',
        agent,
        `${title}: ${step.title}.`,
        content,
      )
    }),
  ]
}

const agentIds: Record<string, string> = {
  Ergin: 'ergin',
  Mete: 'mete',
  Bora: 'bora',
  Demir: 'demir',
  Damla: 'damla',
  Doğan: 'dogan',
}
