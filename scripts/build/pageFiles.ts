import { readdirSync } from 'node:fs'
import path from 'node:path'

/** Every page in a folder and the folders in it, by its address: `designs/x` is `designs/x.html`. */
export function pageFiles(folder: string): Record<string, string> {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.html'))
  return Object.fromEntries(
    files.map((file) => [file.replaceAll(path.sep, '/').slice(0, -'.html'.length), path.join(folder, file)]),
  )
}
