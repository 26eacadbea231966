import { strFromU8 } from 'fflate'
import { Refusal } from '../api.ts'
import { listArchive, unpack } from './archives.ts'
import { extensionOf, isText, mimeTypeOf, officeFormatOf } from './kinds.ts'
import { inLines } from './markdown.ts'
import { documentAsMarkdown } from './office/letter.ts'
import { readSlides } from './office/slides.ts'
import { workbookAsMarkdown } from './office/workbook.ts'
import type { StoredFile } from './store.ts'
import { asTable, rowsOf } from './table.ts'
import { mostLetters, tooLarge } from './tooLarge.ts'

const addressOf = (route: string, path: string) => `/api/${route}?path=${encodeURIComponent(path)}`

/** A file as the viewer shows it: mostly Markdown, else what its own kind of view needs. */
export async function viewOf(file: StoredFile, read: () => Uint8Array, entry?: string) {
  const shown = entry ? entryOf(read(), entry) : { name: file.name, size: file.size, read }
  const view = {
    path: file.path,
    filename: shown.name,
    title: shown.name.replace(/\.\w+$/, ''),
    size: shown.size,
    mtime: file.mtime,
    download_url: addressOf('file-download', file.path),
    ...(entry && { zip_archive_path: file.path, zip_entry_name: entry }),
    ...(shown.size && (await contentOf(shown.name, shown.read, file))),
  }
  if (JSON.stringify(view).length > mostLetters) throw tooLarge()
  return view
}

function entryOf(archive: Uint8Array, entry: string) {
  const bytes = listArchive(archive) && unpack(archive, (name) => name === entry)[entry]
  if (!bytes) throw new Refusal(404, 'Bu dosya arşivde yok.')
  return { name: entry.split('/').at(-1) ?? entry, size: bytes.length, read: () => bytes }
}

async function contentOf(name: string, read: () => Uint8Array, { path, mtime }: StoredFile) {
  const extension = extensionOf(name)
  const type = mimeTypeOf(name)
  if (type.startsWith('video/')) return { is_video: true }
  if (type.startsWith('audio/')) return { is_audio: true }
  if (type.startsWith('image/') && extension !== 'svg')
    return { content: `![${name}](${addressOf('file-download', path)}&inline=1)` }
  switch (officeFormatOf(extension) ?? extension) {
    case 'pdf':
      return pdfView(read(), path, mtime)
    case 'presentation':
      return { is_presentation: true, slides: readSlides(read()) }
    case 'workbook':
      return { is_spreadsheet: true, content: workbookAsMarkdown(read()) }
    case 'csv':
      return { is_spreadsheet: true, content: asTable(rowsOf(textOf(read()))) }
    case 'tsv':
      return { is_spreadsheet: true, content: asTable(rowsOf(textOf(read()), '\t')) }
    case 'letter':
      return { content: documentAsMarkdown(read()) }
    case 'zip': {
      const files = listArchive(read())
      if (!files) throw new Refusal(422, 'Bu dosya okunabilir bir ZIP arşivi değil.')
      return { is_zip: true, zip_files: files, content: asTable([['Dosya', 'Boyut'], ...files.map(rowOf)]) }
    }
    case 'html':
    case 'htm':
      return { is_html: true, content: textOf(read()), static_url: `${addressOf('file-download', path)}&inline=1` }
    case 'md':
      return { content: textOf(read()) }
  }
  if (isText(name)) return { content: fenced(textOf(read()), extension) }
  throw new Refusal(422, 'Bu dosya burada gösterilemiyor; indirip açabilirsiniz.')
}

/** With what a text begins whose letters take two bytes each, as Windows likes to write it. */
const wideLetters = [
  [0xff, 0xfe, 'utf-16le'],
  [0xfe, 0xff, 'utf-16be'],
] as const

/** What is larger would take the memory before anybody could say that it is too much. */
function textOf(bytes: Uint8Array): string {
  if (bytes.length > 2 * mostLetters) throw tooLarge()
  const wide = wideLetters.find(([first, second]) => bytes[0] === first && bytes[1] === second)
  if (wide) return new TextDecoder(wide[2]).decode(bytes)
  const text = strFromU8(bytes)
  const countOf = (letters: RegExp) => text.match(letters)?.length ?? 0
  // Office programs on a Turkish Windows write their own letters. A damaged text of ours still has more of ours.
  const isOurs = countOf(/\uFFFD/g) <= countOf(/[\u0080-\uFFFC]/g)
  return isOurs ? text : new TextDecoder('windows-1254').decode(bytes)
}

/** A browser keeps the pictures: those of a rewritten file have other addresses. */
async function pdfView(bytes: Uint8Array, path: string, mtime: number) {
  const { count, texts } = await (await import('./pdf.ts')).readPdf(bytes)
  const pages = texts.map((text, index) => `### Sayfa ${index + 1}\n\n${inLines(text)}`)
  if (texts.length < count) pages.push('_Metnin devamı burada gösterilmiyor; bütün sayfalar görsel olarak açılıyor._')
  const picture = `${addressOf('pdf-page-image', path)}&v=${Math.round(mtime * 1000)}`
  return {
    is_pdf: true,
    content: pages.join('\n\n'),
    pdf_pages: Array.from({ length: count }, (_, index) => ({
      page: index + 1,
      image_url: `${picture}&page=${index + 1}`,
    })),
  }
}

const rowOf = ({ name, size }: { name: string; size: number }) => [name, `${Math.ceil(size / 1024)} KB`]

/** Longer than any fence inside. */
function fenced(text: string, language: string) {
  let fence = '```'
  for (const [inside] of text.matchAll(/`{3,}/g)) if (inside.length >= fence.length) fence = `${inside}\``
  return `${fence}${language}\n${text}\n${fence}`
}
