// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { held } from '../../../../tests/support/conversationPage'
import { openChat } from '../../../../tests/support/openChat'
import type { PromptOutcome } from '@/features/composer/contract'
import type { ChatMessage } from '@/wire/conversations'
import { progressText } from './catalog/progressText'
import { createAgents } from './createAgents'

type Agents = ReturnType<typeof createAgents>

beforeEach(() => [localStorage, sessionStorage].forEach((storage) => storage.clear()))
afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

/** The chat shows a conversation; the agents' window stands over it, with the software department open. */
async function page(routes: Record<string, unknown> = {}) {
  const chat = await openChat([])
  Object.assign(chat.routes, routes)
  chat.composer.setDraft('Yarım kalan')
  const agents = chat.insideOf(createAgents)
  agents.enterFactoryDepartmentDetail('yazilim')
  chat.agents.openFactoryAgents()
  const [mete, demir] = agents.activeDepartmentSpecialistAgents.value
  return { ...chat, door: chat.agents, agents, mete: mete!, demir: demir! }
}

/** A device that understands speech. Answers what lets it understand something. */
function listen() {
  const speech = { onresult(_event: object) {}, onend() {}, start() {}, stop() {} }
  vi.stubGlobal('webkitSpeechRecognition', function () {
    return speech
  })
  return function say(transcript: string) {
    speech.onresult({ results: [[{ transcript }]] })
    speech.onend()
  }
}

const created = (reply: unknown) => ({
  'POST /api/conversations': reply,
  'GET /api/conversations/new': { messages: [] },
})

