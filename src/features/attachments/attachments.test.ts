// @vitest-environment happy-dom
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import { formatFileSize } from '@/text/fileSize'
import type { ChatMessage } from '@/wire/conversations'
import { allCode } from '../../../tests/support/allCode'
import { held } from '../../../tests/support/conversationPage'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { createPicking } from './picking/picking'
import { getAttachmentFullUrl, getAttachmentThumbUrl } from './addresses'

const stored = { url: '/api/uploads/a.png', path: '/srv/a.png', filename: 'a.png', name: 'a.png', size: 3 }

function page(upload: unknown = { file: stored }) {
  const net = fakeNetwork({ 'POST /api/chat/upload': upload })
  const workspace = createWorkspace(net.network)
  const field = document.body.appendChild(document.createElement('div'))
  workspace.composer.chatTextarea.value = field
  const uploads = () => net.sent('POST /api/chat/upload').length
  const { handleFileSelect } = createPicking(workspace)
  return { ...net, ...workspace, field, handleFileSelect, uploads, files: workspace.attachments.attachedFiles }
}

/** The server never answers: the records stay as this device has made them. */
const silence = () => new Promise(() => {})
const file = (name: string, type = '') => new File(['abc'], name, { type })
const choice = (...files: unknown[]) => ({ target: { files, value: 'x' } }) as unknown as Event

/** What a paste or a drop carries. */
function data(texts: Record<string, string>, ...files: File[]) {
  const items = files.map((one) => ({ kind: 'file', type: one.type, getAsFile: () => one }))
  return { files, items, getData: (type: string) => texts[type] ?? '' }
}
function paste(target: EventTarget, texts: Record<string, string>, ...files: File[]) {
  const event = new Event('paste', { cancelable: true })
  Object.defineProperty(event, 'clipboardData', { value: data(texts, ...files) })
  Object.defineProperty(event, 'target', { value: target })
  return event as ClipboardEvent
}

beforeEach(() => {
  localStorage.clear()
  document.body.replaceChildren()
  vi.stubGlobal('alert', vi.fn())
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  delete window.TovinUpdater
})

