import { extname } from 'node:path'

/** Pages that agents write, and whatever else comes as one. */
export const webPage = 'text/html; charset=utf-8'

const types: Record<string, string> = {
  md: 'text/markdown; charset=utf-8',
  txt: 'text/plain; charset=utf-8',
  log: 'text/plain; charset=utf-8',
  csv: 'text/csv; charset=utf-8',
  json: 'application/json; charset=utf-8',
  html: webPage,
  htm: webPage,
  svg: 'image/svg+xml',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  avif: 'image/avif',
  heic: 'image/heic',
  pdf: 'application/pdf',
  zip: 'application/zip',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
  webm: 'video/webm',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  ogg: 'audio/ogg',
  wav: 'audio/wav',
}

export const extensionOf = (name: string) => extname(name).slice(1).toLowerCase()

/** Each also with macros, as a template and as a show: they are read alike. */
const officeFormats = { letter: /^do[ct][xm]$/, workbook: /^xl[st][xm]$/, presentation: /^p(pt|ps|ot)[xm]$/ }
export const officeFormatOf = (extension: string) =>
  Object.entries(officeFormats).find(([, extensions]) => extensions.test(extension))?.[0]

/** What a file is follows from its name alone: what the sender says of it is not believed. */
export const mimeTypeOf = (name: string) => types[extensionOf(name)] ?? 'application/octet-stream'

/** Browsers run these as pages: they do it as strangers to this server. */
const sandboxes: Record<string, string> = {
  [webPage]: 'sandbox allow-scripts allow-forms',
  'image/svg+xml': 'sandbox',
}

/** As the page itself knows it: see `runsInShell`. */
const isPhoneApp = (agent: string) => /tovinnative/i.test(agent) || (/android/i.test(agent) && /wv/i.test(agent))

/** In the phone's app they run no scripts: it gives its bridge to every page that it shows. */
export const sandboxOf = (type: string, agent = '') =>
  isPhoneApp(agent) ? sandboxes[type]?.replace(' allow-scripts', '') : sandboxes[type]

/** What is not known here may be anything, a page too. It is never opened in place. */
export const mayOpenInPlace = (type: string) => type !== 'application/octet-stream'

const codeExtensions = new Set(
  'c cpp cs css go h java js jsx kt mjs php py rb rs sh sql swift toml ts tsx vue xml yaml yml'.split(' '),
)
export const isText = (name: string) =>
  /^(text|application\/json)/.test(mimeTypeOf(name)) || codeExtensions.has(extensionOf(name))
