import { Worker } from 'node:worker_threads'
/* The server's own start teaches only the server itself to read TypeScript. */
import { register } from 'tsx/esm/api'

const largestSize = 1024 * 1024 * 1024
const lookEveryMs = 50

/** Pictures and unpacked bytes lie outside the heap, and whoever unpacks them has no time to look. */
function endWhenFull() {
  const look = `process.memoryUsage.rss() > ${largestSize} && process.kill(process.pid, 'SIGKILL')`
  new Worker(`setInterval(() => ${look}, ${lookEveryMs})`, { eval: true }).unref()
}

endWhenFull()
register()
await import('./reader.ts')
