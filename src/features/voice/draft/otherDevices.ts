import { watch } from 'vue'
import { normalizePromptMatch } from '@/text/prompts/matching'
import { epochSeconds, isPrompt } from '@/wire/cards'
import type { VoiceDraft } from '@/wire/voice'
import type { Workspace } from '@/workspace'
import type { RequestIds } from '../transcribing/requestIds'
import type { DraftCardRoom } from './draftCard'
import { showDraft } from './showDraft'

export type Neighbours = Pick<Workspace, 'access' | 'catchingUp' | 'composer' | 'conversations' | 'running' | 'server'>

const ASK_EVERY_MS = 4000
/** An older draft of the server's is past. */
const FRESH_FOR_S = 900

/** The same words may stand in the card of another device. That one tells nobody what becomes of them: one has to look. */
export function followOtherDevices(
  workspace: Neighbours,
  card: DraftCardRoom,
  { cancelled, handled }: RequestIds,
  isSomebodyBusy: () => boolean,
) {
  const { catchingUp, composer, conversations, running, server } = workspace
  const { voiceDraftCardOpen } = card.offered
  let asking: ReturnType<typeof setInterval> | undefined

  function isAsked(): boolean {
    const { at: spokenAt } = card.heard() ?? {}
    if (!voiceDraftCardOpen.value || !spokenAt) return false
    const words = normalizePromptMatch(composer.inputPrompt.value)
    const isSame = (text?: string) => normalizePromptMatch(text) === words
    const mark = card.offered.voiceDraftMark()
    const isIts = (id?: string) => id?.endsWith(mark)
    const isLater = (time?: string) => time !== undefined && epochSeconds(time) * 1000 > spokenAt
    const underWay = Object.values(running.runningConversations.value)
    return (
      conversations.messages.value.some((one) => isPrompt(one) && isLater(one.created_at) && isSame(one.text)) ||
      underWay.some(
        ({ prompt, firstPromptId, startedAt = 0 }) =>
          isIts(firstPromptId) || (startedAt > server.deviceTime(spokenAt / 1000) && isSame(prompt)),
      ) ||
      // While this device slept or had no line.
      catchingUp.lastEnded.value.some(({ item_id, queue_item_id }) => isIts(queue_item_id || item_id))
    )
  }

  const askForDraft = () => server.get<{ draft?: VoiceDraft | null }>('/api/voice/last-draft')

  async function restoreServerDraft() {
    const { deviceId, deviceToken } = workspace.access
    if (!deviceId.value || !deviceToken.value) return
    const found = (await askForDraft()).body?.draft
    if (!found?.prompt?.trim() || !found.created_at) return
    const isFresh = server.now() / 1000 - found.created_at < FRESH_FOR_S
    const isKnown = handled.has(found.request_id) || cancelled.has(found.request_id)
    if (isFresh && !isKnown && !isSomebodyBusy()) openServerDraft(found)
  }

  function openServerDraft({ request_id, prompt, ...facts }: VoiceDraft) {
    handled.add(request_id)
    const origin = {
      convId: facts.conversation_id ?? null,
      convTitle: facts.conversation_title ?? '',
      projId: facts.project_id ?? '',
      subId: facts.subproject_id ?? null,
    }
    const heard = { id: request_id, at: server.now(), isOffered: true }
    showDraft(card, prompt.trim(), origin, heard, { seconds: facts.duration_seconds })
  }

  /** The server offers a draft until its own device sends or drops it. */
  async function askForOffer() {
    const heard = card.heard()
    if (!heard?.isOffered || document.hidden) return
    const { ok, body } = await askForDraft()
    if (ok && body && body.draft?.request_id !== heard.id && card.heard() === heard) card.letGo()
  }

  function followOffer(isOpen: boolean) {
    clearInterval(asking)
    if (!isOpen) return
    asking = setInterval(askForOffer, ASK_EVERY_MS)
    void askForOffer()
  }

  watch(isAsked, (isSent) => isSent && card.letGo(), { immediate: true })
  watch(voiceDraftCardOpen, followOffer, { immediate: true })
  return { restoreServerDraft, openServerDraft }
}
