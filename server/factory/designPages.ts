import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Settings } from '../settings.ts'

const address = /^(?:\/static)?\/designs\/([\w-]+)(?:\.html)?$/

/** A design page as the viewer shows it: by its own address, so that it can talk to the application. */
export async function designPage({ pages }: Pick<Settings, 'pages'>, path: string) {
  const [, title] = address.exec(path) ?? []
  if (!title) return null
  const file = `designs/${title}.html`
  const content = await readFile(join(pages, file), 'utf8').catch(() => null)
  return content === null
    ? null
    : { path, filename: `${title}.html`, title, is_html: true, content, static_url: `/${file}` }
}
