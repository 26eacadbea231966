// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { endEachPage, held, pageWith } from '../../../tests/support/conversationPage'
import type { SeenRequest } from '../../../tests/support/fakeNetwork'
import { signInNext } from '../../../tests/support/signInNext'
import type { ViewerSendMode } from './contract'
import { createDocumentViewer } from './inside'

const about = '[Doküman: not.md (projects/pendro/not.md)]'
const listed = [{ id: 'c1', title: 'Ödeme', project_id: 'tovin' }]

/** The conversation "Ödeme" is open, and over it a document. */
async function viewer(routes: Record<string, unknown> = {}) {
  const page = pageWith(listed, listed)
  Object.assign(page.routes, {
    'GET /api/file-view': ({ query }: SeenRequest) => ({ path: query.get('path'), content: 'Metin' }),
    'POST /api/chat/send': { conversation_id: 'c1' },
    ...routes,
  })
  await page.conversations.loadConversation('c1')
  await page.documents.openMdViewerModal('/root/projects/pendro/not.md')
  return { ...page, documents: page.insideOf(createDocumentViewer), toast: () => page.toast.updateGuideToast.value }
}

beforeEach(() => {
  localStorage.clear()
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  delete window.TovinUpdater
  vi.restoreAllMocks()
})

describe('the document', () => {
  it('is the one that was asked for last', async () => {
    const { documents, routes } = await viewer()
    const slow = held({ path: '/root/a.md', content: 'Eski' })
    routes['GET /api/file-view'] = ({ query }: SeenRequest) =>
      query.get('path') === '/root/a.md' ? slow.answer() : { content: 'Yeni' }
    const first = documents.openMdViewerModal('/root/a.md')
    await documents.openMdViewerModal('/root/b.md', 'iç/c.md')
    slow.release()
    await first
    expect(documents.mdViewerFile.value).toMatchObject({ content: 'Yeni', path: '/root/b.md', filename: 'c.md' })
  })

  it.each([
    [{ status: 404, body: { detail: 'Dosya bulunamadı.' } }, 'Dosya bulunamadı.'],
    [{ status: 502, body: {} }, 'Dosya sunucudan okunamadı.'],
    [undefined, 'Dosya okunamadı.'],
    [
      { status: 413, body: { detail: 'Çok büyük.', filename: 'Yol haritası.pdf' } },
      'Çok büyük.',
      '/api/file-download?path=%2Froot%2Fyok.pdf',
      'Yol haritası.pdf',
    ],
  ])('says why it cannot be shown: %o', async (answer, error, downloadUrl = '', title = 'yok.pdf') => {
    const { documents, routes } = await viewer()
    routes['GET /api/file-view'] = answer
    await documents.openMdViewerModal('/root/yok.pdf')
    const failed = { error, downloadUrl, isLoading: false, content: '', path: '/root/yok.pdf', title, filename: title }
    expect(documents.mdViewerFile.value).toMatchObject(failed)
    routes['GET /api/file-view'] = { content: 'Geldi' }
    await documents.reloadMdViewerFile()
    expect(documents.mdViewerFile.value).toMatchObject({ error: '', content: 'Geldi' })
  })
})

it.each([
  ['a price list', '| 10\\*20 | a\\|b |', '| 10*20 | a|b |', 'liste.xlsx'],
  ['a note', '```txt\n# 3\nşeker\n```', '# 3\nşeker'],
  ['Markdown that begins and ends with code', '```\na\n```\nve\n```\nb\n```', '```\na\n```\nve\n```\nb\n```'],
  ['signs that Markdown needs', '10\\*20', '10\\*20'],
])('copies %s as its file has it', async (_, content, expected, filename = 'not.md') => {
  const { documents } = await viewer({ 'GET /api/file-view': { content, filename } })
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  await documents.copyMdViewerContent()
  expect(writeText).toHaveBeenCalledWith(expected)
})

