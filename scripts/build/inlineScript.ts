import { build, type Plugin as BundlePlugin } from 'esbuild'
import path from 'node:path'
import type { Plugin } from 'vite'

const OLD_WEB_VIEWS = ['es2015', 'chrome51']

/**
 * Puts a script inline in place of a comment, as one piece in syntax that old web views can parse, so that it runs where
 * nothing can be loaded: the boot guardian at the very top of the main page's head, and what the offline page does.
 */
export function inlineScript(comment: string, entry: string): Plugin {
  const folder = path.dirname(entry)
  const place = `<!-- ${comment} -->`
  return {
    name: `tovin:inline:${comment}`,
    configureServer(server) {
      server.watcher.add(folder)
      server.watcher.on('change', (changed) => {
        if (path.dirname(changed) === folder) server.ws.send({ type: 'full-reload' })
      })
    },
    transformIndexHtml: {
      order: 'post',
      async handler(html) {
        if (!html.includes(place)) return html
        const code = await bundle(entry, [inlineStyles])
        const script = `<script>${code.replaceAll('</script', '<\\/script')}</script>`
        return html.replace(place, () => script)
      },
    },
  }
}

async function bundle(entry: string, plugins: BundlePlugin[] = []): Promise<string> {
  const { outputFiles } = await build({
    entryPoints: [entry],
    bundle: true,
    write: false,
    format: 'iife',
    target: OLD_WEB_VIEWS,
    minify: true,
    charset: 'utf8',
    plugins,
  })
  return outputFiles[0]!.text.trim()
}

/** `import style from './x.css?inline'` gives the style sheet's text, as it does everywhere else in the build. */
const inlineStyles: BundlePlugin = {
  name: 'inline-styles',
  setup({ onResolve, onLoad }) {
    onResolve({ filter: /\.css\?inline$/ }, ({ path: file, resolveDir }) => ({
      path: path.join(resolveDir, file.replace('?inline', '')),
      namespace: 'inline-styles',
    }))
    onLoad({ filter: /./, namespace: 'inline-styles' }, async ({ path: file }) => ({
      contents: await bundle(file),
      loader: 'text',
    }))
  },
}
