import { browserNetwork, createServer, type Reply, type Server } from '@/platform/server'
import type { ConversationDetail } from '@/wire/conversations'

type Credential = (() => string | null | undefined) | null

/** Requests about prompts that throw where the server refuses, for callers to whom a refusal is an error. */
export function TovinApiClient(getDeviceId: Credential, getDeviceToken: Credential, server?: Server) {
  const id = () => getDeviceId?.() ?? ''
  const token = () => getDeviceToken?.() ?? ''
  const door = server ?? createServer(browserNetwork(), () => ({ id: id(), token: token() }))

  async function bodyOf<Body>(reply: Promise<Reply<Body>>, failure: string): Promise<Body | null> {
    const { ok, status, body } = await reply
    if (!ok) throw new Error(`${failure}${status}`)
    return body
  }

  const conversation = (convId: string) => `/api/conversations/${encodeURIComponent(convId)}`

  return {
    getHeaders: (customHeaders: Record<string, string> = {}) => ({
      'x-device-id': id(),
      'x-device-token': token(),
      ...customHeaders,
    }),
    getConversationState: (convId: string) =>
      bodyOf(door.get<ConversationDetail>(`${conversation(convId)}/state`), 'Durum alınamadı: '),
    sendPrompt: (payload: object) => bodyOf(door.post('/api/chat/send', payload), 'İstem gönderilemedi: '),
    appendToConversation: (convId: string, payload: object) =>
      bodyOf(door.post(`${conversation(convId)}/append`, payload), 'Ek istem iletilemedi: '),
    enqueuePrompt: (payload: object) => bodyOf(door.post('/api/chat/queue/enqueue', payload), 'Kuyruğa eklenemedi: '),
  }
}