describe('choosing files', () => {
  it('uploads each at once, also the same one again, and refuses what is too large', async () => {
    const { files, handleFileSelect, uploads } = page()
    const [largest, larger] = [200 * 1024 * 1024, 200 * 1024 * 1024 + 1].map((size) =>
      Object.defineProperty(file('film.mp4'), 'size', { value: size }),
    )
    const chosen = choice(file('Foto.HEIC'), larger, file('Foto.HEIC'), largest)
    handleFileSelect(chosen)
    expect(files.value.map(({ name, is_image, is_video }) => [name, is_image, is_video])).toEqual([
      ['Foto.HEIC', true, false],
      ['Foto.HEIC', true, false],
      ['film.mp4', false, true],
    ])
    expect(new Set(files.value.map(({ id }) => id)).size).toBe(3)
    expect(alert).toHaveBeenCalledExactlyOnceWith(`"film.mp4" çok büyük. Maksimum dosya boyutu 200MB'dir.`)
    expect((chosen.target as HTMLInputElement).value).toBe('')
    expect(files.value[0]).toMatchObject({ isUploading: true, path: '' })
    const arrived = { ...stored, isUploading: false, uploadError: null }
    await vi.waitFor(() => expect(files.value).toMatchObject([arrived, arrived, arrived]))
    expect(uploads()).toBe(3)
  })

  it('sends many a few at a time, so that the rest of the page gets through', async () => {
    const { answer, release } = held({ file: stored })
    const { files, handleFileSelect, uploads } = page(answer)
    handleFileSelect(choice(...Array.from('abcdefgh', (name) => file(name))))
    expect(uploads()).toBeLessThan(6)
    release()
    await vi.waitFor(() => expect(files.value.some(({ isUploading }) => isUploading)).toBe(false))
    expect(uploads()).toBe(8)
  })

  it('frees the line of what is taken out again, and never sends what had no turn yet', async () => {
    const { attachments, files, handleFileSelect, sent } = page(silence)
    handleFileSelect(choice(...Array.from('abcdef', (name) => file(name))))
    attachments.removeAttachment(4)
    attachments.removeAttachment(0)
    attachments.removeAttachment(0)
    const names = () => sent('POST /api/chat/upload').map(({ body }) => body.get('file').name)
    await vi.waitFor(() => expect(names()).toEqual(['a', 'b', 'c', 'd', 'f']))
    expect(files.value.map(({ isUploading }) => isUploading)).toEqual([true, true, true])
  })

  it('still brings what is taken out while an edit is being saved with it', async () => {
    const { answer, release } = held({ file: stored })
    const { attachments, composer } = page(answer)
    composer.isSavingEdit.value = true
    const arrived = attachments.uploadAttachmentFile(attachments.addAttachedFile(file('a.txt')))
    attachments.removeAttachment(0)
    release()
    expect(await arrived).toMatchObject({ ...stored, uploadError: null })
  })

  it.each([
    ['the reason that the server gives', { status: 413, body: { detail: 'Dosya çok büyük.' } }, 'Dosya çok büyük.', 1],
    ['the name where it gives none', { status: 500, body: {} }, 'Dosya sunucuya yüklenemedi: a.txt', 2],
    ['a reply without a file', {}, 'Yükleme hatası', 2],
  ])('tells of a failed upload with %s, and tries again what was not refused', async (_, reply, failure, times) => {
    const { attachments, uploads } = page(reply)
    const attachment = attachments.addAttachedFile(file('a.txt'))
    await attachments.uploadAttachmentFile(attachment)
    expect(attachment).toMatchObject({ isUploading: false, uploadError: failure })
    expect(await attachments.uploadAttachmentFile(attachment)).toBe(attachment)
    expect(attachment).toMatchObject({ isUploading: false, uploadError: failure })
    expect(uploads()).toBe(times)
  })

  it('goes again where the server was away', async () => {
    vi.useFakeTimers()
    const away = [502, 0, 503]
    const { attachments, uploads } = page(() => {
      const status = away.shift()
      if (status === 0) throw new TypeError('Failed to fetch')
      return status ? { status, body: {} } : { file: stored }
    })
    const attachment = attachments.addAttachedFile(file('a.txt'))
    await vi.runAllTimersAsync()
    expect(attachment).toMatchObject({ ...stored, isUploading: false, uploadError: null })
    expect(uploads()).toBe(4)
    vi.useRealTimers()
  })

  it('gives a hanging upload up after one time for all attempts', async () => {
    vi.useFakeTimers()
    const line = new AbortController()
    const limits = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(line.signal)
    const { attachments, uploads } = page(silence)
    const photo = Object.defineProperty(file('a.jpg'), 'size', { value: 1_500_000 })
    const attachment = attachments.addAttachedFile(photo)
    line.abort()
    await vi.runAllTimersAsync()
    expect([uploads(), limits.mock.calls.length, attachment.uploadError]).toEqual([1, 1, 'Yükleme hatası'])
    const onSharedLine = 150_000 // three of them over 30 KB a second
    expect(limits.mock.calls[0]![0]).toBeGreaterThan(onSharedLine)
    vi.useRealTimers()
  })
})

describe('what a message carries', () => {
  it('is read out of its text once', () => {
    const { attachments } = page()
    const text = 'Bak <!-- TOVIN_ATTACHMENTS:[{"name":"a.png","url":"/api/uploads/a.png"}] -->'
    const message: ChatMessage = { id: 'user_1', sender: 'user', text, attachments: [] }
    const found = attachments.getEffectiveMessageAttachments(message)
    expect(found).toMatchObject([{ name: 'a.png' }])
    expect(attachments.getEffectiveMessageAttachments(message)).toBe(found)
    expect(attachments.getEffectiveMessageAttachments(null)).toEqual([])
  })

  it.each([
    [{ url: '/api/uploads/a.png?v=1' }, '/api/uploads/thumb_240_a.png.webp?thumb=1'],
    [{ url: '/api/uploads/logo.svg?v=2' }, '/api/uploads/logo.svg?v=2&thumb=1'],
    [{ url: '/api/uploads/thumb_x.png' }, '/api/uploads/thumb_x.png?thumb=1'],
    [{ url: '/api/uploads/a.png', thumb_url: '/t.webp' }, '/t.webp'],
    [{ url: 'blob:1', previewUrl: 'blob:1' }, 'blob:1'],
    [{ url: 'javascript:alert(1)' }, ''],
    [{}, ''],
  ])('has a small picture: %o', (attachment, address) => expect(getAttachmentThumbUrl(attachment)).toBe(address))

  it('opens at the server rather than at an address of one page', () => {
    expect(getAttachmentFullUrl({ url: 'blob:1', previewUrl: '/api/uploads/a.png' })).toBe('/api/uploads/a.png')
    expect(getAttachmentFullUrl({ url: 'data:text/html,x', previewUrl: '' })).toBe('')
  })

  it.each([
    [undefined, '0 B'],
    [500, '500 B'],
    [1024, '1 KB'],
    [1536, '1.5 KB'],
    [1024 ** 2 - 1, '1024 KB'],
    [5 * 1024 ** 3, '5 GB'],
  ])('is as large as %s: %s', (bytes, size) => expect(formatFileSize(bytes)).toBe(size))
})

