import type { Plugin, Rolldown } from 'vite'

const REGISTRATION = /@property (--[\w-]+)\{[^}]*\}/g
/** What stands in for registrations where a browser knows none. */
const SUBSTITUTE = /@layer properties\{@supports [^{]*\{(?:[^{}]*\{[^{}]*\})*\}\}/g

/**
 * A style sheet that arrives later says once more which properties it knows, and each time the browser computes the style
 * of the whole page anew: up to half a second on a slow phone. What the page's first sheet has said is left out.
 */
export function registeredOnce(entry: string): Plugin {
  return {
    name: 'tovin:registered-once',
    apply: 'build',
    enforce: 'post',
    generateBundle(_, bundle) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      const first = chunks.find(({ isEntry, name }) => isEntry && name === entry)
      if (!first) return
      const sheetsOf = (chunk: Rolldown.OutputChunk) =>
        [...(chunk.viteMetadata?.importedCss ?? [])].map((name) => bundle[name] as Rolldown.OutputAsset)
      const known = new Set(sheetsOf(first).flatMap(registeredIn))
      for (const sheet of chunks.filter(({ isEntry }) => !isEntry).flatMap(sheetsOf))
        if (registeredIn(sheet).every((property) => known.has(property)))
          sheet.source = String(sheet.source).replace(REGISTRATION, '').replace(SUBSTITUTE, '')
    },
  }
}

const registeredIn = ({ source }: Rolldown.OutputAsset) =>
  [...String(source).matchAll(REGISTRATION)].map(([, property]) => property)