describe('an agent’s conversation', () => {
  it.each([
    ['its id', { id: 'new' }],
    ['its record', { conversation: { id: 'new' } }],
  ])('is begun where there is none, whether the server answers with %s', async (_, reply) => {
    const { agents, composer, conversations, door, mete, sent } = await page(created(reply))
    await agents.openSpecialistAgentChat(mete)
    expect(sent('POST /api/conversations')[0]!.body).toMatchObject({ project_id: 'tovin', title: 'Tovin • Mete' })
    expect(conversations.activeConversationId.value).toBe('new')
    expect(composer.inputPrompt.value).toMatch(/^Yarım kalan\n\n🎯 \[Tovin • Mete\]\nMerhaba Mete/)
    expect(door.showFactoryDmsModal.value).toBe(false)
  })

  it('begins here when the server refuses it, under the name that was meant', async () => {
    const { agents, composer, conversations, mete } = await page(created({ status: 500, body: {} }))
    await agents.openSpecialistAgentChat(mete, mete.tasks[1])
    expect(conversations.activeConversationId.value).not.toBe('open')
    expect(conversations.activeConversationTitle.value).toBe('Mete: Arama İndeksleri')
    expect(composer.inputPrompt.value).toContain('Yarım kalan\n\n🎯 [Tovin • Mete]\n📌 Görev: Arama İndeksleri')
  })

  it('is found by a part of its title, but neither by a blank one nor where it is closed or a customer’s', async () => {
    const routes = { ...created({ id: 'new' }), 'GET /api/conversations': { conversations: [] } }
    const { agents, conversations, demir, sent } = await page(routes)
    conversations.conversations.value = [
      { id: 'closed', title: 'Demir', is_closed: true },
      { id: 'crm', title: 'Demir Kaya', is_crm_contact_chat: true, is_stateless: true },
      { id: 'elsewhere', title: 'Pendro • Demir', project_id: 'pendro' },
      { id: 'word', title: 'Demirbaş listesi' },
      { id: 'else', title: 'demir ile API' },
    ]
    await agents.openSpecialistAgentChat(demir)
    expect(conversations.activeConversationId.value).toBe('else')
    await agents.openSpecialistAgentChat(demir, { id: 'x', title: ' ', desc: '' })
    expect(sent('POST /api/conversations')).toHaveLength(1)
  })

  it.each([
    ['his own before one of his tasks', ['Kutay: Teklif', 'tovin • kutay'], 'tovin • kutay'],
    ['one of his tasks where he has none', ['Mete: Kutay için özet', 'Kutay: Teklif'], 'Kutay: Teklif'],
    ['none of another agent of his name', ['Tovin • Kutay (Kurumsal Satış ve B2B Uzmanı)'], 'Tovin • Kutay'],
  ])('is %s', async (_, titles, expected) => {
    const { agents, conversations } = await page(created({ id: 'new' }))
    conversations.conversations.value = titles.map((title, at) => ({ id: `${at}`, title }))
    await agents.openSpecialistAgentChat({ name: 'Kutay' })
    expect(conversations.activeConversationTitle.value).toBe(expected)
  })

  it('stands in the selected project, under its own project’s name, where the workspace does not list that', async () => {
    const { agents, conversations, mete, sent } = await page(created({ id: 'new' }))
    conversations.conversations.value = [{ id: 'else', title: 'Mete: Arama İndeksleri', project_id: 'tovin' }]
    agents.selectFactoryProject('halcovalabs')
    await agents.openSpecialistAgentChat(mete, mete.tasks[1])
    const title = 'HalcovaLabs • Mete: Arama İndeksleri'
    expect(sent('POST /api/conversations')[0]!.body).toMatchObject({ project_id: 'tovin', title })
  })

  it('does not call its owner back who has gone elsewhere meanwhile', async () => {
    const slow = held({ id: 'new' })
    const { agents, composer, conversations, mete } = await page(created(slow.answer))
    const opening = agents.openSpecialistAgentChat(mete)
    await vi.waitFor(() => expect(agents.isOpeningConversation.value).toBe(true))
    await conversations.loadConversation('else')
    slow.release()
    await opening
    expect(conversations.activeConversationId.value).toBe('else')
    expect([composer.inputPrompt.value, agents.isOpeningConversation.value]).toEqual(['Yarım kalan', false])
  })

  it('takes the task as its owner has worded it', async () => {
    const { agents, composer, mete } = await page(created({ id: 'new' }))
    agents.selectFactoryTaskItem(mete.tasks[1]!)
    agents.factoryTaskPromptInput.value += '\nEk Not: gece çalış'
    await agents.openSpecialistAgentChat(mete, mete.tasks[1])
    expect(composer.inputPrompt.value).toContain('Ek Not: gece çalış')
  })

  it('finds the owner’s wording of a task again after others were looked at, and on the next page', async () => {
    const { agents, mete } = await page()
    agents.selectFactoryTaskItem(mete.tasks[1]!)
    agents.factoryTaskPromptInput.value = 'Gece çalış'
    agents.exitFactoryDepartmentDetail()
    agents.enterFactoryDepartmentDetail('yazilim')
    expect(agents.factoryTaskPromptInput.value).toBe(mete.tasks[0]!.prompt)
    agents.selectFactoryTaskItem(mete.tasks[1]!)
    expect(agents.factoryTaskPromptInput.value).toBe('Gece çalış')
    const next = await page()
    next.agents.selectFactoryTaskItem(next.mete.tasks[1]!)
    expect(next.agents.factoryTaskPromptInput.value).toBe('Gece çalış')
  })
})

