// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { Conversation } from '@/wire/conversations'
import { allCode } from '../../../tests/support/allCode'
import { held, pageWith } from '../../../tests/support/conversationPage'
import { sanitizeSharedText } from './sharedText'
import { isTovinCorePrompt } from './corePrompts'

const BATCHES = 'tovin_shared_batches'
const photo = { url: '/api/uploads/f.png', path: '/srv/f.png', filename: 'f.png', name: 'Foto', size: 9 }
const catalog = { id: 'reels-catalog-lab', title: 'Medya Reels', project_id: 'tovin' }

/** A page on a server with these conversations; the shell hands over one list of events after the other. */
async function page(conversations: Conversation[] = [{ id: 'c1', title: 'Ödeme', project_id: 'tovin' }]) {
  const workspace = pageWith(
    conversations,
    conversations.map((conversation) => ({ ...conversation, messages: [] })),
  )
  workspace.access.deviceStatus.value = 'approved'
  await allCode()
  await workspace.conversations.fetchConversations(false, true)
  const said: string[] = []
  const show = workspace.toast.showGuideToast
  vi.spyOn(workspace.toast, 'showGuideToast').mockImplementation((message, ...more) => {
    said.push(message)
    show(message, ...more)
  })
  async function share(...lists: unknown[][]) {
    window.TovinUpdater = { popPendingShareEventsJson: () => JSON.stringify(lists.shift() ?? []) }
    await workspace.shares.processIncomingShareEvents()
  }
  return { ...workspace, said, share, files: workspace.attachments.attachedFiles }
}

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  vi.stubGlobal('alert', vi.fn())
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  delete window.TovinUpdater
})

type Page = Awaited<ReturnType<typeof page>>

describe('shares from the Android shell', () => {
  it('follows an item from its first step to its last, in one place', async () => {
    const { share, files, said, conversations } = await page()
    const uploading = { share_id: 7, status: 'uploading', name: 'IMG.png', size: 5 }
    await share([uploading, uploading])
    expect(files.value).toMatchObject([{ id: 'share_7', is_image: true, isUploading: true, url: '' }])
    expect(said).toEqual(['⏳ "IMG.png" son açık sohbete aktarılıyor...'])
    await share([{ share_id: 7, event: 'completed', file: { ...photo, is_image: false, name: '' } }])
    expect(files.value).toMatchObject([
      { name: 'IMG.png', url: photo.url, is_image: false, isUploading: false, size: 9 },
    ])
    expect(said.at(-1)).toBe('📎 "IMG.png" son açık sohbete eklendi.')
    expect(conversations.activeConversationId.value).toBe('c1')
  })

  it('keeps what failed for its owner to see, and holds a prompt while something arrives', async () => {
    const { share, files, said, composer } = await page()
    await share([{ share_id: 1, status: 'uploading', name: 'a.pdf', shared_text: 'Bak' }])
    await composer.sendMessage()
    expect([composer.inputPrompt.value, files.value.length]).toEqual(['Bak', 1])
    expect(said).toEqual(Array(2).fill('⏳ "a.pdf" son açık sohbete aktarılıyor...'))
    await share([{ share_id: 1, status: 'error', name: 'a.pdf' }])
    expect(files.value).toMatchObject([{ isUploading: false, uploadError: 'Paylaşım yüklenemedi' }])
    await composer.handleQueueAction('append')
    expect(alert).toHaveBeenCalledWith('Dosya yükleme hatası: Paylaşım yüklenemedi')
  })

  it('goes on behind an event that cannot be taken', async () => {
    const { share, files, conversations } = await page()
    vi.spyOn(conversations, 'loadConversation').mockRejectedValue(new Error('x'))
    await share(
      [null, { share_id: 1, status: 'completed', shared_text: {}, file: photo }],
      [{ share_id: 2, status: 'completed', file: photo }],
    )
    expect(files.value.map(({ id }) => id)).toEqual(['share_2'])
  })

  it.each<[string, (page: Page) => void]>([
    ['writes there', ({ composer }) => composer.setDraft('Bak, ne dersin?')],
    ['has turned to another one', ({ conversations }) => conversations.showConversation('c2', 'Depo')],
  ])('is in the composer at once, and takes nobody along who %s when its conversation has come', async (_, goOn) => {
    const opened = await page([])
    const { share, composer, conversations, routes } = opened
    const list = held({ conversations: [{ id: 'c1', title: 'Ödeme', project_id: 'tovin' }] })
    routes['GET /api/conversations'] = list.answer
    conversations.startNewChat()
    const sharing = share([{ status: 'text_only', shared_text: 'Bak' }])
    await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('Bak'))
    goOn(opened)
    const own = conversations.activeConversationId.value
    list.release()
    await sharing
    expect(conversations.activeConversationId.value).toBe(own)
  })

  it('leaves the words that come with an archive, and those that are only a hint', async () => {
    const { share, composer } = await page()
    await share([
      { status: 'text_only', text: 'ipucu' },
      { status: 'uploading', name: 'a.ZIP', shared_text: 'arşiv' },
    ])
    expect(composer.inputPrompt.value).toBe('')
  })
})

