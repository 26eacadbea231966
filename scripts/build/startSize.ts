import { promisify } from 'node:util'
import { brotliCompress } from 'node:zlib'
import type { Plugin, Rolldown } from 'vite'

const compress = promisify(brotliCompress)

/** How much of our own script may come, compressed, before a chat can be written in. */
export const START_LIMIT_KB = 130

/**
 * Says how much script a page needs before it begins: its entry and all that this imports, compressed. A build that
 * goes beyond the limit fails, because nobody would notice the few bytes that each new tool adds.
 */
export function startSize(entry: string): Plugin {
  return {
    name: 'tovin:start-size',
    apply: 'build',
    async writeBundle(_, bundle) {
      const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
      const first = chunks.find(({ isEntry, name }) => isEntry && name === entry)
      if (!first) return
      const needed = neededBy(first, chunks)
      const sizes = await Promise.all(needed.map(async ({ code }) => (await compress(code)).length))
      const kb = sizes.reduce((sum, size) => sum + size, 0) / 1024
      this.info(`${kb.toFixed(1)} KB of script before a chat can be written in (at most ${START_LIMIT_KB} KB)`)
      if (kb > START_LIMIT_KB)
        this.error(
          `The first file has grown beyond ${START_LIMIT_KB} KB. What the chat can begin without belongs into a ` +
            `feature's inside, which is fetched later: see src/platform/later.ts.`,
        )
    },
  }
}

function neededBy(first: Rolldown.OutputChunk, chunks: Rolldown.OutputChunk[]) {
  const needed = new Set([first])
  for (const { imports } of needed) for (const chunk of chunks) if (imports.includes(chunk.fileName)) needed.add(chunk)
  return [...needed]
}