describe('an approval', () => {
  const ask = async (chat: Awaited<ReturnType<typeof page>>) => {
    const asking = chat.agents.createApprovalForTask(chat.mete.tasks[0]!)
    await vi.waitFor(() => expect(chat.questions.question.value).not.toBeNull())
    chat.questions.answer(true)
    await asking
  }

  it('finds what was written for it again after a step back and on the next page, until it was asked for', async () => {
    const asking = async ({ agents, mete, questions }: Awaited<ReturnType<typeof page>>) => {
      const asked = agents.createApprovalForTask(mete.tasks[0]!)
      await vi.waitFor(() => expect(questions.question.value).not.toBeNull())
      const { body } = questions.question.value!
      return { asked, fields: (body as () => { props: { fields: { answer: string }[] } })().props.fields }
    }
    const chat = await page()
    const { asked, fields } = await asking(chat)
    fields[0]!.answer = 'Gece göçü'
    chat.questions.answer(false)
    await asked
    expect((await asking(chat)).fields[0]!.answer).toBe('Gece göçü')

    const next = await page()
    const again = await asking(next)
    expect(again.fields[0]!.answer).toBe('Gece göçü')
    next.questions.answer(true)
    await again.asked
    expect((await asking(next)).fields[0]!.answer).toBe('Tovin Veritabanı Şeması Onayı')
  })

  it('stands as a card in its task’s conversation, and leaves the composer alone', async () => {
    const chat = await page(created({ id: 'new' }))
    const told = vi.spyOn(chat.notices, 'notifyAgentQuestion')
    await ask(chat)
    expect(chat.conversations.messages.value.map(({ text }) => text.split('\n')[0])).toEqual([
      '### 🛡️ Kullanıcı Onayı Talebi: Tovin Veritabanı Şeması Onayı',
    ])
    expect(chat.composer.inputPrompt.value).toBe('Yarım kalan')
    expect(told.mock.lastCall![1]).toMatchObject({ conversationId: 'new', agentName: 'Mete' })
    expect(chat.agents.topPendingApproval.value).toMatchObject({ agentId: 'yazilim-db', status: 'pending' })
  })

  it('is talked about with the agent and in the project that asked, whatever the factory shows meanwhile', async () => {
    const chat = await page(created({ id: 'new' }))
    const { agents, conversations, projects, sent } = chat
    await ask(chat)
    agents.selectFactoryProject('pendro')
    agents.enterFactoryDepartmentDetail('hukuk')
    agents.clearSpecialistAgentFilter()
    await agents.openApprovalTaskConversation(agents.filteredDetailedApprovals.value[0]!)
    expect(projects.selectedProject.value!.id).toBe('tovin')
    expect(sent('POST /api/conversations').at(-1)!.body).toMatchObject({
      project_id: 'tovin',
      title: 'Mete: Tovin Veritabanı Şeması',
    })
    expect(conversations.messages.value.at(-1)!.text).toContain('**Proje:** Tovin • **Departman:** Mimari')
  })

  it('lands in no other conversation when its own does not open', async () => {
    const slow = held({ id: 'new' })
    const chat = await page(created(slow.answer))
    const asking = ask(chat)
    await vi.waitFor(() => expect(chat.sent('POST /api/conversations')).toHaveLength(1))
    await chat.conversations.loadConversation('else')
    slow.release()
    await asking
    expect(chat.conversations.messages.value).toEqual([])
    expect(chat.agents.displayedPendingApprovalsCount.value).toBe(1)
  })
})