describe('pasting', () => {
  it('takes files and leaves the words that come with them', () => {
    const { attachments, files, composer, field } = page()
    const event = paste(field, { 'text/plain': 'a b' }, file('a.png', 'image/png'), file('b.pdf', 'application/pdf'))
    attachments.handlePaste(event)
    expect(files.value.map(({ name, is_image }) => [name, is_image])).toEqual([
      ['a.png', true],
      ['b.pdf', false],
    ])
    expect([event.defaultPrevented, composer.inputPrompt.value]).toEqual([true, ''])
  })

  it('takes the cells of a workbook rather than the picture that comes with them', async () => {
    const { attachments, files, composer, field } = page()
    const cells = { 'text/plain': 'Elma\t12', 'text/html': '<table><tr><td>Elma</td><td>12</td></tr></table>' }
    attachments.handlePaste(paste(field, cells, file('image.png', 'image/png')))
    await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('Elma\t12'))
    attachments.startPasting()
    const other = document.body.appendChild(document.createElement('input'))
    other.focus()
    const elsewhere = paste(other, cells, file('image.png', 'image/png'))
    window.dispatchEvent(elsewhere)
    expect([elsewhere.defaultPrevented, files.value.length]).toEqual([false, 0])
  })

  it.each([
    ['words with a picture from its own disk', 'Bak', '<p>Bak <img src="file:///C:/1.png"></p>', 'Bak'],
    ['a picture that is copied by itself', 'https://a.b/1.png', '<img src="https://a.b/1.png">', ''],
  ])('takes from another program %s', async (_, text, html, written) => {
    const { attachments, files, composer, field } = page(silence)
    attachments.handlePaste(paste(field, { 'text/plain': text, 'text/html': html }, file('image.png', 'image/png')))
    await vi.waitFor(() => expect(composer.inputPrompt.value).toBe(written))
    expect(files.value.map(({ name }) => name)).toEqual(['image.png'])
  })

  it('takes the files that come with a folder, and says at once that it takes no folder', async () => {
    const { attachments, files, field, toast } = page(silence)
    await allCode()
    const event = paste(field, { 'text/plain': '/home/Proje' }, file('Proje'), file('a.txt'))
    const [folder] = event.clipboardData!.items
    Object.assign(folder!, { webkitGetAsEntry: () => ({ isDirectory: true }) })
    attachments.handlePaste(event)
    expect(files.value.map(({ name }) => name)).toEqual(['a.txt'])
    expect(toast.guideToastTitle.value).toBe('Klasör Eklenmedi')
  })

  it('takes the pictures out of HTML, and the words as words', async () => {
    const { attachments, files, composer, field } = page(silence)
    const picture = 'data:image/jpeg;base64,AAAA'
    const html = `<p onclick="x">Bak <img src="${picture}"><img alt="" src='${picture}'><img src="/x.png"></p>`
    attachments.handlePaste(paste(field, { 'text/html': html, 'text/plain': 'Bak' }))
    const names = Array(2).fill(expect.stringMatching(/^pano_html_gorsel_\d+\.jpg$/))
    await vi.waitFor(() => expect(files.value.map(({ name }) => name)).toEqual(names))
    await vi.waitFor(() => expect(composer.inputPrompt.value).toBe('Bak'))
  })

  it('turns a written picture into one, and pictures that a keyboard put into the field', async () => {
    const { attachments, files, composer, field } = page(silence)
    attachments.handlePaste(paste(field, { 'text/plain': ' data:image/png;base64,AAAA ' }))
    field.innerHTML = 'Bak <img src="data:image/webp;base64,AAAA"><img>'
    const names = ['pano_base64_gorsel.png', 'klavye_pano.webp']
    await vi.waitFor(() => expect(files.value.map(({ name }) => name.replace(/_\d+/, ''))).toEqual(names))
    expect([field.innerHTML, composer.inputPrompt.value.trim()]).toEqual(['Bak ', 'Bak'])
  })

  it('leaves words that are pasted into another field there, and takes files from it', () => {
    const { attachments, files } = page()
    attachments.startPasting()
    const other = document.body.appendChild(document.createElement('input'))
    other.focus()
    const words = paste(other, { 'text/plain': 'a' })
    window.dispatchEvent(words)
    expect([words.defaultPrevented, files.value.length]).toEqual([false, 0])
    const picture = paste(other, {}, file('a.png', 'image/png'))
    window.dispatchEvent(picture)
    expect([picture.defaultPrevented, files.value.length]).toEqual([true, 1])
  })

  it('fills the form of the repository lab while that is open', async () => {
    const { attachments, lab, files } = page()
    lab.showDuviVozModal.value = true
    attachments.attachFileToChatAndDuviVoz(new Blob(['abc'], { type: 'image/svg+xml' }), '', '')
    await vi.waitFor(() =>
      expect(lab.duviVozIngestForm).toMatchObject({ imageBase64: 'data:image/svg+xml;base64,YWJj' }),
    )
    expect(lab.duviVozIngestForm.imageFilename).toMatch(/^pano_gorsel_\d+\.svg$/)
    expect([lab.showDuviVozIngestDrawer.value, files.value.length]).toEqual([true, 1])
  })
})

