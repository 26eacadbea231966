import type { FastifyRequest } from 'fastify'
import { Type } from 'typebox'
import { type Api, Id, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { forAllProjects, forDevices, forEverybody, forItsProject } from '../users/forWhom.ts'

const Words = Type.Optional(Type.String({ maxLength: 2000 }))
const Form = Type.Object({
  name: Type.String({ pattern: '\\S', maxLength: 200 }),
  code: Words,
  path: Words,
  icon: Words,
  description: Words,
})
const Order = Type.Object({ project_ids: Type.Array(Id) })
const Parent = Type.Object({ project_id: Id })

export function projectRoutes(app: Api, { projects, rights }: Company) {
  const listFor = (request: FastifyRequest) => projects.list().filter(({ id }) => rights.mayOpen(request, id))

  app.get('/api/projects', { config: forDevices }, (request) => ({ projects: listFor(request) }))

  app.post('/api/projects', { config: forAllProjects, schema: { body: Form } }, (request) => ({
    project: projects.add(request.body),
  }))

  app.post(
    '/api/projects/:project_id/subprojects',
    { config: forItsProject, schema: { params: Parent, body: Form } },
    (request) => {
      const subproject = projects.addSub(request.params.project_id, request.body)
      if (!subproject) throw new Refusal(404, 'Ana proje bulunamadı.')
      return { subproject }
    },
  )

  app.post('/api/projects/reorder', { config: forEverybody, schema: { body: Order } }, (request) => {
    const own = new Set(listFor(request).map(({ id }) => id))
    projects.reorder(request.body.project_ids.filter((id) => own.has(id)))
    return { ok: true }
  })
}