describe('a prompt about it', () => {
  const cases: [ViewerSendMode, boolean, object, string][] = [
    ['direct', false, { action: 'send', force_queue: false }, 'sohbetine başarıyla gönderildi!'],
    ['direct', true, { action: 'send', force_queue: true }, 'sohbetine başarıyla gönderildi!'],
    ['queue', true, { action: 'send', mode: 'queue', force_queue: true }, 'sohbetinde sıraya eklendi.'],
    ['append', true, { action: 'append', mode: 'append', force_queue: false }, 'devam eden işleme eklendi.'],
  ]
  it.each(cases)('goes out (%s, while a turn runs: %s)', async (mode, isRunning, expected, news) => {
    const { documents, running, sent, toast } = await viewer()
    if (isRunning) running.updateRunning('c1', { conversationId: 'c1' }, 'replace')
    documents.mdViewerPrompt.value = ' Kısalt '
    const sending = documents.sendMdViewerPrompt(mode)
    await documents.sendMdViewerPrompt(mode)
    await sending
    const posts = sent('POST /api/chat/send')
    expect(posts).toHaveLength(1)
    expect(posts[0]!.body).toEqual({
      item_id: expect.stringMatching(/^user_\d+_\w+$/),
      conversation_id: 'c1',
      prompt: `${about}\n\nKısalt`,
      attachments: [],
      project_id: 'tovin',
      subproject_id: null,
      ...expected,
    })
    expect(toast()).toContain(`"Ödeme" `)
    expect(toast()).toContain(news)
    expect([documents.mdViewerPrompt.value, documents.showMdViewerModal.value]).toEqual(['', false])
  })

  it('stays in the box when it does not arrive', async () => {
    const { documents, routes, toast } = await viewer()
    documents.mdViewerPrompt.value = 'Kısalt'
    for (const [answer, words] of [
      [{ status: 400, body: { detail: 'Olmaz.' } }, 'Gönderim başarısız: Olmaz.'],
      [{ status: 500, body: {} }, 'Gönderim başarısız: Bilinmeyen hata'],
      [undefined, 'Bağlantı hatası: '],
    ] as const) {
      routes['POST /api/chat/send'] = answer
      await documents.sendMdViewerPrompt()
      expect(toast()).toContain(words)
      expect([documents.mdViewerPrompt.value, documents.showMdViewerModal.value]).toEqual(['Kısalt', true])
    }
    documents.mdViewerPrompt.value = '  '
    await documents.sendMdViewerPrompt()
    expect(toast()).toContain('Lütfen göndermek için')
  })

  it('is the same prompt when it is sent again because no answer came', async () => {
    const { documents, routes, sent } = await viewer({ 'POST /api/chat/send': undefined })
    const send = async (text: string, mode?: ViewerSendMode) => {
      documents.mdViewerPrompt.value = text
      await documents.sendMdViewerPrompt(mode)
      const { action, item_id } = sent('POST /api/chat/send').at(-1)!.body as Record<string, string>
      return [action, item_id]
    }
    const [, first] = await send('Kısalt')
    expect(await send('Uzat')).not.toContain(first)
    const [, second] = await send('Kısalt')
    routes['POST /api/chat/send'] = { conversation_id: 'c1' }
    expect(await send('Kısalt', 'queue')).toEqual(['send', second])
    expect(await send('Kısalt')).not.toContain(second)

    routes['POST /api/chat/send'] = undefined
    const addition = await send('Ekle', 'append')
    expect(addition).toEqual(['append', expect.stringMatching(/^user_/)])
    expect(await send('Ekle')).toEqual(addition)
  })

  it('gives up a line that hangs, and comes back with its files though the viewer was closed', async () => {
    const patience = new AbortController()
    const { documents, routes, sent, toast } = await viewer({
      'POST /api/chat/upload': { file: { url: '/api/uploads/a.txt', path: '/srv/a.txt' } },
      'POST /api/chat/send': () => new Promise(() => {}),
    })
    documents.addMdViewerAttachedFile(new File(['a'], 'a.txt'))
    documents.mdViewerPrompt.value = 'Kısalt'
    const inTime = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(patience.signal)
    const sending = documents.sendMdViewerPrompt()
    documents.closeMdViewerModal()
    documents.mdViewerPrompt.value = 'Bir de'
    await vi.waitFor(() => expect(sent('POST /api/chat/send')).toHaveLength(1))
    patience.abort()
    await sending
    expect(toast()).toBe('Bağlantı hatası: Sunucuya ulaşılamadı.')
    inTime.mockRestore()

    await documents.openMdViewerModal('/root/b.md')
    expect(documents.mdViewerPrompt.value).toBe(`${about}\n\nKısalt\n\nBir de`)
    expect(documents.mdViewerAttachedFiles.value).toMatchObject([{ name: 'a.txt' }])
    documents.closeMdViewerModal()
    await documents.openMdViewerModal('/root/c.md')
    expect(documents.mdViewerAttachedFiles.value).toMatchObject([{ name: 'a.txt' }])
    routes['POST /api/chat/send'] = { conversation_id: 'c1' }
    await documents.sendMdViewerPrompt()
    expect(sent('POST /api/chat/send').at(-1)!.body.prompt).toBe(`${about}\n\nKısalt\n\nBir de`)
    expect(documents.mdViewerPrompt.value).toBe('')
  })

  type Viewer = Awaited<ReturnType<typeof viewer>>
  it.each<[string, (page: Viewer) => unknown]>([
    ['has opened another document', ({ documents }) => documents.openMdViewerModal('/root/b.md')],
    ['has closed the viewer', ({ documents }) => documents.closeMdViewerModal()],
    ['writes the next one', ({ documents }) => (documents.mdViewerPrompt.value = 'Sonra')],
    ['writes the next one behind it', ({ documents }) => (documents.mdViewerPrompt.value += ' Sonra')],
  ])('leaves its sender where he is when he %s meanwhile', async (_, turnAway) => {
    const slow = held({ conversation_id: 'c2' })
    const page = await viewer({ 'POST /api/chat/send': slow.answer })
    const { conversations, documents, toast } = page
    documents.mdViewerPrompt.value = 'Kısalt'
    const sending = documents.sendMdViewerPrompt()
    await turnAway(page)
    const left = [documents.showMdViewerModal.value, documents.mdViewerPrompt.value.replace('Kısalt', '').trim()]
    slow.release()
    await sending
    expect(toast()).toContain('devam sohbetine')
    expect([documents.showMdViewerModal.value, documents.mdViewerPrompt.value]).toEqual(left)
    expect(conversations.activeConversationId.value).toBe('c1')
  })

  it('is its writer’s, and waits for him', async () => {
    endEachPage()
    const own = await viewer()
    own.composer.startComposer()
    own.documents.mdViewerPrompt.value = 'Kısalt'
    await vi.waitFor(() => expect(localStorage.getItem('tovin_drafts')).toContain('Kısalt'))
    const openAs = async (person: string) => {
      signInNext(person)
      const { composer, documents } = await viewer()
      composer.startComposer()
      return () => [documents.mdViewerPrompt.value, composer.inputPrompt.value]
    }
    const hers = await openAs('talvia')
    await new Promise((resolve) => setTimeout(resolve, 50))
    expect(hers()).toEqual(['', ''])
    const his = await openAs('orvel')
    await vi.waitFor(() => expect(his()).toEqual(['Kısalt', '']))
  })

  /** The server tells of the next one by an event, too, and mostly before it answers. */
  it.each([false, true])('follows a closed conversation to the next one (the page is there: %s)', async (isThere) => {
    const { documents, conversations, routes, toast } = await viewer({
      'GET /api/conversations/c2': { id: 'c2', title: 'Ödeme #2', messages: [] },
    })
    routes['POST /api/chat/send'] = () => {
      if (isThere) conversations.showConversation('c2')
      return { conversation_id: 'c2', target_title: 'Ödeme #2' }
    }
    documents.mdViewerPrompt.value = 'Kısalt'
    await documents.sendMdViewerPrompt()
    expect(toast()).toContain('devam sohbetine (Ödeme #2) aktarıldı.')
    expect([documents.showMdViewerModal.value, conversations.activeConversationId.value]).toEqual([false, 'c2'])
  })

  it('tells of a file that did not arrive, and goes all the same', async () => {
    const { documents, sent, toast } = await viewer({
      'POST /api/chat/upload': { status: 413, body: { detail: 'Büyük' } },
    })
    expect(documents.addMdViewerAttachedFile(new File(['a'], 'a.png')).id).toMatch(/^att_md_\d+_/)
    await documents.sendMdViewerPrompt()
    expect(sent('POST /api/chat/send')[0]!.body).toMatchObject({
      prompt: `${about}\n\n`,
      attachments: [{ name: 'a.png', path: '' }],
    })
    expect(toast()).toBe('Dosya yükleme hatası: Büyük')
    expect(documents.mdViewerAttachedFiles.value).toEqual([])
  })

  it('leaves no recording behind that could not begin, or brought nothing', async () => {
    const { documents, voice } = await viewer()
    await documents.startMdViewerVoiceRecording()
    expect(documents.isMdViewerRecording.value).toBe(false)
    vi.spyOn(voice, 'startVoiceRecording').mockImplementation(async () => void (voice.isVoiceRecording.value = true))
    await documents.startMdViewerVoiceRecording()
    expect(documents.isMdViewerRecording.value).toBe(true)
    await documents.finishMdViewerVoiceToDraft()
    expect(documents.isMdViewerRecording.value).toBe(false)
  })

  it.each(['isVoiceRecording', 'isVoiceProcessing'] as const)(
    'leaves to the chat what is said there: %s',
    async (is) => {
      const { documents, toast, voice } = await viewer()
      voice[is].value = true
      await documents.startMdViewerVoiceRecording()
      expect([documents.isMdViewerRecording.value, toast()]).toEqual([
        false,
        'Sohbetteki sesli isteminiz sürüyor. Önce onu bitirin.',
      ])
    },
  )
})

