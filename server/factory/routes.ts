import { Type } from 'typebox'
import { getInitialDepartments } from '../../src/features/factory/inside/seed/departments/departments.ts'
import { getInitialWorkflows } from '../../src/features/factory/inside/seed/workflows.ts'
import type { DmsDocument, FactoryWorkflow } from '../../src/wire/factory.ts'
import { type Api, Id, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { sandboxOf, webPage } from '../files/kinds.ts'
import { escaped } from '../markup.ts'
import { textOf } from './documents.ts'
import { projectAgents } from './seed/agents.ts'
import { workflowFacts } from './seed/workflows.ts'
import { forEverybody, forItsProject } from '../users/forWhom.ts'

const Words = Type.String({ maxLength: 4000 })
const ProjectQuery = Type.Object({ project_id: Type.String({ maxLength: 200, default: 'tovin' }) })
const Intake = Type.Object({
  project_id: Id,
  title: Type.String({ pattern: '\\S', maxLength: 400 }),
  description: Words,
})
const Step = Type.Object({ feature_id: Id, step_code: Id })
const Feature = Type.Object({ feature_id: Id })
const Page = Type.Object({ project_id: Id, '*': Type.String({ minLength: 1, maxLength: 1000 }) })
const Search = Type.Object({
  query: Words,
  files: Type.Array(
    Type.Object({
      id: Id,
      title: Optional(Words),
      deptName: Optional(Words),
      agentName: Optional(Words),
      summary: Optional(Words),
      content: Optional(Words),
    }),
  ),
})

const projectOf = ({ project_id }: { project_id: string }) => project_id.toLowerCase()

export function factoryRoutes(app: Api, { factory }: Company) {
  const { features } = factory

  app.get(
    '/api/factory/project-agents',
    { config: forItsProject, schema: { querystring: ProjectQuery } },
    ({ query }) => ({
      ok: true,
      agents: projectAgents[projectOf(query)] ?? [],
    }),
  )
  app.get(
    '/api/factory/project-dms',
    { config: forItsProject, schema: { querystring: ProjectQuery } },
    ({ query }) => ({
      ok: true,
      files: factory.documents(projectOf(query)),
    }),
  )
  app.get('/api/factory/workflows', { config: forEverybody }, () => ({
    ok: true,
    workflows: getInitialWorkflows().map(complete),
  }))
  app.get('/api/factory/features', { config: forItsProject, schema: { querystring: ProjectQuery } }, ({ query }) => ({
    ok: true,
    features: features.list(projectOf(query)),
  }))

  app.post('/api/factory/feature-create', { config: forItsProject, schema: { body: Intake } }, ({ body }) => ({
    ok: true,
    feature: features.create(body),
  }))
  app.post('/api/factory/feature-run-step', { config: forItsProject, schema: { body: Step } }, async ({ body }) => ({
    ok: true,
    feature: await features.runStep(body.feature_id, body.step_code),
  }))
  app.post('/api/factory/feature-go-live', { config: forItsProject, schema: { body: Feature } }, ({ body }) => ({
    ok: true,
    feature: features.goLive(body.feature_id),
  }))

  app.post('/api/factory/dms-search', { config: forEverybody, schema: { body: Search } }, ({ body }) => {
    const words = fold(body.query).split(/\s+/).filter(Boolean)
    const found = body.files.filter(({ id: _id, ...texts }) => {
      const text = fold(Object.values(texts).join(' '))
      return words.every((word) => text.includes(word))
    })
    return { ok: true, matched_ids: found.map(({ id }) => id), mode: 'words' }
  })

  // Agents write these pages. Their scripts run as strangers to this server, in a frame and in a tab of their own.
  app.get(
    '/api/projects/:project_id/preview/*',
    { config: forItsProject, schema: { params: Page } },
    ({ params, headers }, reply) => {
      const document = factory.documents(projectOf(params)).find(({ name }) => name === params['*'])
      if (!document) throw new Refusal(404, 'Bu projede böyle bir belge yok.')
      return reply
        .headers({
          'content-type': webPage,
          'content-security-policy': sandboxOf(webPage, headers['user-agent']),
          'referrer-policy': 'no-referrer',
          'cache-control': 'private, no-cache',
        })
        .send(document.isHtml ? document.content : textPage(document))
    },
  )
}

const departments = getInitialDepartments()
const tasks = departments.flatMap(({ groups }) => groups.flatMap((group) => group.tasks))

function complete(workflow: FactoryWorkflow): FactoryWorkflow {
  const numbers = new Set((workflow.task_codes ?? []).map((code) => code.split('.')[0]))
  const covered = departments.filter(({ name }) => numbers.has(name.split('.')[0]!))
  const dept_scope =
    covered.length === departments.length ? 'Bütün departmanlar' : covered.map(({ name }) => name.slice(3)).join(' • ')
  const first = tasks.find(({ code }) => code === workflow.task_codes?.[0])
  const trigger_condition = first && `"${first.title}" görevi yeniden açıldığında`
  return { ...workflow, dept_scope, trigger_condition, ...workflowFacts[workflow.id] }
}

const fold = (text: string) => text.toLocaleLowerCase('tr')

const textPage = (document: DmsDocument) =>
  `<!doctype html><html lang="tr"><meta charset="utf-8"><meta name="viewport" content="width=device-width">` +
  `<title>${escaped(document.name)}</title><pre style="white-space:pre-wrap;font:14px/1.6 ui-monospace,monospace">` +
  `${escaped(textOf(document))}</pre></html>`
