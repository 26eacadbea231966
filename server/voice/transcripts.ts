import type { VoiceDraft } from '../../src/wire/voice.ts'
import type { Company } from '../company.ts'
import { now } from '../chat/turn.ts'

/** What the page says of a recording. */
export interface Recording {
  request_id: string
  seconds: number
  existing_draft: string
  raw_speech_hint: string
  project_id: string
  subproject_id: string | null
  conversation_id: string
  conversation_title: string
  direct_send: boolean
  direct_send_mode: string
  item_id?: string
  reply_to: VoiceDraft['reply_to']
  attachments: NonNullable<VoiceDraft['attachments']>
}

const listening = 900
const heard = 'Yarınki toplantı için kısa bir gündem hazırla ve ekibe gönder.'
/** Those the page finishes itself: an edit is saved there, and the document viewer sends on its own. */
const finishedByPage = new Set(['direct', 'edit_queued'])

/**
 * Listens to recordings. It understands nothing, and says so by always hearing the same sentence. What somebody has
 * spoken is told to him alone, at all his devices.
 */
export function createVoice(company: Company) {
  const { records, sockets, delivery, queue, pace } = company
  const drafts = records.shelf<VoiceDraft>('voice_drafts')
  const last = records.shelf<VoiceDraft>('voice_last_draft')
  const running = new Map<string, AbortController>()
  /** Tests choose what is heard, and whether a direct send is carried out here. */
  const manner = { heard: '', dispatches: true }
  const keyOf = (speaker: string, requestId: string) => `${speaker} ${requestId}`

  async function transcribe(recording: Recording, deviceId: string, speaker: string): Promise<VoiceDraft> {
    const { request_id } = recording
    const key = keyOf(speaker, request_id)
    const known = drafts.get(key)
    if (known) return known
    const work = new AbortController()
    running.set(key, work)
    try {
      await pace.pause(listening, work.signal)
    } catch {
      return { request_id, prompt: '', status: 'cancelled' }
    } finally {
      running.delete(key)
    }
    // The page asks again when it has lost the line.
    const done = drafts.get(key)
    if (done) return done
    const draft = finish(recording, deviceId, speaker)
    sockets.sendToPerson(speaker, { type: 'voice_transcribe_done', ...draft })
    return draft
  }

  function finish(recording: Recording, deviceId: string, speaker: string): VoiceDraft {
    const { existing_draft, raw_speech_hint, seconds, ...facts } = recording
    const words = raw_speech_hint || manner.heard || heard
    const draft: VoiceDraft = {
      ...facts,
      prompt: [existing_draft, words].filter(Boolean).join(' '),
      is_merged: Boolean(existing_draft),
      duration_seconds: Math.round(seconds * 10) / 10,
      created_at: now(),
      status: 'done',
    }
    return records.together(() => {
      if (!recording.direct_send) last.put(speaker, draft)
      else if (manner.dispatches && !finishedByPage.has(recording.direct_send_mode)) dispatch(draft, deviceId, speaker)
      drafts.put(keyOf(speaker, recording.request_id), draft)
      return draft
    })
  }

  /** Sends the spoken prompt on the way of every other. */
  function dispatch(draft: VoiceDraft, deviceId: string, asked_by: string) {
    const { prompt, attachments, reply_to, conversation_id = '', project_id, subproject_id, item_id } = draft
    const mode = draft.direct_send_mode
    const isForQueue = mode === 'queue'
    if (isForQueue && item_id)
      queue.add(conversation_id, { id: item_id, text: prompt, attachments, reply_to, asked_by, _isVoicePrompt: true })
    const receipt = delivery.accept(
      {
        action: mode === 'append' ? 'append' : 'send',
        force_queue: isForQueue,
        item_id,
        prompt,
        attachments,
        reply_to,
        conversation_id,
        project_id,
        subproject_id,
      },
      deviceId,
      asked_by,
    )
    const isWaiting =
      receipt.status === 'queued' && queue.list(receipt.conversation_id).some(({ id }) => id === item_id)
    Object.assign(draft, { server_dispatched: true, is_queued: isWaiting })
  }

  return {
    manner,
    transcribe,
    find: (speaker: string, id: string) => drafts.get(keyOf(speaker, id)),
    cancel: (speaker: string, id: string) => running.get(keyOf(speaker, id))?.abort(),
    last: (speaker: string) => last.get(speaker),
    forgetLast: (speaker: string) => last.remove(speaker),
  }
}

export type Voice = ReturnType<typeof createVoice>