describe('a document leaves the viewer', () => {
  const tab = () => {
    const opened = { opener: window as unknown, location: { replace: vi.fn() } }
    vi.spyOn(window, 'open').mockReturnValue(opened as never)
    return opened
  }
  const inline = (path: string) => `/api/file-download?path=${encodeURIComponent(path)}&inline=1`

  it.each([
    [{ path: '/root/nu-sol/designs/website/a.html' }, '/nu-sol/website/'],
    [{ path: '/root/nu-sol/designs/a.html' }, '/nu-sol/'],
    [{ path: '/a.html', staticUrl: '/sayfa' }, '/sayfa'],
    [{ path: 'https://ornek.test/a.pdf' }, 'https://ornek.test/a.pdf'],
    [{ path: '/a.docx' }, inline('/a.docx')],
    [{ path: '/a.pdf' }, inline('/a.pdf')],
  ])('into a new tab that knows nothing of the page: %o', async (target, address) => {
    const { access, documents } = await viewer()
    access.deviceId.value = 'dev'
    access.deviceToken.value = 'secret'
    const opened = tab()
    documents.openInNewTab(target)
    expect(opened.location.replace).toHaveBeenCalledWith(address)
    expect(opened.opener).toBeNull()
  })

  it('into another browser with the pair, which that one does not have', async () => {
    const { access, documents } = await viewer()
    access.deviceId.value = 'dev'
    access.deviceToken.value = 'secret'
    const openExternalUrl = vi.fn()
    window.TovinUpdater = { openExternalUrl }
    documents.openInNewTab({ path: '/a.docx' })
    expect(openExternalUrl).toHaveBeenCalledWith(`${inline('/a.docx')}&token=dev%3Asecret`)
  })

  it('through the phone, in the best way that its shell knows', async () => {
    const { documents, toast } = await viewer()
    const openExternalUrl = vi.fn()
    const openDocument = vi.fn(() => {
      throw new Error('yok')
    })
    window.TovinUpdater = { openDocument, openExternalUrl }
    documents.openInNewTab({ path: '/root/a.pptx' })
    expect(openDocument.mock.calls[0]).toEqual([
      '/api/file-download?path=%2Froot%2Fa.pptx',
      'a.pptx',
      expect.stringContaining('presentation'),
    ])
    expect(openExternalUrl).toHaveBeenCalledWith('/api/file-download?path=%2Froot%2Fa.pptx')
    expect(toast()).toBe('↗️ a.pptx açılıyor...')
  })

  it('once at a time, and never leads an Android page away', async () => {
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (Linux; Android 14; wv)')
    const { documents, toast } = await viewer()
    await documents.downloadViewerFile()
    expect(toast()).toContain('v1.2.28')
    expect(documents.isDownloadingFile.value).toBe(false)
    documents.pdfViewMode.value = 'text'
    documents.printViewerDocument()
    expect(documents.pdfViewMode.value).toBe('render')
  })

  it.each([
    ['<a href="/api/file-download?path=%2Froot%2Fa.pdf">', 'a.pdf indiriliyor', undefined],
    ['<a href="file:///root/ak%C4%B1%C5%9F.md">', '', '/root/akış.md'],
    ['<a href="/x" data-raw-href="/ROOT/b.md">', '', '/ROOT/b.md'],
    ['<a href="https://ornek.test/">', '', undefined],
  ])('follows %s', async (link, words, opened) => {
    const { documents, toast } = await viewer()
    vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
    const body = document.body.appendChild(document.createElement('div'))
    body.innerHTML = `${link}<b>Dosya</b></a>`
    body.addEventListener('click', documents.handleModalBodyClick)
    const click = new MouseEvent('click', { bubbles: true, cancelable: true })
    body.querySelector('b')!.dispatchEvent(click)
    expect(toast()).toContain(words)
    expect(click.defaultPrevented).toBe(Boolean(words || opened))
    expect(documents.mdViewerFile.value.rawTarget).toBe(opened ?? '/root/projects/pendro/not.md')
    body.remove()
  })
})
