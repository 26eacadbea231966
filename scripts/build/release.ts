import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'

/**
 * Writes one set of release facts into the places that must agree: the metadata of every page, `%version_name%` in its
 * text, and `version.json`, from which the server answers when a page asks whether it is still the newest.
 */
export function release(file: string): Plugin {
  const builtAt = Math.floor(Date.now() / 1000)
  const facts = () => JSON.parse(readFileSync(file, 'utf8'))
  return {
    name: 'tovin:release',
    transformIndexHtml(html) {
      const { version_code, version_name } = facts()
      const meta = (name: string, content: string | number) => ({
        tag: 'meta',
        attrs: { name, content: String(content) },
        injectTo: 'head-prepend' as const,
      })
      const tags = [
        meta('tovin-build-time', builtAt),
        meta('tovin-version-code', version_code),
        meta('tovin-version-name', version_name),
      ]
      return { html: html.replace('%version_name%', version_name), tags }
    },
    generateBundle() {
      this.emitFile({
        type: 'asset',
        fileName: 'version.json',
        source: JSON.stringify({ ...facts(), html_mtime: builtAt, updated_at: builtAt }),
      })
    },
  }
}
