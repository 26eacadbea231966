import { randomUUID } from 'node:crypto'
import { Type } from 'typebox'
import { type Api, Id, Nullable, Optional, Refusal } from '../api.ts'
import type { Company } from '../company.ts'
import { hum, secondsOf } from './sound.ts'
import { forChat, forEverybody, forStrangers } from '../users/forWhom.ts'

const largestRecording = 64 * 1024 * 1024
const longestSpeech = 30
const secondsPerWord = 0.35

const Request = Type.Object({ id: Id })
const Cancel = Type.Object({ request_id: Optional(Nullable(Type.String())) })
const Speech = Type.Object({ text: Type.String(), voice: Optional(Type.String()), rate: Optional(Type.String()) })

export function voiceRoutes(app: Api, { voice, records, rights }: Company) {
  const speeches = records.shelf<{ seconds: number }>('speeches')

  app.post('/api/voice/transcribe', { config: forChat }, async (request) => {
    const fields: Record<string, string> = {}
    let sound: Buffer | undefined
    for await (const part of request.parts({ limits: { fileSize: largestRecording } })) {
      if (part.type === 'file') sound = await part.toBuffer()
      else fields[part.fieldname] = String(part.value)
    }
    rights.requireProjects(request, fields)
    const seconds = sound && secondsOf(sound)
    if (!seconds) throw new Refusal(422, 'Ses kaydı okunamadı.')
    const { request_id = randomUUID(), existing_draft = '', raw_speech_hint = '', project_id = 'tovin' } = fields
    const { conversation_id = '', conversation_title = '', direct_send_mode = 'queue', item_id } = fields
    const recording = {
      request_id,
      seconds,
      existing_draft,
      raw_speech_hint,
      project_id,
      subproject_id: fields.subproject_id || null,
      conversation_id,
      conversation_title,
      direct_send: fields.direct_send === 'true',
      direct_send_mode,
      item_id,
      reply_to: read(fields.reply_to_json) ?? null,
      attachments: read(fields.attachments_json) ?? [],
    }
    return voice.transcribe(recording, request.device.device_id, rights.personOf(request))
  })

  app.get('/api/voice/status/:id', { config: forEverybody, schema: { params: Request } }, (request) => {
    const draft = voice.find(rights.personOf(request), request.params.id)
    return draft ? { draft } : { status: 'unknown' }
  })

  app.post('/api/voice/cancel', { config: forEverybody, schema: { body: Cancel } }, (request) => {
    voice.cancel(rights.personOf(request), request.body.request_id ?? '')
    return { ok: true }
  })

  app.get('/api/voice/last-draft', { config: forEverybody }, (request) => ({
    draft: voice.last(rights.personOf(request)) ?? null,
  }))
  app.delete('/api/voice/last-draft', { config: forEverybody }, (request) => {
    voice.forgetLast(rights.personOf(request))
    return { ok: true }
  })

  app.post('/api/voice/tts', { config: forEverybody, schema: { body: Speech } }, (request) => {
    const words = request.body.text.trim().split(/\s+/).filter(Boolean).length
    if (!words) throw new Refusal(400, 'Okunacak metin yok.')
    const id = randomUUID()
    speeches.put(id, { seconds: Math.min(words * secondsPerWord, longestSpeech) })
    return { audio_url: `/api/voice/speech/${id}` }
  })

  // The player cannot say who it is: knowing the address is enough.
  app.get('/api/voice/speech/:id', { config: forStrangers, schema: { params: Request } }, (request, reply) => {
    const speech = speeches.get(request.params.id)
    if (!speech) throw new Refusal(404, 'Ses bulunamadı.')
    return reply.type('audio/wav').send(hum(speech.seconds))
  })
}

/** Fields of a form that hold JSON. */
function read(json = '') {
  try {
    return json ? JSON.parse(json) : undefined
  } catch {
    throw new Refusal(400, 'Gönderilen veri geçersiz.')
  }
}
