import { isOwnAddress, parseAddress } from '@/platform/addresses'
import { runsStrangersScripts, sandboxOf } from '@/ui/strangersPages'
import type { FileViewReply, PdfPage, Slide } from '@/wire/documents'

/** What the actions need to know of a file. */
export interface FileTarget {
  /** The server's path. */
  path?: string
  /** What was asked for; counts where there is no path. */
  rawTarget?: string
  filename?: string
  staticUrl?: string
  isHtml?: boolean
  isPdf?: boolean
  isPresentation?: boolean
}

export interface ViewedFile extends Required<FileTarget> {
  /** A file in an archive. */
  zipEntry: string | undefined
  displayPath: string
  title: string
  content: string
  size: number
  /** It has no bytes, whatever its name says of it. */
  isBlank: boolean
  isLoading: boolean
  error: string
  isVideo: boolean
  isAudio: boolean
  slides: Slide[]
  pdfPages: PdfPage[]
  downloadUrl: string
}

export type DocumentKind = 'presentation' | 'video' | 'audio' | 'pdf' | 'html' | 'markdown'

const video = /\.(?:mp4|mov|webm|mkv|avi|m4v|3gp)$/i
const audio = /\.(?:mp3|wav|ogg|m4a|flac|aac|opus)$/i
const pdf = /\.pdf$/i
const html = /\.html?$/i
const opensOutside = /\.(?:html?|pdf|pptx?|docx|xlsx)$/i

export const nameIn = (path: string) => path.split('/').pop()!
const listOf = <T>(list: T[] | undefined): T[] => (Array.isArray(list) ? list : [])

/** A file as far as it is known: before the server has said anything, by its name alone. */
export function viewedFile(rawTarget: string, zipEntry?: string, reply: FileViewReply = {}): ViewedFile {
  const path = reply.path || rawTarget
  const filename = reply.filename || nameIn(zipEntry ?? rawTarget)
  return {
    rawTarget,
    zipEntry,
    path,
    displayPath: reply.display_path || shortPath(path),
    filename,
    title: reply.title || filename,
    content: reply.content || '',
    size: reply.size || 0,
    isBlank: reply.size === 0 && !reply.content && !reply.static_url,
    isLoading: false,
    error: '',
    isPresentation: Boolean(reply.is_presentation),
    isVideo: Boolean(reply.is_video) || video.test(path),
    isAudio: Boolean(reply.is_audio) || audio.test(path),
    isPdf: Boolean(reply.is_pdf) || pdf.test(path),
    isHtml: Boolean(reply.is_html) || html.test(path),
    slides: listOf(reply.slides),
    pdfPages: listOf(reply.pdf_pages),
    downloadUrl: reply.download_url || '',
    staticUrl: reply.static_url || '',
  }
}

/** Names the document in the first line of a prompt; the chat shows it as a badge. */
export function documentLineOf({ filename, displayPath, path }: ViewedFile): string {
  const place = displayPath || path
  return `[Doküman: ${filename || 'Doküman'}${place && ` (${place})`}]`
}

/** Without the folders that are the same for all files. */
const shortPath = (path: string) =>
  path
    .replace(/^\/root\/tovin\//i, '')
    .replace(/^\/root\/\.gemini\/(?:[^/]+\/){3}brain\/[^/]+\//i, '')
    .replace(/^\/root\/projects\//i, 'projects/')

const ends = ({ filename, path }: ViewedFile, ending: RegExp) => ending.test(filename) || ending.test(path)

const isPdf = (file: ViewedFile) => file.isPdf || ends(file, pdf)
export const isHtml = (file: ViewedFile) => file.isHtml || ends(file, html)

/** How a file is shown. What has no view of its own arrives as Markdown. */
export function kindOf(file: ViewedFile): DocumentKind {
  if (file.isPresentation) return 'presentation'
  if (file.isVideo || video.test(file.filename || file.path)) return 'video'
  if (file.isAudio || audio.test(file.filename || file.path)) return 'audio'
  if (isPdf(file)) return 'pdf'
  return isHtml(file) ? 'html' : 'markdown'
}

const icons: Record<DocumentKind, string> = {
  presentation: '📊',
  video: '🎬',
  audio: '🎵',
  pdf: '📕',
  html: '🌐',
  markdown: '📄',
}
export const iconOf = (file: ViewedFile) => icons[isHtml(file) ? 'html' : kindOf(file)]

export const isWorthSaving = (file: ViewedFile) => Boolean(file.downloadUrl) || file.isPresentation || isPdf(file)

export const canOpenOutside = (file: ViewedFile) =>
  file.isHtml || file.isPdf || file.isPresentation || ends(file, opensOutside) || isForeign(file)

/** It stands on another site, and the company's server may know nothing of it. */
export function isForeign(file: FileTarget): boolean {
  const raw = rawAddressOf(file)
  const url = /^https?:\/\//i.test(raw) ? parseAddress(raw) : null
  return url !== null && !isOwnAddress(url)
}

const addressOf = (path: string) => `/api/file-download?path=${encodeURIComponent(path)}`

export const rawAddressOf = ({ path, rawTarget }: FileTarget) => path || rawTarget || ''
export const downloadAddress = (file: FileTarget) => addressOf(rawAddressOf(file))
export const inlineAddress = (file: FileTarget) => `${downloadAddress(file)}&inline=1`
export const mediaAddress = (file: ViewedFile) => file.downloadUrl || downloadAddress(file)

/** The pages of a PDF as pictures; the first one can be had in any case. */
export function pagesOf(file: ViewedFile): PdfPage[] {
  const first = `/api/pdf-page-image?path=${encodeURIComponent(rawAddressOf(file))}&page=1`
  return file.pdfPages.length ? file.pdfPages : [{ image_url: first }]
}

const servedPage = ({ staticUrl }: ViewedFile) => {
  const url = staticUrl.startsWith('/') ? parseAddress(staticUrl) : null
  return url && isOwnAddress(url) ? url : null
}

/**
 * The design pages that come with the application are trusted, because they exchange messages with it. They are built in:
 * there is no file to be had.
 */
export const isOurs = (file: ViewedFile) => Boolean(servedPage(file)?.pathname.startsWith('/designs/'))

export const runsScripts = (file: ViewedFile) => isOurs(file) || runsStrangersScripts()

/** The frame of an HTML file. */
export function frameOf(file: ViewedFile): { sandbox: string; src?: string; srcdoc?: string } {
  const sandbox = sandboxOf(runsScripts(file)) + (isOurs(file) ? ' allow-same-origin' : '')
  const page = servedPage(file)
  return { sandbox, ...(page ? { src: page.href } : { srcdoc: file.content }) }
}
