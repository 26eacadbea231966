// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { Ref } from 'vue'
import type { Documents } from '@/features/documents/contract'
import type { ChatMessage } from '@/wire/conversations'
import type { VoiceDraft } from '@/wire/voice'
import type { Workspace } from '@/workspace'
import type { SeenRequest } from '../../../tests/support/fakeNetwork'
import { held } from '../../../tests/support/conversationPage'
import { createDraftSending } from './draft/draftSending'
import './inside'
import { formatVoiceTimer } from './recording/recordingTime'
import { answer, openChat, prompt, streaming } from '../../../tests/support/openChat'
import { signInNext } from '../../../tests/support/signInNext'

const transcribe = 'POST /api/voice/transcribe'
const sound = btoa('\0'.repeat(2000))
const words = 'Yarın için gündem hazırla'
const settled = () => new Promise((resolve) => setTimeout(resolve))
const formOf = ({ body }: SeenRequest) => Object.fromEntries((body as FormData).entries())

/** The server hears `words`, unless a test says otherwise, and leaves it to the page to send them. */
const hears =
  (result: Partial<VoiceDraft> = {}) =>
  (request: SeenRequest) => ({ request_id: formOf(request).request_id, prompt: words, status: 'done', ...result })

/** A phone that records, and on it the conversation "open". */
async function page(...chat: Parameters<typeof openChat>) {
  const shell = {
    getNativeVoiceAmplitude: () => 100,
    startNativeVoiceRecord: vi.fn(() => true),
    stopNativeVoiceRecordBase64: vi.fn(() => sound),
    cancelNativeVoiceRecord: vi.fn(),
  }
  vi.stubGlobal('TovinUpdater', shell)
  const open = await openChat(...chat)
  const field = document.body.appendChild(document.createElement('div'))
  open.composer.chatTextarea.value = field
  open.composer.startComposer()
  Object.assign(open.routes, { [transcribe]: hears(), 'DELETE /api/voice/last-draft': {}, 'POST /api/chat/*': {} })
  Object.assign(open.routes, { 'POST /api/voice/cancel': {}, 'DELETE /api/chat/*': {}, 'PATCH /api/chat/*': {} })
  const toast = vi.spyOn(open.toast, 'showGuideToast')
  const said = () => toast.mock.lastCall?.[0]

  async function speak(isRefining = false) {
    vi.setSystemTime(Date.now() + 1000)
    await open.voice.startVoiceRecording(isRefining)
    expect(open.voice.isVoiceRecording.value).toBe(true)
  }
  const text = () => open.composer.inputPrompt.value
  const sendDraft = () => open.insideOf(createDraftSending).approveAndSendVoiceDraft()
  return { ...open, shell, said, speak, text, field, sendDraft }
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  localStorage.clear()
  document.body.replaceChildren()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it.each([
  [0, '00:00'],
  [-3, '00:00'],
  ['kayıt', '00:00'],
  [65.9, '01:05'],
  [6000, '100:00'],
])('shows %j seconds as %s', (seconds, shown) => {
  expect(formatVoiceTimer(seconds)).toBe(shown)
})

describe('a recording', () => {
  it('begins once for a press and its click, and leaves nothing behind when it is dropped', async () => {
    const { voice, shell } = await page([])
    await Promise.all([voice.startVoiceRecording(), voice.startVoiceRecording()])
    expect(shell.startNativeVoiceRecord).toHaveBeenCalledOnce()
    voice.toggleVoiceRecording()
    expect(shell.cancelNativeVoiceRecord).toHaveBeenCalledOnce()
    expect([voice.isVoiceRecording.value, voice.voicePeakLevel.value]).toEqual([false, 0])
    await voice.finishVoiceToDraft()
    expect(shell.stopNativeVoiceRecordBase64).not.toHaveBeenCalled()
  })

  it.each([
    [57, 0, 'goes on'],
    [58, 0, 'is sent'],
    [200, 60, 'is sent'],
    [-57, 0, 'goes on'],
    [-58, 0, 'is dropped'],
    [-90, -300, 'goes on'],
  ])('pulled by %i px, and down by %i px, it %s', async (right, down, what) => {
    const { voice, speak, shell } = await page([])
    await speak()
    const touch = (clientX: number, clientY: number) => ({ touches: [{ clientX, clientY }] }) as unknown as TouchEvent
    voice.onOrbTouchStart(touch(300, 800))
    voice.onOrbTouchMove(touch(300 + right, 800 + down))
    expect(Math.abs(voice.orbSwipeOffsetX.value)).toBeLessThanOrEqual(90)
    voice.onOrbTouchEnd()
    const ended = shell.stopNativeVoiceRecordBase64.mock.calls.length ? 'is sent' : 'is dropped'
    expect(voice.isVoiceRecording.value ? 'goes on' : ended).toBe(what)
  })

  it.each<[string, (page: Pick<Workspace, 'projects' | 'users'>) => Ref<boolean>]>([
    ['behind the lock', ({ users }) => users.isAppSessionLocked],
    ['where no project is left', ({ projects }) => projects.hasNoProject],
  ])('pauses %s, keeps what was said, and goes on when its speaker wants it', async (_where, coverOf) => {
    const { voice, speak, shell, text, ...others } = await page([])
    const pause = vi.fn()
    Object.assign(shell, { pauseNativeVoiceRecord: pause })
    others.users.isAppSessionLocked.value = false
    await speak()
    expect(voice.isVoicePaused.value).toBe(false)
    const cover = coverOf(others)
    cover.value = true
    expect([voice.isVoicePaused.value, pause.mock.lastCall]).toEqual([true, [true]])
    cover.value = false
    expect(voice.isVoicePaused.value).toBe(true)
    voice.togglePauseVoiceRecording()
    expect(pause.mock.lastCall).toEqual([false])
    await voice.finishVoiceToDraft()
    expect(text()).toBe(words)
  })

  it.each([
    ['for a contact', 'crm', 'crm', null],
    ['begun for a contact', 'crm', 'chat', null],
    ['ended beside one', 'chat', 'crm', 'open'],
  ])('%s is read over first, and leads to no other conversation', async (_, beginning, end, origin) => {
    const { screens, sent, speak, text, voice } = await page([])
    screens.switchMainScreen(beginning)
    await speak()
    screens.switchMainScreen(end)
    await voice.finishVoiceAndDirectSend()
    const { direct_send, conversation_id = null } = formOf(sent(transcribe)[0]!)
    expect([direct_send, conversation_id]).toEqual(['false', origin])
    expect([text(), voice.voiceDraftOriginConvId.value]).toEqual([words, origin])
  })

  it('keeps its words for its speaker when somebody else has signed in', async () => {
    const first = await page([])
    first.routes[transcribe] = held({}).answer
    await first.speak()
    void first.voice.finishVoiceToDraft()
    await settled()
    const { requestId } = JSON.parse(localStorage.getItem('tovin_in_flight_voice_request')!)
    const done = { draft: { request_id: requestId, prompt: words, status: 'done' } }
    for (const [username, heard] of [
      ['talvia', ''],
      ['orvel', words],
    ] as const) {
      signInNext(username)
      const { routes, text, voice } = await page([])
      routes[`GET /api/voice/status/${requestId}`] = done
      await voice.resumeVoiceRequests()
      await vi.waitFor(() => expect(text()).toBe(heard))
    }
  })

  it('joins what is being written in another tab when its own was closed, also where it corrects a draft', async () => {
    const other = await page([])
    const closed = await page([])
    closed.composer.setDraft('Gündem')
    closed.routes[transcribe] = held({}).answer
    await closed.speak(true)
    void closed.voice.finishVoiceToDraft()
    await settled()
    const { requestId } = JSON.parse(localStorage.getItem('tovin_in_flight_voice_request')!)
    other.routes[`GET /api/voice/status/${requestId}`] = { draft: { request_id: requestId, prompt: words } }
    other.composer.setDraft('Yarım')
    await other.voice.resumeVoiceRequests()
    await vi.waitFor(() => expect(other.text()).toBe(`Yarım\n\n${words}`))
  })

  it('waits for the owner to allow the microphone', async () => {
    const { voice, shell, said } = await page([])
    const isAllowed = vi.fn(() => false)
    Object.assign(shell, { hasMicrophonePermission: isAllowed, ensureMicrophonePermission: vi.fn() })
    await voice.startVoiceRecording()
    expect(said()).toContain('Mikrofon izni istendi')
    isAllowed.mockReturnValue(true)
    window.onNativeMicrophonePermissionResult!(true)
    await settled()
    expect(voice.isVoiceRecording.value).toBe(true)
    expect(window.onNativeMicrophonePermissionResult).toBeUndefined()
  })

  it.each([
    [78, false],
    [79, true],
    [0, true],
  ])('in version %i of the app: %s', async (version, canRecord) => {
    const { voice, shell, updates } = await page([])
    const update = vi.spyOn(updates, 'triggerAppUpdate').mockImplementation(() => {})
    Object.assign(shell, { getVersionCode: () => version })
    await voice.startVoiceRecording()
    expect([voice.isVoiceRecording.value, update.mock.calls.length]).toEqual([canRecord, canRecord ? 0 : 1])
  })

  it('that began too late for its speaker never runs', async () => {
    const { voice, shell } = await page([])
    shell.startNativeVoiceRecord.mockReturnValue(false)
    const stop = vi.fn()
    const microphone = held({ getTracks: () => [{ stop }] })
    vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: microphone.answer } })
    const start = voice.startVoiceRecording()
    vi.setSystemTime(Date.now() + 60_000)
    await voice.startVoiceRecording()
    voice.cancelVoiceRecording()
    microphone.release()
    await start
    expect(voice.isVoiceRecording.value).toBe(false)
    expect(stop).toHaveBeenCalledOnce()
  })

  it.each([
    ['', 'Ses algılanamadı, lütfen tekrar konuşun.'],
    [btoa('kisa'.repeat(40)), 'Ses algılanamadı, lütfen tekrar konuşun.'],
  ])('without a word in it takes nothing from the composer (%#)', async (heard, complaint) => {
    const { voice, shell, speak, said, attachments, shown, sent } = await page([])
    const file = attachments.addAttachedFile(new File(['not'], 'not.pdf'))
    await speak()
    shell.stopNativeVoiceRecordBase64.mockReturnValue(heard)
    await voice.finishVoiceAndDirectSend()
    expect(said()).toBe(complaint)
    expect(attachments.attachedFiles.value).toEqual([file])
    expect([shown(), sent(transcribe)]).toEqual([[], []])
  })
})

