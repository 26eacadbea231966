import * as modules from 'node:module'
import { Worker } from 'node:worker_threads'
/* The server's own start teaches only the server itself to read TypeScript. */
import { register } from 'tsx/esm/api'

const watch = new Worker(new URL('readerWatch.mjs', import.meta.url), { execArgv: [] })
watch.unref()
register()
modules.register('./untranslated.mjs', import.meta.url)
await import('./reader.ts')
// oxlint-disable-next-line unicorn/require-post-message-target-origin -- only windows have one
process.prependListener('message', () => watch.postMessage('next'))