describe('the conversation of a share', () => {
  const closed = { id: 'c0', title: 'Kapalı', project_id: 'tovin', is_closed: true }
  const others = ['c1', 'c2'].map((id) => ({ id, title: id, project_id: 'tovin' }))

  it('is the last open one; a closed one is left, none is begun', async () => {
    const { conversations, shares } = await page([closed, ...others])
    await conversations.loadConversation('c0')
    localStorage.setItem('tovin_active_conv_id', 'c2')
    await shares.ensureMostRecentOpenConversationForShare()
    expect(conversations.activeConversationId.value).toBe('c2')
    const { conversations: empty, shares: there } = await page([closed])
    await there.ensureMostRecentOpenConversationForShare()
    expect([empty.activeConversationId.value, empty.messages.value]).toEqual([null, []])
  })

  it('is the media catalog for a link to a video, unless a chat is open', async () => {
    const link = 'https://youtu.be/abc'
    const { conversations, projects, shares } = await page([...others, catalog])
    projects.moveTo({ projectId: projects.projectsList.value[1]!.id })
    conversations.startNewChat()
    await shares.ensureMostRecentOpenConversationForShare(link)
    expect([projects.selectedProject.value?.id, conversations.activeConversationId.value]).toEqual([
      'tovin',
      catalog.id,
    ])
    await conversations.loadConversation('c1')
    await shares.ensureMostRecentOpenConversationForShare(link)
    expect(conversations.activeConversationId.value).toBe('c1')
  })
})

describe("shares from the browser's menu", () => {
  it('wait for the device, and are taken once, one after another', async () => {
    const { access, composer, files, routes, sent, shares } = await page()
    routes['GET /api/chat/shared-batch/*'] = { shared_text: 'WhatsApp Chat with Ada\nhttps://a.b', files: [photo] }
    routes['GET /api/chat/shared-batch/b2'] = { shared_text: 'Bak' }
    sessionStorage.setItem(BATCHES, '["b/1","b2"]')
    access.deviceStatus.value = 'pending'
    await shares.consumeWebShareBatchIfPresent()
    expect(sessionStorage.getItem(BATCHES)).toBe('["b/1","b2"]')
    access.deviceStatus.value = 'approved'
    await Promise.all([shares.consumeWebShareBatchIfPresent(), shares.consumeWebShareBatchIfPresent()])
    await vi.waitFor(() => expect(sessionStorage.getItem(BATCHES)).toBe('[]'))
    expect(sent('GET /api/chat/shared-batch/b%2F1')).toHaveLength(1)
    expect(files.value).toMatchObject([{ name: 'Foto', url: photo.url, isUploading: false }])
    expect(composer.inputPrompt.value).toBe('https://a.b Bak')
  })

  it.each([
    ['the network is away', undefined],
    ['the server fails', { status: 502, body: null }],
  ])('stay in the tab while %s', async (_, answer) => {
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    const { files, routes, shares } = await page()
    routes['GET /api/chat/shared-batch/*'] = answer
    sessionStorage.setItem(BATCHES, '["b1"]')
    await shares.consumeWebShareBatchIfPresent()
    expect(sessionStorage.getItem(BATCHES)).toBe('["b1"]')
    routes['GET /api/chat/shared-batch/*'] = { files: [photo] }
    await vi.advanceTimersByTimeAsync(5000)
    vi.useRealTimers()
    expect([files.value.length, sessionStorage.getItem(BATCHES)]).toEqual([1, '[]'])
  })

  it('are missed aloud when the server has none of them any more', async () => {
    const { routes, said, shares } = await page()
    routes['GET /api/chat/shared-batch/*'] = { status: 404, body: {} }
    sessionStorage.setItem(BATCHES, '["b1"]')
    await shares.consumeWebShareBatchIfPresent()
    expect(said).toEqual(['⚠️ Paylaşılan içerik alınamadı. Lütfen yeniden paylaşın.'])
  })
})