describe('a spoken draft', () => {
  it('opens with its words, and each correction adds a version', async () => {
    const { voice, composer, speak, text, sent, routes, field } = await page([])
    await speak()
    await voice.finishVoiceToDraft()
    expect([text(), field.textContent, voice.voiceDraftCardOpen.value]).toEqual([words, '', true])
    expect(formOf(sent(transcribe)[0]!)).toMatchObject({
      existing_draft: '',
      direct_send: 'false',
      conversation_id: 'open',
    })

    routes[transcribe] = hears({ prompt: 'Kısa bir gündem hazırla' })
    vi.setSystemTime(Date.now() + 1000)
    composer.handleSendAction() // The round button is a microphone then, and sends nothing.
    await vi.waitFor(() => expect(voice.voiceIsRefining.value).toBe(true))
    await voice.finishVoiceToDraft()
    expect(formOf(sent(transcribe)[1]!).existing_draft).toBe(words)
    expect(voice.voiceDraftHistory.value).toEqual([words, 'Kısa bir gündem hazırla'])
    voice.stepVoiceDraftHistory(-1)
    expect(text()).toBe(words)
    expect(voice.voiceIsRefining.value).toBe(false)
  })

  it('joins what was typed before', async () => {
    const { voice, speak, text, composer } = await page([])
    composer.setDraft('Şunu unutma:')
    await speak()
    await voice.finishVoiceToDraft()
    expect(text()).toBe(`Şunu unutma:\n\n${words}`)
  })

  it('comes back after a reload, and is sent as a spoken prompt', async () => {
    const first = await page([])
    await first.speak()
    await first.voice.finishVoiceToDraft()
    const { voice, composer, card, conversations, sent, sendDraft } = await page([])
    await voice.restoreVoiceDraftState()
    expect(composer.inputPrompt.value).toBe(words)
    expect(sent('GET /api/voice/last-draft')).toEqual([])
    await sendDraft()
    expect(card(conversations.messages.value[0]!.id)).toMatchObject({ text: words, _isVoicePrompt: true })
    expect(voice.isVoicePromptActive()).toBe(false)
    expect(localStorage.getItem('tovin_voice_draft_state')).toBeNull()
  })

  it.each<[string, Partial<VoiceDraft>, string, boolean]>([
    ['a fresh one opens', {}, '', true],
    ['one of a quarter of an hour ago does not', { created_at: -900 }, '', false],
    ['nor one that was known', { request_id: 'vreq_known' }, '', false],
    ['nor over something typed', {}, 'yarım', false],
  ])('from the server: %s', async (_, draft, typed, isOpen) => {
    localStorage.setItem('tovin_handled_voice_reqs', '["vreq_known"]')
    const { voice, routes, access, composer } = await page([])
    Object.assign(access.deviceId, { value: 'dev_1' })
    Object.assign(access.deviceToken, { value: 't' })
    composer.setDraft(typed)
    const created_at = Date.now() / 1000 + (draft.created_at ?? -60)
    routes['GET /api/voice/last-draft'] = { draft: { request_id: 'vreq_1', prompt: words, ...draft, created_at } }
    await voice.restoreVoiceDraftState()
    expect(voice.voiceDraftCardOpen.value).toBe(isOpen)
  })
})

