import { Type } from 'typebox'
import type { Api } from '../api.ts'
import type { Company } from '../company.ts'
import { forEverybody } from '../users/forWhom.ts'

const QueueMode = Type.Object({
  key: Type.Literal('queue_execution_mode'),
  value: Type.Union([Type.Literal('async_parallel'), Type.Literal('sequential')]),
})
const SidebarState = Type.Object({ crm_accordion_open: Type.Boolean() })

export function preferenceRoutes(app: Api, { preferences, starter, sockets }: Company) {
  const queueMode = () => ({ mode: preferences.read().queue_execution_mode })
  const sidebarState = () => ({ crm_accordion_open: preferences.read().crm_accordion_open })

  app.get('/api/settings/queue-mode', { config: forEverybody }, queueMode)
  app.post('/api/settings/queue-mode', { config: forEverybody, schema: { body: QueueMode } }, (request) => {
    preferences.change({ queue_execution_mode: request.body.value })
    starter.startWaiting()
    return queueMode()
  })

  app.get('/api/settings/sidebar-state', { config: forEverybody }, sidebarState)
  app.post('/api/settings/sidebar-state', { config: forEverybody, schema: { body: SidebarState } }, (request) => {
    const { crm_accordion_open } = request.body
    preferences.change({ crm_accordion_open })
    // Whose device it was concerns nobody: with its id, a stranger could ask for access in its name.
    sockets.sendToOthers(request.device.device_id, {
      type: 'sidebar_ui_state_updated',
      user_id: 'default',
      crm_accordion_open,
    })
    return sidebarState()
  })
}