describe('the form of a task', () => {
  async function withForm() {
    const chat = await page(created({ id: 'new' }))
    await chat.agents.openFactoryTaskConfigCard(chat.mete.tasks[2]!)
    return { ...chat, form: chat.door.activeTaskConfigCard }
  }
  const schemaOf = ({ activeFactoryDepartment }: Agents) => activeFactoryDepartment.value.documents[0]!

  /** The turn ends, and its transcript says this. */
  function end(chat: Awaited<ReturnType<typeof withForm>>, answer: Partial<ChatMessage>) {
    const { text } = chat.conversations.messages.value.find(({ sender }) => sender === 'user')!
    const messages = [
      { id: 'u', sender: 'user', text },
      { id: 't', sender: 'tovin', ...answer },
    ]
    chat.routes['GET /api/conversations/new'] = { id: 'new', messages }
    chat.running.endRunning('new')
  }

  it('goes as one prompt into its task’s conversation, and leaves at once', async () => {
    const chat = await withForm()
    const { agents, form, conversations, mete } = chat
    expect(form.value).toMatchObject({
      targetVersion: 'v4.0',
      outputFormat: 'SQL/MD',
      dmsDocTitle: 'Tovin Veritabanı Şeması',
    })
    form.value!.userPromptInput = ' Önce yedek al. '
    await Promise.all([agents.submitFactoryTaskConfigCardAndSend(), agents.submitFactoryTaskConfigCardAndSend()])
    const prompts = conversations.messages.value.filter(({ sender }) => sender === 'user')
    expect(prompts).toHaveLength(1)
    expect(prompts[0]).toMatchObject({
      isDualLayerTaskCard: true,
      taskCardMeta: { taskTitle: 'Yedekten Dönüş Provası', agentRole: 'Veritabanı Mimarı', userText: 'Önce yedek al.' },
    })
    expect([form.value, progressText(mete.tasks[2]!)]).toEqual([null, 'İstendi'])
    expect(schemaOf(agents).versions).toHaveLength(3)
    expect(chat.composer.inputPrompt.value).toBe('Yarım kalan')
  })

  it('brings a version of its document when it was answered, and not when its turn failed', async () => {
    const chat = await withForm()
    const [, , task] = chat.mete.tasks
    expect(progressText(task!)).toBe('Örnek %30')
    await chat.agents.submitFactoryTaskConfigCardAndSend()
    end(chat, { text: 'Yarım\n\n❌ **Hata:** Disk dolu.' })
    await vi.waitFor(() => expect(progressText(task!)).toBe('Yanıt gelmedi'))
    expect([task!.progress, schemaOf(chat.agents).versions.length]).toEqual([0, 3])

    // Somebody has taken it up again meanwhile.
    end(chat, { text: 'Yedek 4 dakikada döndü.' })
    chat.door.showFactoryDmsModal.value = true
    await vi.waitFor(() => expect(progressText(task!)).toBe('%100'))
    chat.door.showFactoryDmsModal.value = false
    const { selectedVersion, versions } = schemaOf(chat.agents)
    expect([selectedVersion, versions.length]).toEqual(['v4.0', 4])
    expect(versions[3]!.content).toContain('Yedek 4 dakikada döndü.')
  })

  it('goes with what was said last, though the device is slow to understand it', async () => {
    const say = listen()
    const { agents, form, conversations } = await withForm()
    agents.toggleTaskVoiceEdit()
    const isSent = agents.submitFactoryTaskConfigCardAndSend()
    say('Yalnız gece çalıştır')
    await isSent
    expect([form.value, conversations.messages.value[0]!.text]).toEqual([
      null,
      expect.stringContaining('Yalnız gece çalıştır'),
    ])
  })

  it('takes into the chat what was said last about the chosen task, and says so if it came too late', async () => {
    const say = listen()
    const { agents, composer, mete, toast } = await page(created({ id: 'new' }))
    agents.toggleTaskVoiceEdit()
    const isOpen = agents.openSpecialistAgentChat(mete, mete.tasks[0])
    say('Yalnız gece')
    await isOpen
    expect(composer.inputPrompt.value).toContain('Yalnız gece')

    agents.toggleTaskVoiceEdit()
    say('Önce yedek al')
    expect(composer.inputPrompt.value).not.toContain('Önce yedek al')
    expect(toast.updateGuideToast.value).toContain('Sohbete yetişmedi')
  })

  it('keeps for the next time what was understood after it had gone', async () => {
    const say = listen()
    const { agents, form, mete } = await withForm()
    agents.toggleTaskVoiceEdit()
    vi.useFakeTimers()
    const isSent = agents.submitFactoryTaskConfigCardAndSend()
    await vi.advanceTimersByTimeAsync(2000)
    vi.useRealTimers()
    await isSent
    say('Yalnız gece')
    await nextTick()
    await agents.openFactoryTaskConfigCard(mete.tasks[2]!)
    expect(form.value).toMatchObject({ userCustomData: 'Yalnız gece' })
  })

  it('stays as it was filled in when its prompt is refused', async () => {
    const chat = await withForm()
    chat.form.value!.userCustomData = 'Gece'
    const refused = { outcome: 'refused', conversationId: null, cardId: null, detail: 'Olmadı.' } as const
    vi.spyOn(chat.composer, 'sendPrompt').mockResolvedValue(refused)
    await chat.agents.submitFactoryTaskConfigCardAndSend()
    expect(chat.form.value?.userCustomData).toBe('Gece')
    expect([chat.mete.tasks[2]!.progress, schemaOf(chat.agents).versions.length]).toEqual([30, 3])
  })

  it('keeps what is written anew while an earlier one is refused', async () => {
    const { agents, composer, form, mete } = await withForm()
    let refuse!: (outcome: PromptOutcome) => void
    vi.spyOn(composer, 'sendPrompt').mockReturnValue(new Promise((resolve) => (refuse = resolve)))
    form.value!.userCustomData = 'Gece'
    const isSent = agents.submitFactoryTaskConfigCardAndSend()
    await vi.waitFor(() => expect(form.value).toBeNull())
    await agents.openFactoryTaskConfigCard(mete.tasks[2]!)
    refuse({ outcome: 'refused', conversationId: null, cardId: null, detail: 'Olmadı.' })
    await isSent
    form.value!.userCustomData = 'Sabah'
    await nextTick()
    expect((await withForm()).form.value).toMatchObject({ userCustomData: 'Sabah' })
  })

  it('keeps its agent, his department and his documents, whatever is looked at meanwhile', async () => {
    const chat = await withForm()
    const { agents, form, conversations } = chat
    form.value!.userCustomData = 'Gece'
    form.value = null
    agents.enterFactoryDepartmentDetail('hukuk')
    await agents.reopenFactoryTaskCard()
    expect(form.value).toMatchObject({ agentName: 'Mete', userCustomData: 'Gece' })
    agents.createApprovalForConfiguredTask()
    agents.createApprovalForConfiguredTask()
    agents.clearSpecialistAgentFilter()
    expect(agents.filteredDetailedApprovals.value).toMatchObject([{ deptId: 'yazilim', agentName: 'Mete' }])
    await agents.submitFactoryTaskConfigCardAndSend()
    expect(conversations.messages.value[0]!.text).toContain('- **Departman:** Mimari, Yazılım')
    end(chat, { text: 'Tamam.' })
    await vi.waitFor(() => expect(progressText(chat.mete.tasks[2]!)).toBe('%100'))
    expect(schemaOf(agents).versions).toHaveLength(2)
    agents.selectFactoryDepartment('yazilim')
    expect(schemaOf(agents).versions).toHaveLength(4)
  })

  it('outlives the page with all that was changed in it, and is empty again once it was sent', async () => {
    const { form } = await withForm()
    const filledIn = { userPromptInput: 'Önce yedek al.', scopeTarget: '', outputFormat: 'MD' }
    Object.assign(form.value!, filledIn)
    await nextTick()

    const next = await withForm()
    expect(next.form.value).toMatchObject({ ...filledIn, taskTitle: 'Yedekten Dönüş Provası' })
    await next.agents.submitFactoryTaskConfigCardAndSend()
    expect(Object.keys(sessionStorage).filter((key) => key.includes('task card'))).toEqual([])
    expect((await withForm()).form.value).toMatchObject({ userPromptInput: '', outputFormat: 'SQL/MD' })
  })

  it('outlives the page also with what was said last and understood when it was put away', async () => {
    const say = listen()
    const { agents, form } = await withForm()
    agents.toggleTaskVoiceEdit()
    form.value = null
    await nextTick()
    say('Yalnız gece')
    await nextTick()
    expect((await withForm()).form.value).toMatchObject({ userCustomData: 'Yalnız gece' })
  })

  it('comes back as it was left, from its task and from where it stood', async () => {
    const { agents, form, conversations, door, mete } = await withForm()
    Object.assign(form.value!, { userCustomData: 'Gece', taskTitle: 'Başka' })
    form.value = null
    expect(door.activeTaskDmsContext.value).toMatchObject({ agentName: 'Mete', taskTitle: 'Yedekten Dönüş Provası' })
    await agents.reopenFactoryTaskCard()
    expect(form.value).toMatchObject({ userCustomData: 'Gece', taskTitle: 'Başka' })
    await conversations.loadConversation('else', { userTriggered: true })
    expect([form.value, door.activeTaskDmsContext.value]).toEqual([null, null])
    await agents.openFactoryTaskConfigCard(mete.tasks[2]!)
    expect(form.value).toMatchObject({ userCustomData: 'Gece' })
  })
})