describe('a spoken prompt that leaves at once', () => {
  it('shows its place, then its words, and touches nothing written meanwhile', async () => {
    const { voice, speak, text, composer, routes, shown, card, conversations, hear, sent } = await page([])
    const reply = held({})
    const dispatched = hears({ server_dispatched: true })
    routes[transcribe] = async (request: SeenRequest) => (await reply.answer(), dispatched(request))
    voice.startVoice()
    await speak()
    const isDone = voice.finishVoiceAndDirectSend()
    await settled()
    const place = ['user: 🎙️ Ses işleniyor ve metne dönüştürülüyor...']
    expect(shown()).toEqual(place)
    await conversations.loadConversation('else')
    expect(shown()).toEqual([])
    await conversations.loadConversation('open')
    expect(shown()).toEqual(place)
    const { id } = conversations.messages.value[0]!
    composer.setDraft('Yeni istem')
    hear('voice_transcribe_done', dispatched(sent(transcribe)[0]!) as VoiceDraft)
    reply.release()
    await isDone
    expect(shown()).toEqual([`user: ${words}`, '~tovin: '])
    expect(card(id)._isVoiceTranscribing).toBeFalsy()
    expect(text()).toBe('Yeni istem')
    expect(formOf(sent(transcribe)[0]!)).toMatchObject({ item_id: id, direct_send: 'true', direct_send_mode: 'send' })
  })

  it('is one of two when two are spoken, whichever is understood first', async () => {
    const { voice, speak, routes, shown } = await page([prompt('user_1', 'yaz'), streaming('step_1', 'Yazıyorum')])
    const first = held({})
    let spoken = 0
    routes[transcribe] = async (request: SeenRequest) => {
      const isFirst = ++spoken === 1
      if (isFirst) await first.answer()
      return hears({ prompt: isFirst ? 'Bir' : 'İki', server_dispatched: true, is_queued: true })(request)
    }
    const ends = []
    for (let count = 0; count < 2; count++) {
      await speak()
      ends.push(voice.submitVoiceAudioToZizCore(true, 'queue'))
      await settled()
    }
    await ends[1]
    expect(shown().slice(2)).toEqual(['…user: 🎙️ Ses işleniyor ve metne dönüştürülüyor...', '…user: İki'])
    first.release()
    await ends[0]
    expect(shown().slice(2)).toEqual(['…user: Bir', '…user: İki'])
  })

  it('runs before a short afterthought that would be understood first', async () => {
    const { voice, speak, routes, sent } = await page([])
    const first = held({})
    routes[transcribe] = async (request: SeenRequest) => {
      if (sent(transcribe).length === 1) await first.answer()
      return hears({ server_dispatched: true })(request)
    }
    for (let count = 0; count < 2; count++) {
      await speak()
      void voice.submitVoiceAudioToZizCore(true, 'send')
      await settled()
    }
    expect(sent(transcribe)).toHaveLength(1)
    first.release()
    await vi.waitFor(() => expect(sent(transcribe)).toHaveLength(2))
  })

  it('does not wait for one whose sound was lost with the page before', async () => {
    const before = await page([])
    before.routes[transcribe] = held({}).answer
    for (const { voice, speak, sent } of [before, await page([])]) {
      await voice.resumeVoiceRequests()
      await speak()
      void voice.submitVoiceAudioToZizCore(true, 'send')
      await vi.waitFor(() => expect(sent(transcribe)).toHaveLength(1))
    }
  })

  it.each([
    ['the server sends it', false, true],
    ['the page sends it', false, false],
    ['the server sends it, its speaker is elsewhere', true, true],
    ['the page sends it, its speaker is elsewhere', true, false],
  ])('runs before what was written behind it: %s', async (_, hasLeft, server_dispatched) => {
    const { voice, speak, routes, conversations, composer, sent } = await page([
      prompt('user_1', 'yaz'),
      streaming('step_1', 'Yazıyorum'),
    ])
    const reply = held({})
    const isSent = { server_dispatched, is_queued: server_dispatched }
    routes[transcribe] = async (request: SeenRequest) => (await reply.answer(), hears(isSent)(request))
    await speak()
    const isDone = voice.submitVoiceAudioToZizCore(true, 'queue')
    await settled()
    void composer.sendPrompt({ text: 'Sonra bunu', how: 'queue' })
    const told = () => sent('POST /api/chat/queue/enqueue').map(({ body }) => body.text)
    const place = '🎙️ Ses işleniyor ve metne dönüştürülüyor...'
    await vi.waitFor(() => expect(told()).toEqual([place]))
    if (hasLeft) await conversations.loadConversation('else')
    reply.release()
    await isDone
    await vi.waitFor(() => expect(told()).toEqual([place, ...(server_dispatched ? [] : [words]), 'Sonra bunu']))
  })

  it('is not sent when its owner has taken it out of the queue meanwhile', async () => {
    const { voice, speak, routes, queue, sent, shown } = await page([prompt('user_1', 'yaz'), streaming('step_1', '')])
    const reply = held({})
    routes[transcribe] = async (request: SeenRequest) => (await reply.answer(), hears()(request))
    await speak()
    const isDone = voice.submitVoiceAudioToZizCore(true, 'queue')
    await settled()
    queue.doRemoveFromQueue(queue.messageQueue.value[0]!.id)
    await settled()
    reply.release()
    await isDone
    expect([shown().length, sent('POST /api/chat/queue/enqueue').length]).toEqual([2, 1])
  })

  it('goes to its conversation when the speaker is elsewhere, and is kept until it has arrived', async () => {
    const { voice, speak, routes, conversations, composer, sent, said, text, attachments } = await page([])
    const note = { id: 'att_1', name: 'not.pdf', url: '/api/uploads/not.pdf', path: '/srv/not.pdf' }
    attachments.attachedFiles.value = [attachments.cleanAttachmentItem(note)]
    await speak()
    const reply = held({})
    routes[transcribe] = async (request: SeenRequest) => (await reply.answer(), hears()(request))
    const isDone = voice.finishVoiceAndDirectSend()
    await settled()
    await conversations.loadConversation('else')
    composer.setDraft('Faturaya dair')
    routes['POST /api/chat/send'] = { status: 500 }
    reply.release()
    await isDone
    const tries = () => sent('POST /api/chat/send').map(({ body }) => body)
    expect(tries()).toMatchObject([{ conversation_id: 'open', prompt: words, attachments: [{ id: 'att_1' }] }])
    expect(localStorage.getItem('tovin_pending_prompt_outbox_v1')).toContain(words)
    expect(said()).toBe('🎙️ Sesli komutunuz "Ödeme" sohbetine başarıyla iletildi.')
    expect([text(), attachments.attachedFiles.value]).toEqual(['Faturaya dair', []])
  })

  it('waits on its card where it goes on with a draft from another conversation', async () => {
    const { voice, speak, conversations, sent, text } = await page([])
    await speak()
    await voice.finishVoiceToDraft()
    await conversations.loadConversation('else')
    await speak()
    await voice.finishVoiceAndDirectSend()
    expect([text(), voice.voiceDraftOriginConvId.value, sent('POST /api/chat/send')]).toEqual([words, 'open', []])
  })

  it('gives everything back when nothing was understood or it is called off', async () => {
    const { voice, speak, routes, composer, replies, text, shown, said, sent } = await page([
      answer('step_1', 'Plan hazır'),
    ])
    const reply = { id: 'step_1', snippet: 'Plan hazır' }
    for (const isCalledOff of [false, true]) {
      composer.setDraft('')
      await speak()
      await voice.finishVoiceToDraft()
      replies.replyingToMessage.value = reply
      await speak()
      const answered = held({})
      const normal = routes[transcribe]
      routes[transcribe] = async () => (
        await answered.answer(),
        { status: 422, body: { detail: 'Ses kaydı okunamadı.' } }
      )
      const isDone = voice.finishVoiceAndDirectSend()
      await settled()
      expect([text(), replies.replyingToMessage.value, voice.voiceDraftCardOpen.value]).toEqual(['', null, false])
      if (isCalledOff) voice.cancelVoiceProcessing()
      answered.release()
      await isDone
      routes[transcribe] = normal
      expect(said()).toBe(isCalledOff ? 'Ses işleme durduruldu ve iptal edildi.' : 'Ses kaydı okunamadı.')
      expect([text(), voice.voiceDraftCardOpen.value]).toEqual([words, true])
      expect(replies.replyingToMessage.value).toMatchObject(reply)
      expect(shown()).toEqual(['tovin: Plan hazır'])
      voice.clearVoiceDraftCard()
    }
    expect(sent('POST /api/voice/cancel')).toHaveLength(1)
  })

  it.each([
    ['stumbles over it', { status: 500, body: { detail: 'Ses motoru durdu.' } }, 'Ses motoru durdu.'],
    ['finds it too long', { status: 413, body: { detail: 'Kayıt çok uzun.' } }, 'Kayıt çok uzun.'],
    ['lets its speaker in no more', { status: 403, body: { detail: 'Giriş yapın.' } }, 'Giriş yapın.'],
    ['stands behind a gateway that says no', { status: 403, text: '<h1>403</h1>' }, 'Ses isteme dönüştürülemedi.'],
  ])('is kept when the server %s, until its speaker gives it up', async (_what, failure, reason) => {
    const { voice, speak, routes, questions, text, sent } = await page([])
    routes[transcribe] = failure
    await speak()
    const isDone = voice.finishVoiceToDraft()
    await vi.waitFor(() => expect(questions.question.value?.text).toContain(reason))
    questions.answer(false)
    await vi.waitFor(() => expect(sent(transcribe)).toHaveLength(2))
    await vi.waitFor(() => expect(questions.question.value).not.toBeNull())
    routes[transcribe] = hears()
    questions.answer(false)
    await isDone
    expect([text(), sent(transcribe).length]).toEqual([words, 3])
  })

  it.each([
    ['asked for once more when the line was down', false, undefined],
    ['not sent again to a server that knows it', true, undefined],
    ['asked for once more when the line hangs', false, () => new Promise(() => {})],
  ])('is %s', async (_, isKnown, line) => {
    vi.useFakeTimers({ toFake: ['Date', 'setTimeout'] })
    vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => {
      const limit = new AbortController()
      setTimeout(() => limit.abort(), ms)
      return limit.signal
    })
    const { voice, speak, routes, text, said, sent } = await page([])
    routes[transcribe] = line
    await speak()
    const isDone = voice.finishVoiceToDraft()
    if (line) await vi.advanceTimersByTimeAsync(61_000)
    await vi.waitFor(() => expect(said()).toContain('Kaydınız duruyor'))
    expect(voice.isVoiceRecordingOrProcessingNow()).toBe(true)
    routes[transcribe] = hears()
    await vi.advanceTimersByTimeAsync(3000)
    expect(sent(transcribe)).toHaveLength(1)
    routes['GET /api/voice/status/*'] = isKnown ? { draft: { prompt: words } } : { status: 404 }
    await vi.advanceTimersByTimeAsync(3000)
    await isDone
    expect(text()).toBe(words)
    expect(sent(transcribe)).toHaveLength(isKnown ? 1 : 2)
  })
})

