import { strFromU8 } from 'fflate'
import { Refusal } from '../api.ts'
import { listArchive, unpack } from './archives.ts'
import { extensionOf, isText, mimeTypeOf } from './kinds.ts'
import { asTable, documentAsMarkdown, readSlides, workbookAsMarkdown } from './office.ts'
import { readPdf } from './pdf.ts'
import type { StoredFile } from './store.ts'

const addressOf = (route: string, path: string) => `/api/${route}?path=${encodeURIComponent(path)}`

/** A file as the viewer shows it: mostly Markdown, else what its own kind of view needs. */
export async function viewOf(file: StoredFile, bytes: Uint8Array, entry?: string) {
  const shown = entry ? entryOf(bytes, entry) : { name: file.name, bytes }
  return {
    path: file.path,
    filename: shown.name,
    title: shown.name.replace(/\.\w+$/, ''),
    size: shown.bytes.length,
    mtime: file.mtime,
    download_url: addressOf('file-download', file.path),
    ...(entry && { zip_archive_path: file.path, zip_entry_name: entry }),
    ...(await contentOf(shown.name, shown.bytes, file.path)),
  }
}

function entryOf(archive: Uint8Array, entry: string) {
  const bytes = listArchive(archive) && unpack(archive, (name) => name === entry)[entry]
  if (!bytes) throw new Refusal(404, 'Bu dosya arşivde yok.')
  return { name: entry.split('/').at(-1) ?? entry, bytes }
}

async function contentOf(name: string, bytes: Uint8Array, path: string) {
  const extension = extensionOf(name)
  const type = mimeTypeOf(name)
  if (type.startsWith('video/')) return { is_video: true }
  if (type.startsWith('audio/')) return { is_audio: true }
  if (type.startsWith('image/') && extension !== 'svg')
    return { content: `![${name}](${addressOf('file-download', path)}&inline=1)` }
  switch (extension) {
    case 'pdf':
      return pdfView(bytes, path)
    case 'pptx': {
      const slides = readSlides(bytes)
      return { is_presentation: true, slides }
    }
    case 'xlsx':
      return { is_spreadsheet: true, content: workbookAsMarkdown(bytes) }
    case 'csv':
      return { is_spreadsheet: true, content: asTable(rowsOf(strFromU8(bytes))) }
    case 'docx':
      return { content: documentAsMarkdown(bytes) }
    case 'zip': {
      const files = listArchive(bytes) ?? []
      return { is_zip: true, zip_files: files, content: asTable([['Dosya', 'Boyut'], ...files.map(rowOf)]) }
    }
    case 'html':
    case 'htm':
      return { is_html: true, content: strFromU8(bytes), static_url: `${addressOf('file-download', path)}&inline=1` }
    case 'md':
    case 'txt':
      return { content: strFromU8(bytes) }
  }
  if (isText(name)) return { content: fenced(strFromU8(bytes), extension) }
  return { content: '_Bu dosya burada gösterilemiyor; indirip açabilirsiniz._' }
}

async function pdfView(bytes: Uint8Array, path: string) {
  const pages = await readPdf(bytes)
  return {
    is_pdf: true,
    content: pages.map((text, index) => `### Sayfa ${index + 1}\n\n${text}`).join('\n\n'),
    pdf_pages: pages.map((_, index) => ({
      page: index + 1,
      image_url: `${addressOf('pdf-page-image', path)}&page=${index + 1}`,
    })),
  }
}

const rowsOf = (csv: string) =>
  csv
    .trim()
    .split(/\r?\n/)
    .map((line) => line.split(/[,;\t]/))
const rowOf = ({ name, size }: { name: string; size: number }) => [name, `${Math.ceil(size / 1024)} KB`]

/** Longer than any fence inside. */
function fenced(text: string, language: string) {
  const longest = Math.max(2, ...[...text.matchAll(/`{3,}/g)].map(([fence]) => fence.length))
  const fence = '`'.repeat(longest + 1)
  return `${fence}${language}\n${text}\n${fence}`
}