describe('the search of documents', () => {
  it('shows only what was asked last, and nothing once it was cleared', async () => {
    const [first, second, third] = [['a'], ['b'], ['c']].map((matched_ids) => held({ ok: true, matched_ids }))
    const answers = [first!, second!, third!]
    const { agents } = await page({ 'POST /api/factory/dms-search': () => answers.shift()!.answer() })
    const search = (text: string) => {
      agents.dmsSearchQuery.value = text
      return agents.runDmsZizSearch()
    }
    const both = [search('şe'), search('şema')]
    second!.release()
    await both[1]
    first!.release()
    await both[0]
    expect([agents.zizMatchedDocIds.value, agents.zizSearchFeedback.value]).toEqual([
      ['b'],
      'ZIZ: 1 dosya eşleşti (Semantik Eşleşme)',
    ])
    const cleared = search('plan')
    agents.clearDmsSearch()
    third!.release()
    await cleared
    expect([agents.zizMatchedDocIds.value, agents.zizSearchFeedback.value, agents.isZizSearching.value]).toEqual([
      [],
      '',
      false,
    ])
  })

  it('looks through the names here when the server cannot be reached', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    const { agents } = await page()
    agents.clearSpecialistAgentFilter()
    agents.dmsSearchQuery.value = 'VERİTABANI ŞEMASI'
    await agents.runDmsZizSearch()
    expect(agents.zizSearchFeedback.value).toBe('Yerel arama: 1 dosya.')
    expect(agents.filteredDmsFiles.value.map(({ docId }) => docId)).toEqual(['doc-yz-1'])
  })
})