it('corrects a waiting prompt in its place, and no other', async () => {
  const queue = [
    { id: 'q1', text: 'Bir' },
    { id: 'q2', text: 'İki' },
  ]
  const { voice, speak, composer, conversations, queue: waiting } = await page([], queue)
  const texts = () => waiting.messageQueue.value.map(({ text }) => text)
  const edit = (id: string) => composer.editPrompt(conversations.messages.value.find((card) => card.id === id)!)
  edit('q1')
  await speak(true)
  await voice.finishVoiceAndDirectSend()
  expect(texts()).toEqual([words, 'İki'])

  edit('q1')
  await speak(true)
  const isDone = voice.finishVoiceAndDirectSend()
  edit('q2')
  await isDone
  expect(texts()).toEqual([words, 'İki'])
})

it('does not take the prompts of other devices for its own', async () => {
  const { voice, hear, text, composer, shown, sent } = await page([])
  composer.setDraft('yarım')
  hear('voice_transcribe_done', { request_id: 'vreq_x', prompt: words })
  await settled()
  expect([text(), voice.voiceDraftCardOpen.value]).toEqual(['yarım', false])
  composer.setDraft('')
  hear('voice_transcribe_done', { request_id: 'vreq_y', prompt: words, direct_send: true, direct_send_mode: 'send' })
  await settled()
  expect([text(), shown(), sent('POST /api/chat')]).toEqual(['', [], []])
  hear('voice_transcribe_done', { request_id: 'vreq_z', prompt: words })
  await settled()
  expect([text(), voice.voiceDraftCardOpen.value]).toEqual([words, true])
})

