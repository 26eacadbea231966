import { ref } from 'vue'
import { randomBase36 } from '@/platform/ids'
import { keptFiles } from '@/platform/keptFiles'
import { localStore } from '@/platform/storage'
import { isSyntheticToolText } from '@/text/toolStatus'
import type { ReplyTo } from '@/wire/prompts'
import type { VoiceDraft } from '@/wire/voice'
import type { Workspace } from '@/workspace'
import type { AttachedFile } from '../attachments/contract'
import type { Voice, VoiceSendMode } from './contract'
import type { DraftCardRoom } from './draftCard'
import { createLeaving } from './leavingComposer'
import type { Placeholders } from './placeholders'
import type { RecordingRoom, TakenRecording } from './recording'
import type { Speech, VoiceRequest, VoiceRequestMeta } from './request'
import type { RequestIds } from './requestIds'
import { transcriptionForm } from './transcriptionForm'

type Room = Pick<
  Workspace,
  | 'attachments'
  | 'composer'
  | 'conversations'
  | 'documents'
  | 'replies'
  | 'running'
  | 'server'
  | 'snapshot'
  | 'toast'
  | 'turns'
>

interface Places {
  ids: RequestIds
  card: DraftCardRoom
  recording: RecordingRoom
  placeholders: Placeholders
  deliver(result: VoiceDraft, request: VoiceRequestMeta | null): Promise<void>
}

const inFlightKey = 'tovin_in_flight_voice_request'
/** Some 36 ms of sound. */
const SMALLEST_RECORDING = 1200
const TRY_AGAIN_MS = 3000
/** After so long nobody waits for a prompt to leave by itself any more. */
const SENDS_WITHIN_S = 15 * 60
const isLineDown = (status: number) => [0, 502, 503, 504].includes(status)

const lockOf = ({ meta }: Speech) => `tovin_${meta.requestId}`

const recordings = keptFiles<Speech>('tovin_recordings')

