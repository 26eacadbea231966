import { build, type Plugin, type ResolvedConfig } from 'vite'
import { viteSingleFile } from 'vite-plugin-singlefile'

/**
 * Builds pages that each are one file with all that they need inside, so that they also start from a disk. They are
 * laid beside the others, and when one of them fails, nothing is written. `plugins` makes them anew for each build.
 */
export function inOneFile(pages: Record<string, string>, plugins: () => Plugin[]): Plugin {
  let config: ResolvedConfig
  return {
    name: 'tovin:in-one-file',
    apply: 'build',
    configResolved: (resolved) => void (config = resolved),
    async generateBundle() {
      const built = Object.entries(pages).map(async ([name, file]) => {
        const source = await buildPage(file, config, plugins())
        this.emitFile({ type: 'asset', fileName: `${name}.html`, source })
      })
      await Promise.all(built)
    },
  }
}

async function buildPage(
  file: string,
  { root, resolve, build: { target }, logLevel }: ResolvedConfig,
  plugins: Plugin[],
) {
  const result = await build({
    configFile: false,
    root,
    publicDir: false,
    logLevel,
    resolve: { alias: resolve.alias },
    plugins: [...plugins, viteSingleFile()],
    build: { target, write: false, rolldownOptions: { input: file } },
  })
  const files = [result].flat().flatMap((one) => ('output' in one ? one.output : []))
  const [page, ...others] = files.toSorted(
    (a, b) => Number(b.fileName.endsWith('.html')) - Number(a.fileName.endsWith('.html')),
  )
  if (page?.type !== 'asset' || others.length > 0)
    throw new Error(`${file} does not fit into one file: ${files.map(({ fileName }) => fileName).join(', ')}`)
  return page.source
}
