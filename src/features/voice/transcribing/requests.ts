import { watch } from 'vue'
import { isAway, isRefusal } from '@/platform/requests/failures'
import { inTime, inTimeFor, patiently } from '@/platform/requests/patience'
import { SPOKEN_LEAVES_WITHIN_MS } from '@/text/prompts/spokenPrompts'
import { isLocalFile } from '@/wire/attachments'
import type { VoiceDraft } from '@/wire/voice'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '@/features/attachments/contract'
import type { Voice, VoiceSendMode } from '../contract'
import { describeRequest } from './describeRequest'
import type { DraftCardRoom } from '../draft/draftCard'
import { createInFlight } from './inFlight'
import { createLeaving } from './leavingComposer'
import { type Origin, originOnScreen } from './origin'
import type { Placeholders } from './placeholders'
import type { RecordingRoom } from '../recording/recording'
import type { Speech, VoiceRequest, VoiceRequestMeta } from './request'
import type { RequestIds } from './requestIds'
import type { RecordingState } from '../recording/recordingState'
import { transcriptionForm } from './transcriptionForm'

export type RequestNeighbours = Pick<
  Workspace,
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'crm'
  | 'documents'
  | 'projects'
  | 'questions'
  | 'replies'
  | 'running'
  | 'server'
  | 'snapshot'
  | 'toast'
  | 'users'
>

interface Places {
  ids: RequestIds
  card: DraftCardRoom
  recording: RecordingRoom
  placeholders: Placeholders
  recordingState: RecordingState
  deliver(result: VoiceDraft, request: VoiceRequestMeta | null): Promise<void>
}

/** Some 36 ms of sound. */
const SMALLEST_RECORDING = 1200
const TRY_AGAIN_MS = 3000
const LONGEST_WAIT_MS = 60_000
/** Its speaker may not, but may have the right back in a minute; or he has said so much that it is too long. */
const worthAQuestion = [401, 403, 413]
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

const isExpired = ({ startedAt }: VoiceRequestMeta) => Date.now() - startedAt * 1000 > SPOKEN_LEAVES_WITHIN_MS

function letExpire(meta: VoiceRequestMeta) {
  if (isExpired(meta)) meta.directSendAfter = false
}

/** Ends a request that its speaker has called off, or that a hanging line never delivers. */
function whileWanted({ abort, sound }: VoiceRequest): AbortSignal {
  const either = new AbortController()
  for (const signal of [abort.signal, inTimeFor(sound!).signal])
    signal.addEventListener('abort', () => either.abort(), { once: true })
  return either.signal
}