/** Recordings on their way to becoming words: any number at once, and none is lost with the line or the page. */
export function createRequests(workspace: Room, { ids, card, recording, placeholders, deliver }: Places) {
  const { leaveComposer, giveBack } = createLeaving(workspace, card)
  const isVoiceProcessing = ref(false)
  const requests = new Map<string, VoiceRequest>()
  const say = (message: string, title = 'Sesli İstem') => workspace.toast.showGuideToast(message, title)

  const isOpen = ({ meta }: Speech) => requests.has(meta.requestId)

  function open(speech: Speech, holdsComposer: boolean): VoiceRequest {
    const request = { ...speech, holdsComposer, left: null, lost: [], abort: new AbortController() }
    requests.set(speech.meta.requestId, request)
    // Another tab must not take up what this one works on.
    const isClosed = new Promise((resolve) => request.abort.signal.addEventListener('abort', resolve))
    void navigator.locks?.request(lockOf(speech), () => isClosed)
    showProcessing()
    return request
  }

  function close(request: VoiceRequest) {
    const { requestId } = request.meta
    requests.delete(requestId)
    request.abort.abort()
    void recordings.forget(requestId)
    rememberNewest()
    showProcessing()
  }

  const showProcessing = () =>
    (isVoiceProcessing.value = [...requests.values()].some(({ holdsComposer }) => holdsComposer))

  /** Should the page end now, the next one goes on. */
  function keep({ meta, sound, hint, existingDraft }: VoiceRequest) {
    const plain: VoiceRequestMeta = JSON.parse(JSON.stringify(meta))
    void recordings.keep(meta.requestId, { meta: plain, sound, hint, existingDraft })
  }

  const isSoundUnderWay = () => [...requests.values()].some(({ holdsComposer, sound }) => holdsComposer || sound)

  function rememberNewest() {
    const newest = [...requests.values()].at(-1)
    if (newest) localStore.writeJson(inFlightKey, newest.meta)
    else localStore.remove(inFlightKey)
  }

  // From the recording to the request.

  async function submitVoiceAudioToZizCore(isSent = false, mode: VoiceSendMode = 'queue') {
    const taken = recording.takeRecording()
    if (!taken) return
    const meta = describe(taken, isSent, mode)
    const existingDraft = taken.isRefining
      ? workspace.composer.cleanPromptText(workspace.composer.inputPrompt.value)
      : ''
    const leavesAlone = isSent && !meta.isForViewer && meta.editingTargetId === null
    const request = open({ meta, existingDraft, sound: null, hint: '' }, !leavesAlone)
    Object.assign(request, await taken.recorder.finish())
    if (!isOpen(request)) return
    const { sound } = request
    if (!sound || sound.size < SMALLEST_RECORDING) {
      close(request)
      return say(sound ? 'Ses algılanamadı, lütfen tekrar konuşun.' : 'Ses kaydı çok kısa, lütfen tekrar deneyin.')
    }
    const files = meta.isForViewer ? [] : [...workspace.attachments.attachedFiles.value]
    meta.attachments = files.map(workspace.attachments.cleanAttachmentItem)
    if (leavesAlone) {
      request.left = leaveComposer(request, files)
      placeholders.show(meta)
    }
    rememberNewest()
    keep(request)
    await upload(request, files)
    if (!isOpen(request)) return
    if (files.length) keep(request)
    await transcribe(request)
  }

  function describe({ origin, isRefining }: TakenRecording, isSent: boolean, mode: VoiceSendMode): VoiceRequestMeta {
    const { composer, documents, replies } = workspace
    const isForViewer = documents.isMdViewerRecording.value
    const queued = isForViewer ? null : composer.editingQueuedMessage.value
    const edited = isForViewer ? null : (queued ?? composer.editingPromptMessage.value)
    const reply = isForViewer ? null : replies.replyingToMessage.value
    return {
      requestId: `vreq_${Date.now()}_${randomBase36(5)}`,
      originConvId: origin.convId ?? '',
      originConvTitle: origin.convTitle,
      originProjId: origin.projId,
      originSubId: origin.subId,
      isRefiningNow: isRefining,
      editingTargetId: edited?.id ?? null,
      isEditingQueued: queued !== null,
      placeholderQueueId: null,
      directSendAfter: isSent,
      directSendMode: queued ? 'edit_queued' : mode,
      isForViewer,
      reply_to: reply ? { ...reply } : isSent && mode === 'append' && !isForViewer ? runningPrompt() : null,
      attachments: [],
      startedAt: Date.now() / 1000,
    }
  }

  /** Tells the server which prompt an addition belongs to. */
  function runningPrompt(): ReplyTo | null {
    const cards = workspace.conversations.messages.value
    const prompt = cards.findLast(({ sender, isQueued }) => sender === 'user' && !isQueued)
    if (!prompt) return null
    const text = isSyntheticToolText(prompt.text) ? '' : prompt.text.trim()
    const snippet = text.length > 90 ? `${text.slice(0, 90)}...` : text || 'Kullanıcı istemi'
    return { id: prompt.id, sender: prompt.sender, snippet, text_prefix: text.slice(0, 80) }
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
    const { abort, meta } = request
    const isLate = () => Date.now() / 1000 - meta.startedAt > SENDS_WITHIN_S
    for (let isFirst = true; ; isFirst = false) {
      const options = { form: transcriptionForm(request, conversationOf(meta)), signal: abort.signal }
      const { ok, status, body, detail } = await workspace.server.request<VoiceDraft>(
        'POST',
        '/api/voice/transcribe',
        options,
      )
      if (!isOpen(request)) return
      if (body?.status === 'cancelled') return close(request)
      const result = ok && body?.prompt?.trim() ? body : await askStatus(meta.requestId)
      if (!isOpen(request)) return
      if (result) return applyCompletedVoiceTranscript({ ...result, request_id: meta.requestId })
      if (!isLineDown(status) || isLate()) {
        const reason = ok ? 'Konuşma algılanamadı.' : status ? detail || 'Ses isteme dönüştürülemedi.' : ''
        return fail(request, reason || 'Ses işleme hatası oluştu.')
      }
      if (isFirst) say('Bağlantı yok. Kaydınız duruyor, bağlantı gelince işlenecek.')
      await new Promise((resolve) => setTimeout(resolve, TRY_AGAIN_MS))
      if (!isOpen(request)) return
    }
  }

  function conversationOf({ originConvId }: VoiceRequestMeta) {
    const { activeConversationId, currentIdOf } = workspace.conversations
    return currentIdOf(originConvId) || activeConversationId.value || localStore.read('tovin_active_conv_id')
  }

  async function askStatus(requestId: string): Promise<VoiceDraft | null> {
    const path = `/api/voice/status/${encodeURIComponent(requestId)}`
    const { ok, body } = await workspace.server.get<Partial<VoiceDraft> & { draft?: VoiceDraft | null }>(path)
    const result = body?.draft ?? body
    return ok && result?.prompt?.trim() ? (result as VoiceDraft) : null
  }

  /** The words come with the reply, as an event and on request: the first counts. */
  async function applyCompletedVoiceTranscript(result: VoiceDraft) {
    const { request_id: id, prompt, status } = result
    if (status === 'cancelled' || !prompt?.trim() || ids.cancelled.has(id) || ids.handled.has(id)) return
    const request = requests.get(id)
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

  function fail(request: VoiceRequest, reason: string) {
    drop(request)
    say(reason)
  }

  function drop(request: VoiceRequest) {
    close(request)
    placeholders.remove(request.meta)
    if (request.left) giveBack(request.left)
  }

  function cancelVoiceProcessing() {
    const waiting = [...requests.values()]
    const request = waiting.findLast(({ holdsComposer }) => holdsComposer) ?? waiting.at(-1)
    const id = request?.meta.requestId ?? null
    if (request) {
      ids.cancelled.add(id!)
      ids.handled.add(id!)
      drop(request)
    }
    if (!card.offered.voiceDraftCardOpen.value) card.offered.closeVoiceDraft()
    void workspace.server.post('/api/voice/cancel', { request_id: id })
    say('Ses işleme durduruldu ve iptal edildi.', 'Sesli İstem İptal')
  }

  // What an earlier page has left behind.

  async function resumeVoiceRequests() {
    const kept = await recordings.all()
    const last = localStore.readJson<VoiceRequestMeta>(inFlightKey)
    const isKept = kept.some(({ meta }) => meta.requestId === last?.requestId)
    if (last?.requestId && !isKept) kept.push({ meta: last, sound: null, hint: '', existingDraft: '' })
    const { held = [] } = (await navigator.locks?.query()) ?? {}
    const isWorkedOn = (speech: Speech) => isOpen(speech) || held.some(({ name }) => name === lockOf(speech))
    for (const speech of kept) if (!isWorkedOn(speech)) void resume(speech)
  }

  async function resume(speech: Speech) {
    const { meta } = speech
    const isLate = Date.now() / 1000 - meta.startedAt > SENDS_WITHIN_S
    // Nobody expects an old prompt to leave by itself any more, and files of the earlier page are gone.
    const directSendAfter = meta.directSendAfter && !isLate
    const attachments = meta.attachments.filter(({ url }) => !url.startsWith('blob:'))
    const holdsComposer = speech.sound !== null && !directSendAfter
    const request = open({ ...speech, meta: { ...meta, directSendAfter, attachments } }, holdsComposer)
    const result = await askStatus(meta.requestId)
    if (!isOpen(request)) return
    if (ids.handled.has(meta.requestId) || result?.server_dispatched) {
      ids.handled.add(meta.requestId)
      close(request)
    } else if (result) await applyCompletedVoiceTranscript({ ...result, request_id: meta.requestId })
    else if (request.sound) await transcribe(request)
    else if (isLate) close(request)
  }

  // How a recording ends.

  function finishVoiceAndDirectSend() {
    const { conversations, running, turns } = workspace
    const origin = recording.runningOrigin()?.convId ?? conversations.activeConversationId.value ?? ''
    const target = conversations.currentIdOf(origin)
    const isBusy = turns.isGenerating.value || target in running.runningConversations.value
    return submitVoiceAudioToZizCore(true, isBusy ? 'queue' : 'send')
  }

  return {
    isVoiceProcessing,
    isVoiceRecordingOrProcessingNow: () => recording.offered.isVoiceRecording.value || isSoundUnderWay(),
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