describe('the paste button', () => {
  const shellAnswers = (answer: object) => {
    window.TovinUpdater = { pasteFromNativeClipboard: () => JSON.stringify(answer) }
  }

  it('takes what the shell has found', async () => {
    const { attachments, composer, files, toast } = page()
    shellAnswers({ status: 'text', text: '  a: 1\n\n  b: 2 ' })
    await attachments.pasteFromClipboardToChat()
    expect(composer.inputPrompt.value).toBe('  a: 1\n\n  b: 2')
    shellAnswers({ status: 'text', html: '<img src="data:image/png;base64,AAAA">', text: 'x' })
    await attachments.pasteFromClipboardToChat()
    expect([files.value.length, composer.inputPrompt.value]).toEqual([1, '  a: 1\n\n  b: 2'])
    shellAnswers({ status: 'permission_requested' })
    await attachments.pasteFromClipboardToChat()
    expect(toast.guideToastTitle.value).toBe('Pano İzni')
  })

  it('takes the cells of a workbook as words, too', async () => {
    const { attachments, composer, files } = page()
    const blobs = { 'text/plain': 'Elma\t12', 'text/html': '<table><td>Elma<td>12</table>', 'image/png': 'abc' }
    const getType = async (type: keyof typeof blobs) => new Blob([blobs[type]], { type })
    const clipboard = { read: async () => [{ types: Object.keys(blobs), getType }], readText: async () => 'Elma\t12' }
    vi.stubGlobal('navigator', { clipboard })
    await attachments.pasteFromClipboardToChat()
    expect([composer.inputPrompt.value, files.value]).toEqual(['Elma\t12', []])
  })

  it('updates a shell that cannot read the clipboard, and elsewhere says what else one can do', async () => {
    const { attachments, toast, updates } = page()
    const update = vi.spyOn(updates, 'triggerAppUpdate').mockImplementation(() => {})
    await attachments.pasteFromClipboardToChat()
    expect(toast.updateGuideToast.value).toContain('Panoda görsel bulunamadı')
    expect(update).not.toHaveBeenCalled()
    window.TovinUpdater = { getVersionCode: () => 1 }
    await attachments.pasteFromClipboardToChat()
    expect(update).toHaveBeenCalledOnce()
  })
})
