import type { VoiceDraft } from '@/wire/voice'
import type { Workspace } from '@/workspace'
import type { DraftCardRoom } from './draftCard'

const ASK_EVERY_MS = 4000

let asking: ReturnType<typeof setInterval> | undefined

/** The server offers a draft until a device sends or drops it. It tells nobody, so the card on show asks. */
export function followOffer({ server }: Pick<Workspace, 'server'>, card: DraftCardRoom, id: string) {
  clearInterval(asking)
  asking = setInterval(ask, ASK_EVERY_MS)
  return ask()

  async function ask() {
    if (card.offeredId() !== id) return clearInterval(asking)
    if (document.hidden) return
    const { ok, body } = await server.get<{ draft?: VoiceDraft | null }>('/api/voice/last-draft')
    if (ok && body && body.draft?.request_id !== id) card.letGo(id)
  }
}
