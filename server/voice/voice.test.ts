import { afterEach, beforeEach, expect, it } from 'vitest'
import { createDevice, type TestDevice } from '../../tests/support/serverDevice.ts'
import { startServer, type TestServer } from '../../tests/support/startServer.ts'
import { hum } from './sound.ts'

let server: TestServer
let device: TestDevice

beforeEach(async () => {
  server = await startServer({ pins: { orvel: '1234', talvia: '5678' } })
  device = createDevice(server)
  await device.register()
  await device.open()
})
afterEach(() => server.close())

async function speak(fields: Record<string, string>, sound = hum(2)) {
  const form = new FormData()
  form.append('file', new Blob([new Uint8Array(sound)]), 'voice_prompt.wav')
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  const headers = { 'x-device-id': device.id, 'x-device-token': device.token }
  const reply = await fetch(`${server.url}/api/voice/transcribe`, { method: 'POST', body: form, headers })
  return { status: reply.status, body: (await reply.json()) as Record<string, unknown> }
}

it('turns a recording into a draft, which the reply, the event and later requests all tell', async () => {
  const { body } = await speak({ request_id: 'v1', raw_speech_hint: 'ikinci cümle', existing_draft: 'İlk cümle.' })
  expect(body).toMatchObject({
    prompt: 'İlk cümle. ikinci cümle',
    is_merged: true,
    duration_seconds: 2,
    status: 'done',
  })
  expect(await device.hear('voice_transcribe_done')).toMatchObject({ request_id: 'v1', prompt: body.prompt })
  expect((await device.ask('GET', '/api/voice/status/v1')).body.draft).toMatchObject({ prompt: body.prompt })
  expect((await device.ask('GET', '/api/voice/last-draft')).body.draft).toMatchObject({ request_id: 'v1' })
  await device.ask('DELETE', '/api/voice/last-draft')
  expect((await device.ask('GET', '/api/voice/last-draft')).body.draft).toBeNull()
})

it('carries out a direct send once, and leaves to the page what the page finishes', async () => {
  const sent = { request_id: 'v2', direct_send: 'true', direct_send_mode: 'send', item_id: 'vreq_msg_1' }
  const { body } = await speak({ ...sent, conversation_id: 'c1', raw_speech_hint: 'merhaba' })
  expect(body).toMatchObject({ server_dispatched: true, is_queued: false })
  await device.hear('done')
  expect(await speak({ ...sent, conversation_id: 'c1' })).toMatchObject({ body: { prompt: 'merhaba' } })
  const { messages } = (await device.ask('GET', '/api/conversations/c1')).body
  expect(messages.filter((message: { sender: string }) => message.sender === 'user')).toHaveLength(1)

  const viewed = await speak({ request_id: 'v3', direct_send: 'true', direct_send_mode: 'direct' })
  expect(viewed.body.server_dispatched).toBeUndefined()
})

it('tells a draft to nobody but whoever has spoken it, at all devices where he works', async () => {
  const [phone, colleague] = [createDevice(server, 'dev_phone'), createDevice(server, 'dev_colleague')]
  const people = new Map([
    [device, { username: 'orvel', pin: '1234' }],
    [phone, { username: 'orvel', pin: '1234' }],
    [colleague, { username: 'talvia', pin: '5678' }],
  ])
  for (const [one, person] of people) {
    if (one !== device) await one.register()
    await device.ask('POST', `/api/devices/${one.id}/approve`)
    await one.ask('POST', '/api/auth/user-login', { ...person, project_id: 'tovin' })
    await one.open()
  }
  await speak({ request_id: 'v5', raw_speech_hint: 'maaşı düşürelim' })
  await phone.hear('voice_transcribe_done')
  const toldTo = async (one: TestDevice) => {
    const replies = [await one.ask('GET', '/api/voice/last-draft'), await one.ask('GET', '/api/voice/status/v5')]
    return replies.map(({ body }) => body.draft?.prompt)
  }
  await colleague.ask('DELETE', '/api/voice/last-draft')
  expect(await toldTo(phone)).toEqual(['maaşı düşürelim', 'maaşı düşürelim'])
  expect(await toldTo(colleague)).toEqual([undefined, undefined])
  expect(colleague.events.map(({ type }) => type)).not.toContain('voice_transcribe_done')
})

it('refuses what is no recording', async () => {
  expect(await speak({ request_id: 'v4' }, Buffer.from('RIFF'))).toMatchObject({ status: 422 })
})

it('reads aloud', async () => {
  const { body } = await device.ask('POST', '/api/voice/tts', {
    text: 'Bir iki üç',
    voice: 'tr-TR-EmelNeural',
    rate: '+4%',
  })
  const sound = await fetch(server.url + body.audio_url)
  expect(sound.headers.get('content-type')).toBe('audio/wav')
})