it('says of what the owner orders that it went nowhere, and takes it to the chat', async () => {
  const { agents, composer, toast } = await page()
  agents.factoryDeptCommandInput.value = 'Yedeği sına'
  await agents.submitFactoryDeptCommand()
  const [entry] = agents.activeFactoryDepartment.value.history
  expect([entry!.whereabouts, toast.guideToastTitle.value]).toEqual(
    Array(2).fill('Yalnızca burada not edildi, gönderim bağlı değil'),
  )
  await agents.openNotedInChat(entry!)
  expect(composer.inputPrompt.value).toContain('📌 Talimat: Yedeği sına')
  expect(entry!.whereabouts).toBe('Sohbetin yazı alanına bırakıldı')
})

it('keeps what was typed or said for a department with it', async () => {
  const recognisers: { onresult?(event: object): void; onend?(): void; start(): void; stop(): void }[] = []
  class Recogniser {
    constructor() {
      recognisers.push(this)
    }
    start() {}
    stop() {}
  }
  vi.stubGlobal('webkitSpeechRecognition', Recogniser)
  const { agents, mete, users } = await page()
  const say = (words: string) => {
    const recogniser = recognisers.pop()!
    recogniser.onresult!({ results: [[{ transcript: words }]] })
    recogniser.onend!()
  }
  agents.factoryDeptCommandInput.value = 'Yedeği'
  agents.factoryNewTaskTitle.value = 'Prova'
  agents.toggleFactoryDeptVoiceCommand()
  agents.enterFactoryDepartmentDetail('hukuk')
  say('sına')
  expect([agents.factoryDeptCommandInput.value, agents.factoryNewTaskTitle.value]).toEqual(['', ''])
  agents.enterFactoryDepartmentDetail('yazilim')
  expect([agents.factoryDeptCommandInput.value, agents.factoryNewTaskTitle.value]).toEqual(['Yedeği sına', 'Prova'])

  agents.selectFactoryTaskItem(mete.tasks[0]!)
  agents.toggleTaskVoiceEdit()
  agents.selectFactoryTaskItem(mete.tasks[1]!)
  say('gece')
  expect(agents.factoryTaskPromptInput.value).not.toContain('gece')
  agents.selectFactoryTaskItem(mete.tasks[0]!)
  expect(agents.factoryTaskPromptInput.value).toContain('Ek Sesli Talimat: gece')

  agents.toggleTaskVoiceEdit()
  users.isAppSessionLocked.value = true
  await nextTick()
  expect(agents.isTaskVoiceEditing.value).toBe(false)
})

it('asks before a message leaves the house', async () => {
  const { agents, questions } = await page()
  const message = agents.filteredFactoryMessages.value.find(({ status }) => status === 'pending')!
  for (const [answer, status] of [
    [false, 'pending'],
    [true, 'approved'],
  ] as const) {
    const deciding = agents.approveFactoryMessage(message)
    await vi.waitFor(() => expect(questions.question.value?.quote).toContain('Bütün Müşteriler'))
    questions.answer(answer)
    await deciding
    expect(message).toMatchObject({ status })
  }
  expect(message.isOnlyNoted).toBe(true)
})