describe('shared words', () => {
  it.each([
    ['\n  sunucu:\r\n\n    port: 80\n', false, '  sunucu:\n\n    port: 80'],
    [' Bak ', false, 'Bak'],
    ['Chat history is attached as "Ada.txt" file to this email.\nBak', false, 'Bak'],
    ['Sohbet geçmişi bu e-postaya "Ada.txt" dosyası olarak eklendi', false, ''],
    ['WhatsApp Chat with Ada\nAda ile WhatsApp Sohbeti\nBak', true, 'Bak'],
    ['WhatsApp Chat with Ada', false, 'WhatsApp Chat with Ada'],
    ['Bu bir WhatsApp Chat with Ada', true, 'Bu bir WhatsApp Chat with Ada'],
  ])('%j', (text, hasFile, cleaned) => expect(sanitizeSharedText(text, hasFile)).toBe(cleaned))

  it.each([
    ['', 'Bak', 'Bak'],
    ['Önce', 'Bak', 'Önce Bak'],
    ['Önce\n', 'Bak', 'Önce\nBak'],
    ['Önce', '  a: 1\n  b: 2', 'Önce\n  a: 1\n  b: 2'],
    ['Önce https://a.b sonra', 'https://a.b', 'Önce https://a.b sonra'],
    ['  ', 'https://a.b', 'https://a.b '],
  ])('behind %j come as %j', async (draft, text, written) => {
    const { composer, shares } = await page()
    composer.setDraft(draft)
    shares.appendSharedTextToDraft(text)
    expect(composer.inputPrompt.value).toBe(written)
  })
})

describe('prompts about this application', () => {
  it.each([
    ['Şu tovin  fabrika ekranı', true],
    ['tovin fabrikası', false],
    ['Sohbet alanı dar', true],
    ['düşünce süreci başlığı kaysın', true],
    ['istem sayacı', true],
    ['İstem sayacı', false],
    ['xtovin ui', false],
    ['', false],
    [{}, false],
  ])('%j: %s', (text, isCore) => expect(isTovinCorePrompt(text)).toBe(isCore))

  it('move to the root project, before what is written there', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    const { composer, projects, shares, said } = await page()
    projects.moveTo({ projectId: projects.projectsList.value[1]!.id })
    composer.setDraft('sohbet alanı')
    await shares.transferPromptToTovinProject(new Event('click'))
    expect([projects.selectedProject.value?.id, said.at(-1)]).toEqual(['tovin', expect.stringContaining('geçildi')])
    vi.advanceTimersByTime(300)
    expect(composer.inputPrompt.value).toBe('sohbet alanı')
    await shares.transferPromptToTovinProject('Başka istem')
    vi.advanceTimersByTime(300)
    vi.useRealTimers()
    expect(composer.inputPrompt.value).toBe('Başka istem\n\nsohbet alanı')
  })
})
