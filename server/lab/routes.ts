import { Type } from 'typebox'
import { largestIngestFile } from '../../src/wire/lab.ts'
import { type Api, Id, Nullable, Optional } from '../api.ts'
import type { Company } from '../company.ts'
import { forEverybody, forLab } from '../users/forWhom.ts'

const Words = Type.String({ maxLength: 20_000 })
const oneOf = <Word extends string>(...words: Word[]) => Type.Union(words.map((word) => Type.Literal(word)))

const Ingest = Type.Object({
  url: Words,
  raw_text: Words,
  user_guidance: Words,
  target_group_id: Id,
  target_project: Id,
  target_phase: Id,
  workflow_mode: oneOf('hybrid', 'guided', 'auto_approve'),
  image_base64: Nullable(Type.String()),
  image_filename: Words,
})
const Update = Type.Object({
  repo_id: Id,
  status: Optional(Id),
  phase: Optional(Id),
  user_note: Optional(Words),
  applied: Optional(Type.Boolean()),
  department_code: Optional(Id),
  group_id: Optional(Id),
})
const Reanalysis = Type.Object({ repo_id: Id, user_note: Words, group_id: Optional(Id), phase: Optional(Id) })
const Batch = Type.Object({
  scope_type: oneOf('department', 'project'),
  scope_value: Id,
  only_approved: Type.Boolean(),
  applied: Type.Boolean(),
})
const HandOff = Type.Object({
  from_dept: Id,
  to_dept: Id,
  project: Words,
  title: Words,
  summary: Words,
  auto_triggered: Type.Boolean(),
  approval_gate: Words,
})
const Decision = Type.Object({ handoff_id: Id, decision: oneOf('approved', 'returned_to_dev'), user_note: Words })

/** As a data address a file takes a third more; the rest is for the words. */
const bodyLimit = Math.ceil((largestIngestFile * 4) / 3) + 1024 * 1024

export function labRoutes(app: Api, { lab }: Company) {
  app.get('/api/repo-lab', { config: forEverybody }, () => lab.catalog())

  app.post('/api/repo-lab/ingest', { config: forLab, bodyLimit, schema: { body: Ingest } }, async ({ body }) => ({
    repos: await lab.ingest(body),
    stats: lab.stats(),
  }))
  app.post('/api/repo-lab/reanalyze', { config: forLab, schema: { body: Reanalysis } }, ({ body }) => ({
    repo: lab.reanalyse(body.repo_id, body.user_note),
  }))
  app.post(
    '/api/repo-lab/update',
    { config: forLab, schema: { body: Update } },
    ({ body: { repo_id, ...changes } }) => {
      lab.update(repo_id, changes)
      return { ok: true }
    },
  )
  app.delete('/api/repo-lab/:id', { config: forLab, schema: { params: Type.Object({ id: Id }) } }, ({ params }) => {
    lab.remove(params.id)
    return { ok: true }
  })
  app.post('/api/repo-lab/batch-apply', { config: forLab, schema: { body: Batch } }, ({ body }) => {
    const updated_ids = lab.batchApply(body.scope_type, body.scope_value, body.only_approved, body.applied)
    return { updated_ids, updated_count: updated_ids.length, stats: lab.stats() }
  })

  app.post('/api/repo-lab/handoffs', { config: forLab, schema: { body: HandOff } }, ({ body }) => ({
    handoffs: lab.handOver(body),
  }))
  app.post('/api/repo-lab/handoffs/decision', { config: forLab, schema: { body: Decision } }, ({ body }) => ({
    handoffs: lab.decide(body.handoff_id, body.decision),
  }))
}