it('names a new version after the department that keeps the document', async () => {
  const { agents } = await page()
  agents.clearSpecialistAgentFilter()
  const legal = agents.dmsFolderList.value.find(({ deptId }) => deptId === 'hukuk')!.docs[0]!
  agents.createNewFactoryDocVersion(legal)
  expect(legal.versions.at(-1)!.summary).toBe('Tovin - Hukuk güncel revizyonu (v3.0).')
})

describe('a task from a design page', () => {
  const task = { type: 'OPEN_TASK_CONVERSATION', taskTitle: 'Ödeme akışı', agentName: 'Demir', prompt: 'Yaz' }

  /** No window of the agents has ever been opened. */
  async function hearing() {
    const chat = await openChat([])
    Object.assign(chat.routes, created({ id: 'new' }))
    chat.agents.startAgents()
    const post = (data: unknown, origin = location.origin) =>
      window.dispatchEvent(new MessageEvent('message', { data, origin }))
    const begun = () => chat.sent('POST /api/conversations').map(({ body }) => body)
    return { ...chat, post, begun }
  }

  it('comes into the chat, but not from strangers or without a word', async () => {
    const { post, begun, composer, documents } = await hearing()
    post(task, 'https://elsewhere.example')
    post({ ...task, taskTitle: ' ', prompt: ' ' })
    post('metin')
    post({ type: 'OPEN_TASK_CONVERSATION' })
    documents.showMdViewerModal.value = true
    post(task)
    await vi.waitFor(() => expect(composer.inputPrompt.value).toContain('[Tovin • Demir]\n📌 Görev: Ödeme akışı'))
    expect(begun()).toMatchObject([{ project_id: 'tovin', title: 'Demir: Ödeme akışı' }])
    expect(documents.showMdViewerModal.value).toBe(false)
  })

  it.each([
    ['its own agent and project', { agentId: 'hukuk-mevzuat', agentName: 'Danışman' }, 'Tuğrul: Ödeme akışı'],
    ['an agent whom only the page knows', { agentId: 'ic-ag', agentName: 'Ağ Uzmanı' }, 'Ağ Uzmanı: Ödeme akışı'],
    ['a name from its words', { taskTitle: '', prompt: 'Logo tasarımı hazırla' }, 'Demir: Logo ve İkon Tasarımı'],
  ])('goes to %s', async (_, more, title) => {
    const { post, begun, composer, projects } = await hearing()
    post({ ...task, projectId: 'pendro', ...more })
    await vi.waitFor(() => expect(composer.inputPrompt.value).toContain('🎯 [Pendro • '))
    expect(begun()).toMatchObject([{ project_id: 'pendro', title }])
    expect(projects.selectedProject.value!.id).toBe('pendro')
  })
})

it('shows each project with its own departments, and where it runs', async () => {
  const { agents, conversations, door, projects } = await page()
  expect(agents.activeFactoryProjectMeta.value.envStatus).toMatch(/^Prod • v/)
  agents.advanceFactoryStepProgress(agents.activeFactoryDepartment.value.setupSteps[3]!)
  agents.selectFactoryProject('pendro')
  expect([projects.selectedProject.value!.id, conversations.loadedConversationId.value]).toEqual(['pendro', null])
  await vi.waitFor(() => expect(conversations.loadedConversationId.value).toBe('open'))
  expect(door.showFactoryDmsModal.value).toBe(true)
  expect(agents.activeFactoryProjectMeta.value).toMatchObject({ name: 'Pendro', icon: '🥐', envStatus: 'Prod • Aktif' })
  const steps = () => agents.activeFactoryDepartment.value.setupSteps.map(({ progress }) => progress)
  expect(steps()).toEqual([100, 100, 80, 40])
  agents.selectFactoryProject('tovin')
  expect(steps()).toEqual([100, 100, 80, 50])
  agents.selectFactoryProject('unknown')
  expect(agents.activeFactoryDepartment.value.documents[0]!.title).toBe('Tovin Veritabanı Şeması')
})
