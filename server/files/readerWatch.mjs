import { parentPort } from 'node:worker_threads'

const largestSize = 1024 * 1024 * 1024
/** Of work, however long a machine takes for it that has much else to do. */
const longestWorkMs = 20_000
const lookEveryMs = 50

let begun = process.cpuUsage()
parentPort.on('message', () => (begun = process.cpuUsage()))

/** Pictures and unpacked bytes lie outside the heap, and whoever unpacks them has no time to look. */
setInterval(() => {
  const { user, system } = process.cpuUsage(begun)
  const isTooMuch = process.memoryUsage.rss() > largestSize || user + system > longestWorkMs * 1000
  if (isTooMuch) process.kill(process.pid, 'SIGKILL')
}, lookEveryMs)