it('leaves no card for words that came after a reload, where the server lets the page send them', async () => {
  const running = [prompt('user_1', 'Uzun iş'), streaming('tovin_1')]
  const first = await page(running)
  first.running.updateRunning('open', {})
  first.routes[transcribe] = () => new Promise(() => {})
  await first.speak()
  void first.voice.finishVoiceAndDirectSend()
  await settled()
  const place = first.queue.messageQueue.value[0]!
  expect(place._isVoiceTranscribing).toBe(true)

  const { requestId } = JSON.parse(localStorage.getItem('tovin_in_flight_voice_request')!)
  const next = await page(running, [{ ...place }])
  next.routes[`GET /api/voice/status/${requestId}`] = {
    draft: { request_id: requestId, prompt: words, status: 'done' },
  }
  next.running.updateRunning('open', {})
  await next.voice.resumeVoiceRequests()
  await settled()
  expect(next.shown()).toEqual(['user: Uzun iş', '~tovin: ', `…user: ${words}`])
  // The server's list may still have its place.
  await next.conversations.loadConversation('open')
  expect(next.shown()).not.toContain(`…user: ${place.text}`)
})

describe('a spoken question about a document', () => {
  const about = '[Doküman: not.md (projects/pendro/not.md)]'

  it.each<[string, (documents: Documents) => unknown, string, string, string]>([
    ['leaves with it', () => {}, `${about}\n\n${words}`, '', ''],
    [
      'names it in the card when the viewer was closed',
      ({ closeMdViewerModal }) => closeMdViewerModal(),
      '',
      '',
      about,
    ],
    ['names it in the box of another one', ({ openMdViewerModal }) => openMdViewerModal('/root/b.md'), '', about, ''],
  ])('%s', async (_, turnAway, asked, box, card) => {
    const { voice, documents, routes, speak, text, sent } = await page([])
    const reply = held({})
    routes['GET /api/file-view'] = ({ query }: SeenRequest) => ({ path: query.get('path') })
    routes[transcribe] = async (request: SeenRequest) => (await reply.answer(), hears()(request))
    await documents.openMdViewerModal('/root/projects/pendro/not.md')
    documents.isMdViewerRecording.value = true
    await speak()
    const isDone = voice.submitVoiceAudioToZizCore(true, 'queue')
    await vi.waitFor(() => expect(sent(transcribe)).toHaveLength(1))
    expect(formOf(sent(transcribe)[0]!)).toMatchObject({ direct_send: 'true', direct_send_mode: 'direct' })
    documents.isMdViewerRecording.value = false
    await turnAway(documents)
    reply.release()
    await isDone
    const named = (line: string) => (line ? `${line}\n\n${words}` : '')
    expect(sent('POST /api/chat/send').map(({ body }) => [body.prompt, body.mode])).toEqual(
      asked ? [[asked, 'queue']] : [],
    )
    expect([documents.mdViewerPrompt.value, text()]).toEqual([named(box), named(card)])
  })

  it('is offered to no other device once it stands in the box', async () => {
    const { voice, documents, speak, sent } = await page([])
    documents.showMdViewerModal.value = documents.isMdViewerRecording.value = true
    await speak()
    await voice.finishVoiceToDraft()
    expect(documents.mdViewerPrompt.value).toBe(words)
    expect(sent('DELETE /api/voice/last-draft')).toHaveLength(1)
  })
})

