import { afterEach, expect, it, vi } from 'vitest'
import { ref } from 'vue'
import type { Attachment } from '@/wire/attachments'
import { held } from '../../../tests/support/conversationPage'
import { fakeNetwork } from '../../../tests/support/fakeNetwork'
import { createServer } from '@/platform/server'
import type { ZipPreview } from './contract'
import { createZipContents } from './inside'

const archive = (more: Partial<Attachment>) =>
  ({ name: 'a.zip', url: 'blob:1', size: 900, extracted_files: ['a.txt'], extracted_count: 1, ...more }) as Attachment

function preview(answer: unknown) {
  const { network, requests } = fakeNetwork({ 'GET /api/chat/zip-contents': answer })
  const server = createServer(network, () => ({ id: '', token: '' }))
  const zip = createZipContents({ server, zipPreview: { showZipPreviewModal: ref(false) } as ZipPreview })
  return { ...zip, asked: () => requests.map(({ query }) => query.toString()) }
}
const answered = () => new Promise((resolve) => setTimeout(resolve))
const list = { files: ['b/c.txt', { name: 'd.txt', size: 3 }], file_count: 2, total_uncompressed_size: 2003 }

afterEach(() => void vi.restoreAllMocks())

it.each([
  ['an upload', { url: '/api/uploads/a.zip' }, 'url=%2Fapi%2Fuploads%2Fa.zip'],
  ['a file of the server', { path: '/root/a.zip' }, 'path=%2Froot%2Fa.zip'],
])('shows what the server finds in %s', async (_, place, query) => {
  const { openZipPreviewModal, zipPreviewData, isLoadingZipPreview, asked } = preview(list)
  openZipPreviewModal(archive(place))
  expect(zipPreviewData.value).toMatchObject({ files: [{ name: 'a.txt' }], file_count: 1, zip_size: 900 })
  expect(isLoadingZipPreview.value).toBe(true)
  await answered()
  const files = [{ name: 'b/c.txt' }, { name: 'd.txt', size: 3 }]
  expect(zipPreviewData.value).toMatchObject({ files, file_count: 2, zip_size: 900, total_uncompressed_size: 2003 })
  expect([isLoadingZipPreview.value, asked()]).toEqual([false, [query]])
})

it.each([
  ['the server cannot read it', { status: 422, body: {} }, 1],
  ['the server finds nothing in it', { files: [], file_count: 0 }, 0],
])('keeps its own entries when %s', async (_, answer, file_count) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { openZipPreviewModal, zipPreviewData } = preview(answer)
  openZipPreviewModal(archive({ path: '/root/a.zip' }))
  await answered()
  expect(zipPreviewData.value).toMatchObject({ files: [{ name: 'a.txt' }], file_count })
})

it('asks nothing about a file that is still here alone, and hears no answer about another archive', async () => {
  const late = held(list)
  const { openZipPreviewModal, zipPreviewData, isLoadingZipPreview, asked } = preview(late.answer)
  openZipPreviewModal(archive({ path: '/root/a.zip' }))
  openZipPreviewModal(archive({ name: 'b.zip' }))
  late.release()
  await answered()
  expect(asked()).toHaveLength(1)
  expect([zipPreviewData.value.filename, zipPreviewData.value.file_count]).toEqual(['b.zip', 1])
  expect(isLoadingZipPreview.value).toBe(false)
})
