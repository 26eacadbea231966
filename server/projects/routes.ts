import type { FastifyRequest } from 'fastify'
import { Type } from 'typebox'
import { type Api, Id, Refusal } from '../api.ts'
import type { Company } from '../company.ts'

const Words = Type.Optional(Type.String({ maxLength: 2000 }))
const Form = Type.Object({
  name: Type.String({ pattern: '\\S', maxLength: 200 }),
  code: Words,
  path: Words,
  icon: Words,
  description: Words,
})
const Order = Type.Object({ project_ids: Type.Array(Id) })
const Parent = Type.Object({ id: Id })

export function projectRoutes(app: Api, { projects, rights }: Company) {
  const listFor = (request: FastifyRequest) => projects.list().filter(({ id }) => rights.mayOpen(request, id))

  app.get('/api/projects', (request) => ({ projects: listFor(request) }))

  app.post('/api/projects', { schema: { body: Form } }, (request) => ({ project: projects.add(request.body) }))

  app.post('/api/projects/:id/subprojects', { schema: { params: Parent, body: Form } }, (request) => {
    const subproject = projects.addSub(request.params.id, request.body)
    if (!subproject) throw new Refusal(404, 'Ana proje bulunamadı.')
    return { subproject }
  })

  app.post('/api/projects/reorder', { schema: { body: Order } }, (request) => {
    const own = new Set(listFor(request).map(({ id }) => id))
    projects.reorder(request.body.project_ids.filter((id) => own.has(id)))
    return { ok: true }
  })
}