describe('a voice draft that stands open elsewhere', () => {
  it('takes nothing away that is written in this tab', async () => {
    const first = await page([])
    await first.speak()
    await first.voice.finishVoiceToDraft()
    const { voice, composer } = await page([])
    composer.setDraft('Yarım kalan')
    await voice.restoreVoiceDraftState()
    expect([composer.inputPrompt.value, voice.voiceDraftCardOpen.value]).toEqual(['Yarım kalan', false])
    composer.setDraft('')
    await voice.restoreVoiceDraftState()
    expect(composer.inputPrompt.value).toBe(words)
  })

  it('is the same prompt in another tab of its device, and goes with it', async () => {
    const first = await page([])
    const second = await page([])
    await first.speak()
    await first.voice.finishVoiceToDraft()
    await second.voice.restoreVoiceDraftState()
    expect(second.text()).toBe(words)
    const oldValue = localStorage.getItem('tovin_drafts')
    await first.sendDraft()
    const newValue = localStorage.getItem('tovin_drafts')
    window.dispatchEvent(new StorageEvent('storage', { key: 'tovin_drafts', oldValue, newValue }))
    expect([second.text(), second.voice.voiceDraftCardOpen.value]).toEqual(['', false])
  })

  it.each<[string, string, number, Partial<ChatMessage>, boolean]>([
    ['goes when another device has sent it here', '', 1000, {}, false],
    ['goes when another device has let it wait', '', 1000, { isQueued: true }, false],
    ['stays when the same was asked before', '', -1000, {}, true],
    ['stays when somebody has changed it', ' Kısa olsun.', 1000, { text: `${words} Kısa olsun.` }, true],
  ])('%s', async (_, added, later, sent, isOpen) => {
    const { voice, speak, text, conversations } = await page([])
    await speak()
    await voice.finishVoiceToDraft()
    voice.voiceDraftTextarea.value = Object.assign(document.createElement('textarea'), { value: words + added })
    voice.onVoiceDraftTextareaInput()
    const created_at = new Date(Date.now() + later).toISOString()
    conversations.addCard({ ...prompt('user_1', words), created_at, ...sent })
    await settled()
    expect([text(), voice.voiceDraftCardOpen.value]).toEqual([isOpen ? words + added : '', isOpen])
  })

  it.each(['', ' while it heard nothing', ' after a reload'])(
    'goes when another device has changed and sent it%s',
    async (how) => {
      const { access, catchingUp, voice, text, speak, running, routes, sent } = await page([])
      await speak()
      await voice.finishVoiceToDraft()
      const { request_id } = formOf(sent(transcribe)[0]!)

      localStorage.clear()
      let desk = await page([])
      desk.hear('voice_transcribe_done', { request_id: String(request_id), prompt: words, status: 'done' })
      await vi.waitFor(() => expect(desk.text()).toBe(words))
      if (how === ' after a reload') {
        desk = await page([])
        await desk.voice.restoreVoiceDraftState()
      }
      desk.voice.voiceDraftTextarea.value = Object.assign(document.createElement('textarea'), { value: 'Gündem?' })
      desk.voice.onVoiceDraftTextareaInput()
      await desk.sendDraft()
      await vi.waitFor(() => expect(desk.sent('POST /api/chat/send')).toHaveLength(1))
      const { item_id } = desk.sent('POST /api/chat/send')[0]!.body

      expect(text()).toBe(words)
      routes['GET /api/chat/status'] = { recent_finished: [{ conversation_id: 'c9', item_id }] }
      access.deviceStatus.value = 'approved'
      if (how === ' while it heard nothing') await catchingUp.checkActiveChatStatus(true)
      else running.updateRunning('c9', { firstPromptId: item_id })
      await vi.waitFor(() => expect([text(), voice.voiceDraftCardOpen.value]).toEqual(['', false]))
    },
  )

  it.each([
    ['goes when its own device has sent or dropped it', '', null, ''],
    ['stays where somebody has gone on with it', ' Kısa olsun.', null, `${words} Kısa olsun.`],
    ['stays while the server offers it', '', { request_id: 'vreq_1' }, words],
  ])('%s, also after a reload', async (_, added, offered, left) => {
    const first = await page([])
    first.hear('voice_transcribe_done', { request_id: 'vreq_1', prompt: words, status: 'done' })
    await vi.waitFor(() => expect(first.text()).toBe(words))
    const { voiceDraftTextarea, onVoiceDraftTextareaInput } = first.voice
    voiceDraftTextarea.value = Object.assign(document.createElement('textarea'), { value: words + added })
    onVoiceDraftTextareaInput()

    const { voice, text, routes, sent } = await page([])
    routes['GET /api/voice/last-draft'] = { draft: offered }
    await voice.restoreVoiceDraftState()
    await vi.waitFor(() => expect([text(), voice.voiceDraftCardOpen.value]).toEqual([left, Boolean(left)]))
    await settled()
    expect(text()).toBe(left)
    expect(sent('DELETE /api/voice/last-draft')).toEqual([])
  })
})
