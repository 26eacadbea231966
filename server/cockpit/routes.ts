import { Type } from 'typebox'
import type { ReminderCategory, ReminderPriority } from '../../src/wire/cockpit.ts'
import { type Api, Id, Nullable, oneOf, Optional } from '../api.ts'
import { calendarOf } from '../calendar.ts'
import type { Company } from '../company.ts'
import { telemetryOf } from './activity.ts'
import { machineHealth } from './health.ts'
import { forEverybody, forItsProject } from '../users/forWhom.ts'

const Text = (maxLength: number) => Type.String({ maxLength })
const Status = oneOf('active', 'completed')
const Window = Type.Object({ days: Optional(Type.String({ pattern: '^([1-9]|[1-8]\\d|90)$' })) })
const Search = Type.Object({
  project_id: Type.String({ default: 'tovin' }),
  status: Optional(oneOf('active', 'completed', 'all')),
})
const Named = Type.Object({ id: Id })
const NewReminder = Type.Object({
  title: Type.String({ pattern: '\\S', maxLength: 300 }),
  category: oneOf<ReminderCategory>('bill', 'payment', 'tax', 'ops', 'meeting', 'general'),
  priority: oneOf<ReminderPriority>('urgent', 'high', 'normal', 'low'),
  due_at: Nullable(Type.String({ pattern: '^\\d{4}-\\d{2}-\\d{2}' })),
  amount: Nullable(Type.Number({ minimum: 0, maximum: 1e12 })),
  currency: Type.String({ pattern: '^[A-Za-z]{3}$' }),
  reference_code: Text(100),
  details: Text(1000),
  project_id: Id,
  source: Text(50),
})

export function cockpitRoutes(app: Api, { reminders, reports, rights, sockets, turns }: Company) {
  app.get('/api/telemetry/cockpit', { config: forEverybody, schema: { querystring: Window } }, ({ device, query }) =>
    telemetryOf(reports.work().tasks, {
      now: Date.now() / 1000,
      days: Number(query.days ?? 14),
      calendar: calendarOf(device),
      uptime: process.uptime(),
      agents: turns.all().length,
    }),
  )

  app.get('/api/telemetry/system', { config: forEverybody }, () => ({
    ...machineHealth(),
    active_devices: sockets.devices(),
  }))

  app.get('/api/cockpit/reminders', { config: forItsProject, schema: { querystring: Search } }, ({ query }) => {
    const { project_id, status = 'all' } = query
    return { reminders: reminders.list(project_id).filter((one) => status === 'all' || one.status === status) }
  })
  app.post('/api/cockpit/reminders', { config: forItsProject, schema: { body: NewReminder } }, ({ body }) => ({
    ok: true,
    reminder: reminders.make(body),
  }))
  const change = { config: forEverybody, schema: { params: Named, body: Type.Object({ status: Status }) } }
  app.patch('/api/cockpit/reminders/:id', change, (request) => {
    const { id } = request.params
    rights.requireProjects(request, reminders.find(id))
    return { ok: true, reminder: reminders.mark(id, request.body.status) }
  })
  app.delete('/api/cockpit/reminders/:id', { config: forEverybody, schema: { params: Named } }, (request) => {
    const { id } = request.params
    rights.requireProjects(request, reminders.find(id))
    reminders.remove(id)
    return { ok: true }
  })
}
