import type { FastifyRequest } from 'fastify'
import { type Static, type TSchema, Type } from 'typebox'
import { type Api, Id, largestBody, Nullable, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { explainFailure, explainInput, tooLarge, unreadable } from '../failures.ts'
import { Parcel } from './parcel.ts'
import { forDevices } from '../users/forWhom.ts'

const Action = Type.Object({ action: Type.String() })
const Cancelling = Type.Object({ conversation_id: Optional(Nullable(Type.String())) })
const Resuming = Type.Object({ conversation_id: Id, prompt: Type.String() })

export function chatSocket(app: Api, company: Company) {
  const { sockets, delivery, turns, additions } = company

  app.get('/ws/chat', { config: forDevices, websocket: true }, (socket, request) => {
    const { device_id } = request.device
    const { tab } = request.query as { tab?: string }
    sockets.join(socket, device_id, tab)
    const tasks = company.tasks.all('whole')
    sockets.sendTo(device_id, { type: 'sync_state', tasks, last_finished: company.ledger.recent()[0] })

    socket.on('message', (data) => {
      const text = String(data)
      if (!sockets.hears(device_id, text)) return
      let frame: unknown
      try {
        if (text.length > largestBody) throw new Refusal(413, tooLarge)
        frame = parse(text)
        obey(frame, request)
      } catch (error) {
        if (!(error instanceof Refusal)) console.error(error)
        const { detail } = explainFailure(error as Error)
        const { item_id } = Object(frame)
        socket.send(JSON.stringify({ type: 'error', item_id, message: detail, detail }))
      }
    })
  })

  function obey(frame: unknown, request: FastifyRequest) {
    const { device_id } = request.device
    company.rights.requireProjects(request, Object(frame))
    const read = <Form extends TSchema>(form: Form) => check(form, frame, request)
    const { action } = read(Action)
    const person = company.rights.personOf(request)
    if (action !== 'client_browser_response') company.rights.requireModule(request, 'chat')
    switch (action) {
      case 'send':
      case 'append': {
        const parcel = read(Parcel)
        const known = delivery.receiptOf(parcel, device_id)
        return known ? delivery.repeat(known, device_id) : void delivery.accept(parcel, device_id, person)
      }
      case 'cancel':
        return turns.cancel(read(Cancelling).conversation_id ?? '')
      case 'resume': {
        const { conversation_id, prompt } = read(Resuming)
        return additions.resume(conversation_id, prompt, person)
      }
      // No agent here asks a device to fetch a page; a test that does reads the answer in the control's list.
      case 'client_browser_response':
        return
      default:
        throw new Refusal(400, 'Bilinmeyen işlem.')
    }
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    throw new Refusal(400, unreadable)
  }
}

function check<Form extends TSchema>(form: Form, frame: unknown, request: FastifyRequest): Static<Form> {
  const isValid = request.compileValidationSchema(form as unknown as Record<string, unknown>)
  if (isValid(frame)) return frame as Static<Form>
  throw new Refusal(400, explainInput(isValid.errors ?? []))
}
