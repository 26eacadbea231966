// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { ChatEventOf } from '@/wire/events'
import { held } from '../../../../tests/support/conversationPage'
import { answer, openChat, prompt, streaming } from '../../../../tests/support/openChat'

beforeEach(() => {
  localStorage.clear()
  vi.useFakeTimers({ now: Date.parse('2026-01-01T12:00:00Z') })
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/** As the server hands out a prompt. */
const enveloped = (text: string) =>
  `<!-- TOVIN_AUTONOMOUS_PERSONA_START -->Önce planla.<!-- TOVIN_AUTONOMOUS_PERSONA_END -->\n\n${text}`

const nextCommit = () => vi.advanceTimersByTime(60)

describe('a turn', () => {
  it('streams into its card from the acknowledgement to the stored transcript', async () => {
    const page = await openChat([prompt('user_1', 'merhaba'), streaming('tovin_1')])
    const { turns, running } = page
    const turn = { item_id: 'user_1', task_db_id: '7', prompt: 'merhaba' }
    page.hear('ack', { ...turn, started_at: Date.now() / 1000 - 5, baseline_step_max: 3 })
    expect(turns.chatStatusText.value).toBe('ZIZ motoru başlatılıyor...')
    expect(turns.chatElapsedSec.value).toBe(5)
    expect(page.listedAs('open')).toMatchObject({ is_running: true, tunnel_state: 'processing' })

    page.hear('init', { model: 'sonnet', title: 'Selam' })
    page.hear('step_update', { ...turn, step_index: 3, text_delta: 'Eski adım.' })
    page.hear('step_update', { ...turn, step_index: 4, thought: 'Selam vermeli.' })
    page.hear('step_update', { ...turn, step_index: 5, tool: { name: 'run', state: 'running', action: 'Testler' } })
    expect(turns.chatStatusText.value).toBe('Araç: Testler')
    page.hear('step_update', { ...turn, step_index: 6, text_delta: 'Merha' })
    page.hear('step_update', { ...turn, step_index: 6, text_delta: 'ba' })
    expect(turns.chatActiveTool.value).toBeNull()
    nextCommit()
    expect(page.shown()).toEqual(['user: merhaba', '~tovin: Merhaba'])

    page.hear('done', { ...turn, response: 'Merhaba!', duration_seconds: 9, title: 'Selam' })
    expect(page.card('tovin_1')).toMatchObject({
      text: 'Merhaba!',
      thought: 'Selam vermeli.',
      toolCalls: [{ name: 'run', state: 'DONE' }],
      model: 'sonnet',
      duration: 9,
    })
    expect([turns.isGenerating.value, turns.chatStatusText.value]).toEqual([false, ''])
    expect(running.runningConversations.value).toEqual({})
    expect(page.conversations.activeConversationTitle.value).toBe('Selam')

    const loads = () => page.sent('GET /api/conversations/open').length
    const before = loads()
    vi.advanceTimersByTime(399)
    expect(loads()).toBe(before)
    vi.advanceTimersByTime(1)
    expect(loads()).toBe(before + 1)
  })

  it('gets its cards when it was started on another device, above the prompts that wait', async () => {
    const waiting = { id: 'msg_queue_1', text: 'sonra bunu' }
    const page = await openChat([prompt('step_1_user', 'devam'), answer('step_1', 'İlk kısım bitti.')], [waiting])
    const turn = { item_id: 'user_9', task_db_id: '8', prompt: 'devam' }
    page.hear('ack', turn)
    page.hear('step_update', { ...turn, text_delta: 'İkinci kısım' })
    nextCommit()
    expect(page.shown()).toEqual([
      'user: devam',
      'tovin: İlk kısım bitti.',
      'user: devam',
      '~tovin: İkinci kısım',
      '…user: sonra bunu',
    ])
    page.hear('done', { ...turn, response: 'İkinci kısım bitti.' })
    expect(page.shown().slice(1, 4)).toEqual(['tovin: İlk kısım bitti.', 'user: devam', 'tovin: İkinci kısım bitti.'])
  })

  it('has a prompt of its own when another device asks the same again, and its steps do not say what', async () => {
    const page = await openChat([prompt('step_1_user', 'devam'), answer('step_1', 'İlk kısım bitti.')])
    page.hear('ack', { item_id: 'user_9', prompt: 'devam' })
    page.hear('step_update', { text_delta: 'İkinci kısım' })
    nextCommit()
    page.hear('sync_state', { task: { conversation_id: 'open', queue_item_id: 'user_9', prompt: 'devam' } })
    expect(page.shown().slice(1)).toEqual(['tovin: İlk kısım bitti.', 'user: devam', '~tovin: İkinci kısım'])
  })

  it('begins without the words of one whose end nobody has heard', async () => {
    const page = await openChat([])
    page.hear('ack', { item_id: 'user_1', prompt: 'yaz' })
    page.hear('step_update', { item_id: 'user_1', text_delta: 'Yazı' })
    page.turns.endTurn('open')
    page.hear('ack', { item_id: 'user_2', prompt: 'sonra' })
    expect(page.shown()).toEqual(['user: yaz', 'tovin: Yazı', 'user: sonra', '~tovin: '])
  })

  it('begins with what was heard of it when its start is told once more', async () => {
    const page = await openChat([])
    const turn = { conversation_id: 'else', task_db_id: '7', item_id: 'user_7', prompt: 'say' }
    page.hear('ack', turn)
    page.hear('step_update', { ...turn, text_delta: 'bir ' })
    page.routes['GET /api/conversations/else'] = { status: 502 }
    await page.conversations.loadConversation('else')
    page.hear('ack', turn)
    page.hear('step_update', { ...turn, text_delta: 'iki' })
    nextCommit()
    expect(page.shown()).toEqual(['user: say', '~tovin: bir iki'])
  })

  it('shows a task that another device has sent as its card', async () => {
    const page = await openChat([])
    page.hear('ack', { item_id: 'user_9', task_db_id: '8', prompt: '📌 BAŞLANGIÇ ADIMI:\n• Görev: [1.2] Ödeme' })
    expect(page.conversations.messages.value[0]).toMatchObject({ taskCardMeta: { taskTitle: 'Ödeme' } })
  })

  it('shows the words of a spoken prompt as soon as the server names them', async () => {
    const spoken = prompt('vreq_1', 'Ses işleniyor...', { _isVoiceTranscribing: true })
    const page = await openChat([])
    page.conversations.addCard(spoken)
    page.hear('step_update', { prompt: ' faturayı kes ', text_delta: 'Kesiyorum' })
    nextCommit()
    expect(page.shown()).toEqual(['user: faturayı kes', '~tovin: Kesiyorum'])
    expect(page.card('vreq_1')._isVoicePrompt).toBe(true)
  })

  it('changes only registry and list when it runs in another conversation', async () => {
    const page = await openChat([prompt('user_1', 'merhaba'), answer('tovin_1', 'Selam.')])
    const before = page.shown()
    page.hear('step_update', { conversation_id: 'else', prompt: 'merhaba', text_delta: 'Başka' })
    nextCommit()
    expect(page.shown()).toEqual(before)
    expect(page.turns.isGenerating.value).toBe(false)
    expect(page.listedAs('else').is_running).toBe(true)
    expect(page.running.runningConversations.value.else?.statusText).toBe('İşlem yürütülüyor...')
  })

  it('misses no word when its conversation is opened over a slow network, and leaves its reader his place', async () => {
    const page = await openChat([prompt('user_1', 'merhaba'), answer('tovin_1', 'Selam.')])
    const leave = vi.spyOn(page.reading, 'showOwnPrompt')
    const turn = { conversation_id: 'else', task_db_id: '7', prompt: 'say' }
    const say = (text_delta: string) => page.hear('step_update', { ...turn, text_delta })
    page.hear('ack', turn)
    say('bir ')
    const before = [prompt('0', 'Dünkü istem'), answer('step_0', 'Dünkü yanıt')]
    const transcript = held({ id: 'else', messages: [...before, prompt('1', 'say'), streaming('step_1', 'bir iki ')] })
    page.routes['GET /api/conversations/else'] = transcript.answer
    const load = page.conversations.loadConversation('else')
    for (const word of ['iki ', 'üç ']) say(word)
    nextCommit()
    expect(page.shown()).toEqual(['user: say', '~tovin: bir iki üç '])
    transcript.release()
    await load
    say('dört')
    nextCommit()
    expect(page.shown().slice(2)).toEqual(['user: say', '~tovin: bir iki üç dört'])
    expect(leave).not.toHaveBeenCalled()
  })

  it('loses no word to a status reply that is older than what was heard since', async () => {
    const page = await openChat([prompt('user_1', 'say'), streaming('tovin_1')])
    page.access.deviceStatus.value = 'approved'
    const task = { conversation_id: 'open', text: 'bir ' }
    const reply = held({ tasks: { open: task }, is_running: true, task })
    page.routes['GET /api/chat/status'] = reply.answer
    page.hear('ack', { item_id: 'user_1', prompt: 'say' })
    page.hear('step_update', { text_delta: 'bir ' })
    const asked = page.catchingUp.checkActiveChatStatus(true)
    page.hear('step_update', { text_delta: 'iki ' })
    nextCommit()
    page.hear('step_update', { text_delta: 'üç ' })
    reply.release()
    await asked
    page.hear('step_update', { text_delta: 'dört' })
    nextCommit()
    expect(page.card('tovin_1').text).toBe('bir iki üç dört')
  })

  it.each([
    ['status', 'GET /api/chat/status', { tasks: { open: {} }, is_running: true, task: { conversation_id: 'open' } }],
    ['list', 'GET /api/conversations', { conversations: [{ id: 'open', is_running: true }] }],
    ['transcript', 'GET /api/conversations/open', { is_running: true, messages: [streaming('1', 'Se')] }],
  ])('stays over, whatever an older answer of the server says: %s', async (what, route, told) => {
    const page = await openChat([prompt('user_1', 'merhaba'), streaming('tovin_1')])
    page.access.deviceStatus.value = 'approved'
    page.hear('ack', { item_id: 'user_1', prompt: 'merhaba' })
    const { answer: late, release } = held(told)
    page.routes[route] = late
    const { catchingUp, conversations } = page
    const asked = {
      status: () => catchingUp.checkActiveChatStatus(true),
      list: () => conversations.fetchConversations(),
      transcript: () => conversations.loadConversation('open', { skipScroll: true }),
    }[what]!()
    page.routes[route] = { status: 503 }
    page.routes['GET /api/chat/status'] = { is_running: false }
    page.routes['GET /api/conversations/open'] = { messages: [prompt('1', 'merhaba'), answer('2', 'Selam.')] }
    vi.advanceTimersByTime(1)
    page.hear('done', { item_id: 'user_1', prompt: 'merhaba', response: 'Selam.' })
    release()
    await asked
    expect(page.turns.isGenerating.value).toBe(false)
    expect(page.shown()).toEqual(['user: merhaba', 'tovin: Selam.'])
  })

  it('says no word twice when a status reply is quicker than the socket', async () => {
    const page = await openChat([prompt('user_1', 'say'), streaming('tovin_1')])
    page.access.deviceStatus.value = 'approved'
    const task = { conversation_id: 'open', text: 'bir iki üç' }
    page.routes['GET /api/chat/status'] = { tasks: { open: task }, is_running: true, task }
    page.hear('ack', { item_id: 'user_1', prompt: 'say' })
    page.hear('step_update', { text_delta: 'bir ' })
    await page.catchingUp.checkActiveChatStatus(true)
    for (const text_delta of ['iki ', 'üç dört ', 'beş']) page.hear('step_update', { text_delta })
    nextCommit()
    expect(page.card('tovin_1').text).toBe('bir iki üç dört beş')
  })

  it('asks the owner through one notice, with all its questions', async () => {
    const page = await openChat([prompt('user_1', 'sor'), streaming('tovin_1')])
    const asked = vi.spyOn(page.notices, 'notifyAgentQuestion')
    const parameters = { questions: [{ question: 'Bugün mü?' }, { question: 'Yarın mı?' }] }
    page.hear('step_update', { tool: { name: 'agent:ask_question', state: 'ACTIVE', parameters } })
    expect(asked).toHaveBeenCalledWith(
      'Bugün mü? | Yarın mı?',
      expect.objectContaining({ conversationId: 'open', conversationTitle: 'Ödeme', projectId: 'tovin' }),
    )
    page.hear('agent_question', { prompt: enveloped('Ne zaman?') })
    expect(asked).toHaveBeenLastCalledWith('Ne zaman?', expect.anything())
  })

  it('tells how its recovery goes', async () => {
    const page = await openChat([prompt('user_1', 'yaz'), streaming('tovin_1')])
    page.hear('recovering', {})
    expect(page.card('tovin_1').recoveryMessage).toBe(
      'Kesinti tespit edildi, otomatik kurtarma devrede (Deneme 1/3)...',
    )
    expect(page.turns.chatStatusText.value).toBe('Otomatik kurtarma devrede (Deneme 1/3)...')
  })
})

describe('the end of a turn', () => {
  const asked = [prompt('user_1', 'yaz'), streaming('tovin_1', 'Yazı')]

  it('is told once to an owner who looks elsewhere', async () => {
    const page = await openChat(asked)
    const told = vi.spyOn(page.notices, 'showOrUpdateResponseNotification')
    const turn = { conversation_id: 'else', item_id: 'user_7', prompt: 'kes' }
    const fields = { ...turn, response: 'Kesildi.', title: 'Fatura', unread_count: 4 }
    for (let times = 0; times < 2; times++) page.hear('done', fields)
    expect(page.listedAs('else')).toMatchObject({ has_unread_response: true, unread_count: 4, is_running: false })
    const place = expect.objectContaining({ conversationTitle: 'Fatura' })
    expect(told.mock.calls).toEqual([['kes', null, 'Kesildi.', place]])
    expect(page.shown()).toEqual(['user: yaz', '~tovin: Yazı'])
  })

  it.each([
    ['a result', 'result', {}],
    ['an interrupted answer', 'done', { status: 'interrupted', can_resume: true }],
    ['work that came through Telegram', 'done', { queue_item_id: 'TG_5' }],
  ] as const)('is no news for %s', async (_, type, fields) => {
    const page = await openChat(asked)
    const told = vi.spyOn(page.notices, 'showOrUpdateResponseNotification')
    page.hear(type, { ...fields, response: 'Yazıldı.' })
    expect(page.shown()).toEqual(['user: yaz', 'tovin: Yazıldı.'])
    expect(told).not.toHaveBeenCalled()
  })

  it('raises one notice, however often it comes', async () => {
    const page = await openChat(asked)
    const told = vi.spyOn(page.notices, 'showOrUpdateResponseNotification')
    for (let times = 0; times < 2; times++) page.hear('done', { prompt: 'yaz', response: 'Yazıldı.' })
    expect(told).toHaveBeenCalledTimes(1)
  })

  it.each([
    ['what the server says replaces what was streamed', 'Yazıldı.', 'Yazıldı.'],
    ['words about tools do not', '⚡ **İşlem Yürütülüyor...**', 'Yazı'],
    ['nothing does not', undefined, 'Yazı'],
    ['an earlier answer in front is cut', 'Bu yanıt daha önce verildi.\n\nYeni.', 'Yeni.'],
  ])('%s', async (_, response, expected) => {
    const page = await openChat([prompt('0', 'önce'), answer('1', 'Bu yanıt daha önce verildi.'), ...asked])
    page.hear('done', { response })
    expect(page.card('tovin_1').text).toBe(expected)
  })

  it('stays the end when a step comes behind it', async () => {
    const page = await openChat([prompt('user_1', 'merhaba'), streaming('tovin_1')])
    const turn = { item_id: 'user_1', task_db_id: '7', prompt: 'merhaba' }
    page.hear('ack', turn)
    page.hear('done', { ...turn, response: 'Merhaba!' })
    page.hear('step_update', { ...turn, text_delta: 'aba!' })
    page.turns.flushStreamingTextDelta()
    expect(page.shown()).toEqual(['user: merhaba', 'tovin: Merhaba!'])
    expect(page.turns.isGenerating.value).toBe(false)

    page.hear('ack', turn)
    page.hear('step_update', { ...turn, text_delta: ' Yine ben.' })
    expect(page.turns.chatStatusText.value).toBe('Yanıt aktarılıyor...')
  })

  it.each(['done', 'cancelled'] as const)('stays the end (%s) where only its prompt names a turn', async (type) => {
    const page = await openChat(asked)
    const turn = { queue_item_id: 'user_1', prompt: 'yaz' }
    page.hear('ack', turn)
    page.hear(type, turn)
    page.hear('step_update', { ...turn, text_delta: 'yor' })
    expect(page.turns.isGenerating.value).toBe(false)
  })

  it('stays the end when its acknowledgement is repeated, until the turn begins anew', async () => {
    const page = await openChat([prompt('user_1', 'merhaba'), streaming('tovin_1')])
    const at = Date.now() / 1000
    const turn = { item_id: 'user_1', task_db_id: '7', prompt: 'merhaba' }
    page.hear('ack', { ...turn, started_at: at })
    page.hear('done', { ...turn, response: 'Merhaba!', finished_at: new Date((at + 3) * 1000).toISOString() })
    page.hear('ack', { ...turn, started_at: at })
    expect(page.turns.isGenerating.value).toBe(false)
    page.hear('ack', { ...turn, started_at: at + 9 })
    expect(page.turns.isGenerating.value).toBe(true)
  })

  it('is not that of the running turn when an unknown one was stopped, unless the server says so', async () => {
    const page = await openChat(asked)
    page.access.deviceStatus.value = 'approved'
    const task = { conversation_id: 'open' }
    page.routes['GET /api/chat/status'] = { tasks: { open: task }, is_running: true, task }
    page.turns.showTurn()
    page.hear('cancelled', { task_db_id: '6', item_id: 'user_0', prompt: 'eski iş' })
    expect(page.shown()).toEqual(['user: yaz', '~tovin: Yazı'])
    await vi.advanceTimersByTimeAsync(800)
    expect(page.turns.isGenerating.value).toBe(true)

    page.routes['GET /api/chat/status'] = { tasks: {}, is_running: false }
    page.routes['GET /api/conversations/open'] = { messages: [prompt('1', 'yaz'), answer('2', 'Durduruldu.')] }
    page.hear('cancelled', { task_db_id: '6', prompt: 'eski iş' })
    await vi.advanceTimersByTimeAsync(800)
    expect(page.turns.isGenerating.value).toBe(false)
  })

  it.each([
    ['done', { response: 'Üç test geçti.' }, 'Üç test geçti.', 'DONE'],
    ['error', { message: 'Olmadı' }, 'Üç\n\n❌ **Hata:** Olmadı', 'CANCELLED'],
  ] as const)('%s stands there at once for who comes back', async (type, told, text, state) => {
    const page = await openChat([])
    const turn = { item_id: 'user_1', task_db_id: '7', prompt: 'Testler?' }
    page.hear('ack', turn)
    page.hear('step_update', { ...turn, tool: { name: 'run', state: 'running' } })
    page.hear('step_update', { ...turn, text_delta: 'Üç' })
    nextCommit()
    await page.conversations.loadConversation('else')
    page.hear(type, { ...turn, ...told })

    void page.conversations.loadConversation('open')
    expect(page.shown()).toEqual(['user: Testler?', `tovin: ${text}`])
    expect(page.conversations.messages.value[1]!.toolCalls).toMatchObject([{ name: 'run', state }])
  })

  it('may bring the same answer as before', async () => {
    const same = 'Bütün testler geçti, değişiklik yok.'
    const page = await openChat([prompt('0', 'dene'), answer('1', same), prompt('2', 'dene'), streaming('tovin_1')])
    page.hear('step_update', { text_delta: same })
    page.hear('done', { response: same })
    expect(page.card('tovin_1').text).toBe(same)
  })

  it.each([
    ['cancelled', {}, 'Yazı\n\n*(Kullanıcı tarafından durduruldu)*'],
    ['error', {}, 'Yazı\n\n❌ **Hata:** Bilinmeyen bir hata oluştu.'],
    ['error', { message: 'Disk dolu.', can_resume: true }, 'Yazı\n\n❌ **Hata:** Disk dolu.'],
    ['error', { message: 'Blocked by GEMINI' }, expect.stringContaining('Google Gemini güvenlik filtresi')],
  ] as ['cancelled' | 'error', Partial<ChatEventOf<'error'>>, unknown][])(
    '%s %j stands on the card',
    async (type, fields, text) => {
      const page = await openChat(asked)
      page.turns.showTurn()
      page.hear(type, fields)
      expect(page.card('tovin_1')).toMatchObject({ text, isStreaming: false })
      expect(Boolean(page.card('tovin_1').canResume)).toBe('can_resume' in fields)
      expect(page.turns.isGenerating.value).toBe(false)
    },
  )

  it.each([
    { line: 'up', text_delta: ' bir' },
    { line: 'down', task: { text: 'Yazı bir', tool_calls: [{ name: 'run', state: 'running' }] } },
  ])('that is stopped here, with the line $line, still gets what its agent said until then', async (said) => {
    const page = await openChat(asked)
    const turn = { item_id: 'user_1', task_db_id: '7', prompt: 'yaz' }
    page.hear('ack', turn)
    page.composer.doCancelMessage('open')
    if (said.task)
      page.hear('sync_state', { tasks: { open: { conversation_id: 'open', prompt: 'yaz', ...said.task } } })
    else page.hear('step_update', { ...turn, text_delta: said.text_delta })
    nextCommit()
    page.hear('step_update', { ...turn, text_delta: ' iki' })
    page.hear('cancelled', turn)
    nextCommit()
    expect(page.shown()[1]).toBe('tovin: Yazı bir iki\n\n*(İşlem kullanıcı tarafından durduruldu)*')
    expect(page.card('tovin_1').toolCalls ?? []).toEqual([])
    expect(page.turns.isGenerating.value).toBe(false)
  })

  it('that was stopped here gets its own words, though the next prompt waits for its answer already', async () => {
    const page = await openChat(asked)
    page.hear('ack', { item_id: 'user_1', task_db_id: '7', prompt: 'yaz' })
    page.composer.doCancelMessage('open')
    await page.composer.sendPrompt({ text: 'yaz' })
    const task = { conversation_id: 'open', item_id: 'user_1', prompt: 'yaz', text: 'Yazı bir' }
    page.hear('sync_state', { tasks: { open: task } })
    expect(page.shown().filter((card) => card.includes('tovin'))).toEqual([
      'tovin: Yazı bir\n\n*(İşlem kullanıcı tarafından durduruldu)*',
      '~tovin: ',
    ])
  })

  it.each(['cancelled', 'error', 'already_completed'] as const)(
    '%s of another conversation leaves the open one alone',
    async (type) => {
      const page = await openChat(asked)
      page.turns.showTurn()
      page.hear(type, { conversation_id: 'else' })
      expect(page.shown()).toEqual(['user: yaz', '~tovin: Yazı'])
      expect(page.turns.isGenerating.value).toBe(true)
    },
  )
})

describe('a prompt that joins a running turn', () => {
  it('stands on the card of the running one, whose answer goes on', async () => {
    const page = await openChat([
      prompt('0', 'ekle'),
      answer('1', 'Eklendi.'),
      prompt('user_1', 'yaz'),
      streaming('tovin_1', 'Yazıyorum.', { toolCalls: [{ name: 'run', state: 'running' }] }),
      prompt('user_2', 'ekle', { isQueued: true }),
      prompt('user_3', 'yan görev'),
      streaming('tovin_3', 'Yan iş', { parallelConvId: 'side' }),
    ])
    page.hear('appending_prompt', { prompt: 'yaz', added_prompt: 'ekle' })
    page.hear('cancelled', { prompt: 'yaz' })
    for (const text_delta of [' Sürüyor', 'um.', 'Bu da tamam.'])
      page.hear('step_update', { prompt: 'yaz', is_append: true, text_delta })
    nextCommit()
    expect(page.shown()).toEqual([
      'user: ekle',
      'tovin: Eklendi.',
      'user: yaz\n\n[Eklenen İstem]: ekle',
      '~tovin: Yazıyorum. Sürüyorum.\n\nBu da tamam.',
      'user: yan görev',
      '~tovin: Yan iş',
    ])
    expect(page.card('tovin_1').toolCalls).toEqual([{ name: 'run', state: 'DONE' }])
    expect(page.turns.isGenerating.value).toBe(true)
  })

  it('is answered there, though the server calls the turn by it from then on', async () => {
    const before = [prompt('0', 'devam'), answer('step_1', 'İlk kısım bitti.')]
    const page = await openChat([...before, prompt('user_1', 'yaz'), streaming('tovin_1')])
    page.hear('appending_prompt', { item_id: 'user_1', prompt: 'yaz', added_prompt: 'devam' })
    const turn = { item_id: 'append_1', prompt: 'Önceki talebime ek olarak: devam' }
    page.hear('step_update', { ...turn, is_append: true, text_delta: 'Yazı' })
    page.hear('sync_state', { tasks: { open: { conversation_id: 'open', ...turn, queue_item_id: 'append_1' } } })
    page.hear('done', { ...turn, response: 'Yazıldı.' })
    expect(page.shown().slice(1)).toEqual([
      'tovin: İlk kısım bitti.',
      'user: yaz\n\n[Eklenen İstem]: devam',
      'tovin: Yazıldı.',
    ])
  })

  it('replaces the words of the prompt that was edited, found by its id first', async () => {
    const page = await openChat([
      prompt('0', 'yaz', { _isEdited: true }),
      answer('1', 'Yazıldı.'),
      prompt('user_1', 'yaz'),
      streaming('tovin_1'),
    ])
    const edit = { is_edit: true, added_prompt: 'kısa yaz', message_id: 'user_1', prev_prompt: 'yaz' }
    page.hear('appending_prompt', { ...edit, partial_text: 'Baştan' })
    expect(page.shown()).toEqual(['user: yaz', 'tovin: Yazıldı.', 'user: kısa yaz', '~tovin: Baştan'])
  })
})

describe('a sub-task', () => {
  it('is answered beside the running turn, and neither ends the other', async () => {
    const page = await openChat(
      [prompt('user_1', 'rapor'), streaming('tovin_1', 'Rapor')],
      [{ id: 'msg_queue_1', text: 'yan görev' }],
    )
    const links = { parallel_conversation_id: 'side', parent_conversation_id: 'open' }
    const toast = vi.spyOn(page.toast, 'showGuideToast')
    const told = { item_id: 'msg_queue_1', prompt: enveloped('yan görev'), task_db_id: '9' }
    page.hear('parallel_task_started', { ...links, ...told })
    expect(toast).toHaveBeenCalledWith('⚡ Bağımsız istem eşzamanlı paralel olarak başlatıldı: "yan görev"...')
    expect(page.queue.messageQueue.value).toEqual([])

    page.hear('init', { conversation_id: 'side-2', old_conversation_id: 'side', is_parallel: true })
    page.hear('step_update', { conversation_id: 'side-2', text_delta: 'Yan iş' })
    page.hear('step_update', { text_delta: ' sürüyor' })
    nextCommit()
    const cards = ['user: rapor', '~tovin: Rapor sürüyor', 'user: yan görev', '~tovin: Yan iş']
    expect(page.shown()).toEqual(cards)
    expect(page.conversations.activeConversationId.value).toBe('open')

    page.hear('done', { conversation_id: 'side-2', response: 'Yan iş bitti.' })
    expect(page.turns.chatStatusText.value).toBe('Diğer eşzamanlı işlem devam ediyor...')
    expect(page.turns.isGenerating.value).toBe(true)
    page.hear('done', { response: 'Rapor bitti.' })
    expect(page.turns.isGenerating.value).toBe(false)
    expect(page.shown()).toEqual(['user: rapor', 'tovin: Rapor bitti.', 'user: yan görev', 'tovin: Yan iş bitti.'])
  })
})

it.each([
  ['on another device', 'fatura kes', []],
  ['on another device, with the same words', 'rapor', []],
  ['here', 'fatura kes', [{ id: 'msg_queue_9', text: 'fatura kes' }]],
])('answers a prompt that waited %s, and took its turn unheard, under that prompt', async (_where, text, queue) => {
  const page = await openChat([prompt('user_1', 'rapor'), streaming('tovin_1', 'Rapor', { queueId: 'user_1' })], queue)
  const task = { prompt: text, queue_item_id: 'msg_queue_9', text: 'Fatura' }
  page.hear('sync_state', { tasks: { open: { conversation_id: 'open', ...task } } })
  page.hear('step_update', { queue_item_id: 'msg_queue_9', text_delta: ' kesildi' })
  nextCommit()
  expect(page.shown()).toEqual(['user: rapor', 'tovin: Rapor', `user: ${text}`, '~tovin: Fatura kesildi'])
  // Nothing else is being written.
  expect(page.conversations.messages.value.at(-1)!.isParallel).toBe(false)
})

it('ends no answer where several prompts are answered at once', async () => {
  const asked = [prompt('user_1', 'rapor'), streaming('tovin_1', 'Rapor'), prompt('msg_queue_9', 'fatura')]
  const page = await openChat(asked, [], { stateless: true })
  page.hear('sync_state', {
    tasks: { open: { conversation_id: 'open', prompt: 'fatura', queue_item_id: 'msg_queue_9' } },
  })
  expect(page.card('tovin_1').isStreaming).toBe(true)
})

describe('words that have joined an answered prompt, asked once more', () => {
  const first = { item_id: 'user_1', prompt: 'yaz' }
  async function joined() {
    const page = await openChat([prompt('user_1', 'yaz'), streaming('tovin_1', 'Yazı', { queueId: 'user_1' })])
    page.hear('ack', first)
    page.hear('appending_prompt', { ...first, added_prompt: 'devam' })
    return page
  }

  it('have an answer of their own when their turn has begun unheard', async () => {
    const page = await joined()
    page.hear('queue_sync', { queue: [{ id: 'q1', text: 'devam' }] })
    const task = { conversation_id: 'open', queue_item_id: 'q1', prompt: 'devam', text: 'Yeni' }
    page.hear('sync_state', { tasks: { open: task } })
    expect(page.shown().slice(1)).toEqual(['tovin: Yazı', 'user: devam', '~tovin: Yeni'])
  })

  it('leave the older answer as it is when another device asks them', async () => {
    const page = await joined()
    page.hear('done', { ...first, response: 'Yazıldı.' })
    page.hear('ack', { item_id: 'user_9', prompt: 'devam' })
    page.hear('done', { item_id: 'user_9', prompt: 'devam', response: 'Yeni' })
    expect(page.shown().slice(1)).toEqual(['tovin: Yazıldı.', 'user: devam', 'tovin: Yeni'])
  })
})

it('gives no other prompt the new words of one that had none', async () => {
  const files = enveloped('<!-- TOVIN_ATTACHMENTS: [] -->')
  const page = await openChat([prompt('p1', 'yaz'), answer('t1', 'Yazı'), prompt('p2', files)])
  page.hear('prompt_edited', { message_id: 'user_2', prev_text: files, text: 'anlat' })
  expect(page.card('p1').text).toBe('yaz')
})

const underWay = { conversation_id: 'open', queue_item_id: 'user_1', prompt: 'rapor', text: 'Giriş' }
it.each([
  ['tells of it', underWay],
  ['does not', null],
])('goes on with an answer whose prompt has another id in the transcript, which %s', async (_what, active_task) => {
  const page = await openChat([])
  const messages = [prompt('prompt_1', 'rapor'), streaming('step_1', 'Giriş')]
  page.routes['GET /api/conversations/open'] = { id: 'open', is_running: true, active_task, messages }
  await page.conversations.loadConversation('open')
  page.hear('sync_state', { tasks: { open: underWay } })
  expect(page.shown()).toEqual(['user: rapor', '~tovin: Giriş'])
})

it('takes no other conversation for a sub-task that was asked the same, where an answer has ended unheard', async () => {
  const asked = [prompt('user_1', 'devam et'), prompt('user_2', 'rapor')] as const
  const page = await openChat([asked[0], streaming('tovin_1', 'Eski'), asked[1], streaming('tovin_2')])
  const tasks = { open: { prompt: 'rapor', item_id: 'user_2' }, else: { prompt: 'devam et', item_id: 'user_9' } }
  page.hear('sync_state', { tasks })
  page.hear('step_update', { conversation_id: 'else', text_delta: 'Fatura' })
  nextCommit()
  expect(page.shown()).toEqual(['user: devam et', '~tovin: Eski', 'user: rapor', '~tovin: '])
})

describe('a sub-task beside the open conversation', () => {
  const cards = [
    prompt('user_1', 'rapor'),
    streaming('tovin_1', 'Rapor'),
    prompt('user_2', 'yan iş'),
    streaming('tovin_2', 'Yan', { parallelConvId: 'else' }),
  ]

  it('misses nothing that it said while the line was down, also when it was stopped meanwhile', async () => {
    const page = await openChat(cards)
    const tasks = (text: string) => ({
      open: { conversation_id: 'open', prompt: 'rapor', text: 'Rapor sürüyor' },
      else: { conversation_id: 'else', prompt: 'yan iş', text },
    })
    page.hear('sync_state', { tasks: tasks('Yan iş') })
    expect(page.shown()).toEqual(['user: rapor', '~tovin: Rapor sürüyor', 'user: yan iş', '~tovin: Yan iş'])
    page.composer.doCancelMessage('else')
    page.hear('sync_state', { tasks: tasks('Yan iş sürüyor') })
    expect(page.shown()[3]).toBe('tovin: Yan iş sürüyor\n\n*(İşlem kullanıcı tarafından durduruldu)*')
  })

  it.each([
    ['at once by whoever sees it there', 'chat'],
    ['as soon as somebody comes back to it', 'cockpit'],
  ] as const)('is read %s', async (_when, screen) => {
    const page = await openChat(cards)
    page.screens.activeMainScreen.value = screen
    const isUnread = () => page.conversations.isConvUnread(page.listedAs('else'))
    page.hear('done', { conversation_id: 'else', parent_conversation_id: 'open', response: 'Yan iş bitti.' })
    expect(isUnread()).toBe(screen !== 'chat')
    page.screens.activeMainScreen.value = 'chat'
    page.conversations.markConversationRead('open')
    expect(isUnread()).toBe(false)
    expect(page.sent('POST /api/conversations/else/read')).toHaveLength(1)
    expect(page.reading.heldAtTop('else').prompt).toBeNull()
  })
})

it.each([
  ['the turn', 'open', 1],
  ['a sub-task', 'side', 3],
])('%s that is continued on another device goes on behind what it has said', async (_what, id, place) => {
  const page = await openChat([
    prompt('1', 'rapor'),
    answer('2', 'Yarım rapor', { can_resume: true }),
    prompt('3', 'yan iş'),
    answer('4', 'Yarım iş', { can_resume: true, parallelConvId: 'side' }),
    prompt('5', 'merhaba'),
    answer('6', 'Selam.'),
  ])
  const before = page.shown()
  const goOn =
    'Önceki adım kesintiye uğradı. Lütfen mevcut durumu kontrol et, kaldığın yerden devam et ve işlemi eksiksiz tamamla.'
  const turn = { conversation_id: id, parent_conversation_id: id === 'side' ? 'open' : undefined, task_db_id: '9' }
  page.hear('ack', { ...turn, prompt: goOn })
  page.hear('step_update', { ...turn, prompt: goOn, text_delta: 'Bitti.' })
  nextCommit()
  expect(page.shown()).toEqual(before.toSpliced(place + 1, 0, '~tovin: Bitti.'))
  const told = vi.spyOn(page.notices, 'showOrUpdateResponseNotification')
  page.hear('done', { ...turn, prompt: goOn, response: 'Bitti.' })
  expect(page.shown()).toEqual(before.toSpliced(place + 1, 0, 'tovin: Bitti.'))
  expect(told.mock.calls[0]![0]).toBe(before[place - 1]!.replace('user: ', ''))
})

it.each(['cancelled', 'error'] as const)('a sub-task that ends with %s leaves the running turn busy', async (type) => {
  const page = await openChat([prompt('user_1', 'rapor'), streaming('tovin_1', 'Rapor')])
  page.hear('parallel_task_started', {
    parallel_conversation_id: 'side',
    parent_conversation_id: 'open',
    prompt: 'yan',
  })
  page.hear(type, { conversation_id: 'side' })
  expect(page.shown().map((card) => card[0])).toEqual(['u', '~', 'u', 't'])
  expect(page.turns.isGenerating.value).toBe(true)
  expect(page.turns.chatStatusText.value).toBe('Diğer eşzamanlı işlem devam ediyor...')
  page.hear(type, {})
  expect(page.turns.isGenerating.value).toBe(false)
})

it('a turn that was stopped elsewhere after an addition ends here too', async () => {
  const page = await openChat([prompt('user_1', 'yaz'), streaming('tovin_1', 'Yazıyorum.')])
  page.access.deviceStatus.value = 'approved'
  page.routes['GET /api/chat/status'] = { tasks: {}, is_running: false }
  page.routes['GET /api/conversations/open'] = { messages: [prompt('1', 'yaz'), answer('2', 'Durduruldu.')] }
  page.hear('appending_prompt', { prompt: 'yaz', added_prompt: 'ekle' })
  page.hear('cancelled', { prompt: 'yaz' })
  expect(page.turns.isGenerating.value).toBe(true)
  await vi.advanceTimersByTimeAsync(800)
  expect(page.turns.isGenerating.value).toBe(false)
  expect(page.shown()).toEqual(['user: yaz', 'tovin: Durduruldu.'])
})

describe('the queue of the open conversation', () => {
  const running = [prompt('user_1', 'devam'), streaming('tovin_1', 'Sürüyor')]
  const queue = [
    { id: 'msg_queue_1', text: 'devam' },
    { id: 'msg_queue_2', text: 'bitir' },
  ]

  it('keeps a waiting prompt when an addition of the same words arrives that was written here', async () => {
    const page = await openChat(running, queue)
    page.turns.joinRunningTurn({ text: 'devam', reply: null, isNew: true })
    page.hear('appending_prompt', { prompt: 'devam', item_id: 'user_1', added_prompt: 'devam' })
    const prompts = page.shown().filter((card) => !card.includes('tovin'))
    expect(prompts).toEqual(['user: devam\n\n[Eklenen İstem]: devam', '…user: devam', '…user: bitir'])
    expect(page.queue.messageQueue.value).toHaveLength(2)
  })

  it('gives up the prompt whose turn has come, and no other of the same words', async () => {
    const page = await openChat(running, queue)
    page.hear('done', { item_id: 'user_1', prompt: 'devam', response: 'Bitti.' })
    page.hear('queue_popped', { item_id: 'msg_queue_1', item: queue[0] })
    expect(page.shown()).toEqual(['user: devam', 'tovin: Bitti.', 'user: devam', '~tovin: ', '…user: bitir'])
    expect(page.queue.messageQueue.value.map(({ id }) => id)).toEqual(['msg_queue_2'])
    page.hear('step_update', { queue_item_id: 'msg_queue_1', prompt: 'devam', text_delta: 'Yeni' })
    nextCommit()
    expect(page.shown()[3]).toBe('~tovin: Yeni')
  })

  it('keeps a waiting prompt of the same words when a step does not say which one runs', async () => {
    const page = await openChat([], queue)
    page.hear('ack', { item_id: 'user_1', prompt: 'devam' })
    for (const words of [undefined, 'devam', enveloped('devam')]) page.hear('step_update', { prompt: words })
    page.hear('recovering', { prompt: 'devam' })
    expect(page.queue.messageQueue.value.map(({ id }) => id)).toEqual(['msg_queue_1', 'msg_queue_2'])
  })

  it('shows prompts in the order in which they ran, though an earlier one was still being edited', async () => {
    const page = await openChat([], [...queue, { id: 'msg_queue_3', text: 'sonra' }])
    for (const [id, text] of [
      ['msg_queue_2', 'bitir'],
      ['elsewhere', 'başka'],
      ['msg_queue_1', 'devam'],
    ] as const) {
      page.hear('queue_popped', { item_id: id, item: { id, text } })
      page.hear('done', { item_id: id, prompt: text, response: 'Bitti.' })
    }
    const prompts = page.shown().filter((card) => card.includes('user'))
    expect(prompts).toEqual(['user: bitir', 'user: başka', 'user: devam', '…user: sonra'])
  })

  it('shows a prompt that another device had put there', async () => {
    const page = await openChat(running)
    page.hear('queue_popped', { conversation_id: 'else', item_id: 'x', item: { id: 'x', text: 'başka' } })
    page.hear('queue_sync', { queue })
    page.hear('queue_updated', { item: { id: 'msg_queue_2', text: 'hemen bitir' } })
    expect(page.shown()).toEqual(['user: devam', '~tovin: Sürüyor', '…user: devam', '…user: hemen bitir'])
  })

  it('shows the running prompt as an ordinary one, though the server still lists it', async () => {
    const page = await openChat([], queue)
    page.hear('ack', { queue_item_id: 'msg_queue_1', prompt: 'devam' })
    page.hear('queue_sync', { queue })
    expect(page.shown()).toEqual(['user: devam', '~tovin: ', '…user: bitir'])
  })

  it.each(['devam', 'devam\n\n[Eklenen İstem]: devam et'])('takes in a prompt that has to wait: %j', async (shown) => {
    const page = await openChat([...running, prompt('user_2', shown), streaming('tovin_2')])
    page.hear('ack', { status: 'queued', item_id: 'user_2', prompt: 'devam' })
    expect(page.shown()).toEqual(['user: devam', '~tovin: Sürüyor', '…user: devam'])
    expect(page.queue.messageQueue.value).toMatchObject([{ id: 'user_2', text: 'devam' }])
  })

  it.each(['başka iş', 'devam'])('never takes the running prompt for "%s", which waits elsewhere', async (text) => {
    const page = await openChat(running)
    page.hear('ack', { status: 'queued', item_id: 'msg_queue_9', prompt: text })
    expect(page.shown()).toEqual(['user: devam', '~tovin: Sürüyor'])
    expect(page.queue.messageQueue.value).toEqual([])
  })

  it('draws no answer for a prompt that begins to wait when nothing runs', async () => {
    const page = await openChat([], queue)
    page.hear('ack', { status: 'queued', item_id: 'msg_queue_1', prompt: 'devam' })
    expect(page.shown()).toEqual(['…user: devam', '…user: bitir'])
    expect(page.turns.isGenerating.value).toBe(false)
  })

  it('keeps a prompt on screen that waits for the turn of another conversation', async () => {
    const page = await openChat([])
    page.conversations.arrangeCards([prompt('user_1', 'merhaba'), streaming('tovin_1')])
    page.running.updateRunning('open', { prompt: 'merhaba', firstPromptId: 'user_1', startedAt: Date.now() })
    page.turns.showTurn()
    page.hear('ack', { status: 'queued', item_id: 'user_1', prompt: 'merhaba' })
    page.hear('queue_sync', { queue: [{ id: 'user_1', text: 'merhaba' }] })
    expect(page.shown()).toEqual(['…user: merhaba'])
    expect(page.queue.messageQueue.value).toHaveLength(1)
    expect(page.turns.isGenerating.value).toBe(false)
    expect(page.listedAs('open').is_running).toBe(false)
  })

  it('looks for a prompt of its own that is missing in a list, which may be an old one', async () => {
    const page = await openChat([prompt('user_1', 'merhaba')])
    const waiting = { id: 'user_1', text: 'merhaba' }
    page.hear('ack', { status: 'queued', item_id: 'user_1', prompt: 'merhaba' })
    await vi.advanceTimersByTimeAsync(7000)
    page.hear('queue_sync', { queue: [] })
    expect(page.shown()).toEqual([])
    page.routes['GET /api/conversations/open'] = { id: 'open', messages: [], queue: [waiting] }
    await vi.advanceTimersByTimeAsync(7000)
    expect(page.shown()).toEqual(['…user: merhaba'])
    expect(page.queue.messageQueue.value).toMatchObject([waiting])
  })
})

describe('the picture that a device gets when it is back', () => {
  it('brings the running answer up to date', async () => {
    const page = await openChat([prompt('user_1', 'yaz'), streaming('tovin_1', 'Ya')])
    page.hear('step_update', { text_delta: 'z' })
    const task = {
      conversation_id: 'open',
      prompt: 'yaz',
      text: 'Yazıyorum: bir',
      current_tool: { name: 'run', action: 'Testler' },
      baseline_step_max: 3,
    }
    page.hear('sync_state', { conversation_id: undefined, tasks: { open: task } })
    nextCommit()
    page.hear('step_update', { text_delta: ', iki' })
    nextCommit()
    expect(page.shown()).toEqual(['user: yaz', '~tovin: Yazıyorum: bir, iki'])
    expect(page.card('tovin_1')._baselineStepMax).toBe(3)
  })

  it('fetches an answer that came meanwhile, but not when a newer turn has begun', async () => {
    const page = await openChat([prompt('user_1', 'yaz'), streaming('tovin_1')])
    const loads = () => page.sent('GET /api/conversations/open').length
    const before = loads()
    const stale = vi.spyOn(page.delivery, 'isFinishedEventStaleForCurrentTurn').mockReturnValue(true)
    const last_finished = { conversation_id: 'open', finished_at: Date.now() / 1000 }
    page.hear('sync_state', { tasks: {}, last_finished })
    expect(loads()).toBe(before)
    stale.mockReturnValue(false)
    page.hear('sync_state', { tasks: {}, last_finished })
    expect(loads()).toBe(before + 1)
  })
})

it('goes on under the id that the server gives to a new conversation', async () => {
  const page = await openChat([prompt('user_1', 'fatura kes'), streaming('tovin_1')])
  page.hear('ack', { prompt: 'fatura kes' })
  page.hear('init', { conversation_id: 'final', old_conversation_id: 'open', title: 'Yeni Sohbet' })
  expect(page.conversations.activeConversationId.value).toBe('final')
  expect(Object.keys(page.running.runningConversations.value)).toEqual(['final'])
  page.hear('step_update', { conversation_id: 'final', text_delta: 'Kesiyorum' })
  nextCommit()
  expect(page.shown()).toEqual(['user: fatura kes', '~tovin: Kesiyorum'])
})

it('reports what an agent has tended, not what it has seen', async () => {
  const page = await openChat([])
  const toast = vi.spyOn(page.toast, 'showGuideToast')
  page.hear('performance_maintenance_completed', { result: { actions_taken: ['Bellek aşırı YÜKLÜ', ''] } })
  expect(toast).not.toHaveBeenCalled()
  page.hear('performance_maintenance_completed', { result: { actions_taken: ['Önbellek temizlendi', 'Log silindi'] } })
  expect(toast).toHaveBeenCalledWith('Önbellek temizlendi • Log silindi', '⚡ Otomatik Performans İyileştirildi')
})
