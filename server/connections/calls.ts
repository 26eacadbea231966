import { Type } from 'typebox'
import { type Api, Id } from '../api.ts'
import type { Company } from '../company.ts'
import { forEverybody } from '../users/forWhom.ts'

const Call = Type.Object({ call_id: Id })

/** The calls on the company's lines. They ring when the test control says so. */
export function callRoutes(app: Api, { sockets }: Company) {
  app.post(
    '/api/reduz/telegram/calls/:call_id/reject',
    { config: forEverybody, schema: { params: Call } },
    ({ params }) => {
      sockets.sendToAll({ type: 'reduz_call_ended', call_id: params.call_id })
      return { ok: true }
    },
  )
}