/** Recordings on their way to becoming words: any number at once, and none is lost with the line or the page. */
export function createRequests(
  workspace: RequestNeighbours,
  { ids, card, recording, placeholders, deliver, recordingState }: Places,
) {
  const { emptyComposer, refillComposer } = createLeaving(workspace, card)
  const requests = createInFlight(recordingState.isVoiceProcessing)
  const { isOpen, close } = requests
  const say = (message: string, icon = '⚠️', title = 'Sesli İstem') =>
    workspace.toast.showGuideToast(message, title, icon)

  // From the recording to the request.

  async function submitVoiceAudioToZizCore(isSent = false, mode: VoiceSendMode = 'queue', isCutOff = false) {
    const taken = recording.endRecording()
    if (!taken) return
    const here = originOnScreen(workspace)
    // Its speaker may have come to a contact, or gone from one, while he spoke.
    const isForContact = taken.origin.isForContact || here.isForContact
    // Only the card says where a draft from elsewhere would go.
    const nowAt = ({ convId }: Origin) => workspace.conversations.currentIdOf(convId ?? '')
    const isFromElsewhere = taken.isRefining && nowAt(taken.origin) !== nowAt(here)
    const meta = describeRequest(workspace, taken, isSent && !isForContact && !isFromElsewhere, mode)
    // Half a correction is read over first: saved at once, it would run.
    if (isCutOff) Object.assign(meta, { isEditingQueued: false, directSendMode: mode })
    const existingDraft = taken.isRefining
      ? workspace.composer.cleanPromptText(workspace.composer.inputPrompt.value)
      : ''
    const { sound, hint } = taken.recorder.finish()
    const request = requests.open({ meta, existingDraft, sound, hint: '' }, !meta.tookThemAlong)
    if (!sound || sound.size < SMALLEST_RECORDING) {
      close(request)
      return say(sound ? 'Ses algılanamadı, lütfen tekrar konuşun.' : 'Ses kaydı çok kısa, lütfen tekrar deneyin.')
    }
    const files = meta.isForViewer ? [] : [...workspace.attachments.attachedFiles.value]
    if (meta.tookThemAlong) {
      meta.attachments = files.map(workspace.attachments.cleanAttachmentItem)
      request.left = emptyComposer(request, files)
      placeholders.show(meta)
      request.hasPlace = true
    }
    requests.keep(request)
    const uploaded = upload(request, files)
    // What becomes a draft is wanted soon, and its files stay in the composer.
    await (meta.tookThemAlong ? uploaded : patiently(uploaded))
    request.hint = await hint
    if (!isOpen(request)) return
    if (files.length || request.hint) requests.keep(request)
    await transcribe(request)
  }

  /** The words do not wait for files that do not arrive. */
  async function upload(request: VoiceRequest, files: AttachedFile[]) {
    const { cleanAttachmentItem, uploadAttachmentFile } = workspace.attachments
    const ended = await Promise.all(files.map(uploadAttachmentFile))
    request.lost = ended.filter(({ uploadError }) => uploadError)
    request.meta.attachments = ended.filter((file) => !request.lost.includes(file)).map(cleanAttachmentItem)
  }

  // From the request to the words.

  /** Asks until the server has answered: a line that is down only delays the words. */
  async function transcribe(request: VoiceRequest) {
    const { meta } = request
    await requests.waitForEarlier(request)
    for (let wait = TRY_AGAIN_MS; isOpen(request); wait = Math.min(2 * wait, LONGEST_WAIT_MS)) {
      letExpire(meta)
      const reply = await workspace.server.request<VoiceDraft>('POST', '/api/voice/transcribe', {
        form: transcriptionForm(request, workspace.conversations.currentIdOf(meta.originConvId)),
        signal: whileWanted(request),
      })
      if (!isOpen(request)) return
      if (reply.body?.status === 'cancelled') return drop(request)
      let result = reply.ok && reply.body?.prompt?.trim() ? reply.body : (await askStatus(meta.requestId)).result
      if (!isOpen(request)) return
      if (!result && !isAway(reply)) {
        const failure = reply.ok ? 'Konuşma algılanamadı.' : reply.detail || 'Ses isteme dönüştürülemedi.'
        const isFinal = reply.ok || (isRefusal(reply) && !worthAQuestion.includes(reply.status))
        if (!isFinal && !(await isGivenUp(failure))) return transcribe(request)
        if (isOpen(request)) drop(request)
        return isFinal ? say(failure) : undefined
      }
      if (!result && wait === TRY_AGAIN_MS) say('Bağlantı yok. Kaydınız duruyor, bağlantı gelince işlenecek.', '⏳')
      result ??= await askWhenLineIsBack(request, wait)
      if (result && isOpen(request)) return applyCompletedVoiceTranscript({ ...result, request_id: meta.requestId })
    }
  }

  /** The server has stumbled over a recording that it may well understand the next time. */
  const isGivenUp = (failure: string) =>
    workspace.questions.ask({
      title: 'Sesli İstem',
      text: `${failure} Kaydınız duruyor.`,
      confirm: 'Kaydı Sil',
      cancel: 'Tekrar Dene',
      isDangerous: true,
    })

  /** Perhaps only the answer was lost: a recording that the server knows is not sent to it again. */
  async function askWhenLineIsBack(request: VoiceRequest, wait: number): Promise<VoiceDraft | null> {
    await pause(wait)
    while (isOpen(request)) {
      const { isReached, result } = await askStatus(request.meta.requestId)
      if (isReached) return result
      await pause(TRY_AGAIN_MS)
    }
    return null
  }

  async function askStatus(requestId: string): Promise<{ isReached: boolean; result: VoiceDraft | null }> {
    const path = `/api/voice/status/${encodeURIComponent(requestId)}`
    type Status = Partial<VoiceDraft> & { draft?: VoiceDraft | null }
    const { ok, status, body } = await workspace.server.get<Status>(path, inTime())
    const found = body?.draft ?? body
    const result = ok && found?.prompt?.trim() ? (found as VoiceDraft) : null
    return { isReached: !isAway({ status }), result }
  }

  /** The words come with the reply, as an event and on request: the first counts. */
  async function applyCompletedVoiceTranscript(result: VoiceDraft) {
    const { request_id: id, prompt, status } = result
    if (status === 'cancelled' || !prompt?.trim() || ids.cancelled.has(id) || ids.handled.has(id)) return
    const request = requests.find(id)
    if (request) {
      ids.handled.add(id)
      close(request)
      // Files that the prompt had to leave behind are the next one's.
      if (request.left) workspace.attachments.attachedFiles.value.unshift(...request.lost)
      if (request.meta.directSendAfter && !card.offered.voiceDraftCardOpen.value) card.clearServerVoiceDraft()
    }
    await deliver(result, request?.meta ?? null)
  }

  // When nothing comes of it.

  function drop(request: VoiceRequest) {
    close(request)
    placeholders.remove(request.meta)
    if (request.left) refillComposer(request.left)
  }

  function cancelVoiceProcessing() {
    const request = requests.newest()
    const id = request?.meta.requestId ?? null
    if (request) {
      ids.cancelled.add(id!)
      ids.handled.add(id!)
      drop(request)
    }
    if (!card.offered.voiceDraftCardOpen.value) card.offered.closeVoiceDraft()
    void workspace.server.post('/api/voice/cancel', { request_id: id })
    say('Ses işleme durduruldu ve iptal edildi.', '', 'Sesli İstem İptal')
  }

  // What an earlier page has left behind.

  async function resumeVoiceRequests() {
    const isOwn = ({ meta: { writer } }: Speech) => !writer || writer === workspace.users.currentUserAccount.value.id
    await requests.takeUp((speech) => isOwn(speech) && void resume(speech))
  }

  async function resume(speech: Speech) {
    const attachments = speech.meta.attachments.filter((file) => !isLocalFile(file))
    // What somebody writes here by now is nothing that it corrects.
    const { cleanPromptText, inputPrompt } = workspace.composer
    const isTheSame = cleanPromptText(inputPrompt.value) === speech.existingDraft
    const isRefiningNow = speech.meta.isRefiningNow && (isTheSame || !card.offered.isTypingWithKeyboard.value)
    const meta = { ...speech.meta, attachments, isRefiningNow }
    letExpire(meta)
    const request = requests.open({ ...speech, meta }, speech.sound !== null && !meta.directSendAfter)
    // Its composer has ended with that page: what it corrects is nowhere else.
    if (meta.tookThemAlong) request.left = { text: speech.existingDraft, card: null, attachments, replyTo: null }
    const { result } = await askStatus(meta.requestId)
    if (!isOpen(request)) return
    if (ids.handled.has(meta.requestId) || result?.server_dispatched) {
      ids.handled.add(meta.requestId)
      close(request)
    } else if (result) await applyCompletedVoiceTranscript(result)
    else if (request.sound) {
      request.hasPlace = meta.directSendAfter
      showPlaces()
      await transcribe(request)
    } else if (isExpired(meta)) close(request)
  }

  function showPlaces() {
    for (const { hasPlace, meta } of requests.all()) if (hasPlace) placeholders.showAgain(meta)
  }
  watch(workspace.conversations.messages, showPlaces)

  // How a recording ends.

  function finishVoiceAndDirectSend() {
    const { conversations, running } = workspace
    const origin = recording.runningOrigin()?.convId ?? conversations.activeConversationId.value ?? ''
    const target = conversations.currentIdOf(origin)
    return submitVoiceAudioToZizCore(true, running.runsIn(target) ? 'queue' : 'send')
  }

  return {
    isVoiceRecordingOrProcessingNow: () => recordingState.isVoiceRecording.value || requests.isSoundUnderWay(),
    submitVoiceAudioToZizCore,
    finishVoiceToDraft: () => submitVoiceAudioToZizCore(false),
    finishVoiceAndDirectSend,
    finishVoiceAndDirectAppend: () => submitVoiceAudioToZizCore(true, 'append'),
    cancelVoiceProcessing,
    handleVoiceTranscribeDoneWs: ({ request_id = '', prompt = '', ...event }) =>
      void applyCompletedVoiceTranscript({ request_id, prompt, ...event }),
    resumeVoiceRequests,
  } satisfies Partial<Voice>
}
