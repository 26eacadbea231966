import { once } from 'node:events'
import { Worker } from 'node:worker_threads'
import { Refusal } from '../api.ts'
import type { Answer, Works } from './reader.ts'
import { tooLarge } from './tooLarge.ts'

const atOnce = 2
const patienceMs = 20_000
const idleMs = 5 * 60_000
const largestHeapMb = 512
/** Pictures and unpacked bytes lie outside the heap: the process as a whole shows them. */
const largestGrowth = 1024 * 1024 * 1024
const lookEveryMs = 50

const resting = new Map<Worker, NodeJS.Timeout>()
const waiting: (() => void)[] = []
let busy = 0

function begin(): Worker {
  const reader = new Worker(new URL('reader.mjs', import.meta.url), {
    execArgv: [],
    resourceLimits: { maxOldGenerationSizeMb: largestHeapMb },
  })
  // Whoever waits for an answer hears what has gone wrong; nobody else needs to.
  reader.on('error', () => {})
  reader.unref()
  return reader
}

function wake(): Worker {
  const [reader] = resting.keys()
  if (!reader) return begin()
  clearTimeout(resting.get(reader))
  resting.delete(reader)
  return reader
}

function rest(reader: Worker) {
  const end = () => {
    resting.delete(reader)
    void reader.terminate()
  }
  resting.set(reader, setTimeout(end, idleMs).unref())
}

async function answerOf(reader: Worker, question: unknown): Promise<Answer> {
  const before = process.memoryUsage.rss()
  const full = new AbortController()
  const look = setInterval(() => {
    if (process.memoryUsage.rss() - before > largestGrowth) full.abort()
  }, lookEveryMs)
  try {
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- only windows have one
    reader.postMessage(question)
    const [answer] = await once(reader, 'message', {
      signal: AbortSignal.any([AbortSignal.timeout(patienceMs), full.signal]),
    })
    rest(reader)
    return answer
  } catch (error) {
    void reader.terminate()
    const { name, code } = error as NodeJS.ErrnoException
    if (name === 'AbortError' || code === 'ERR_WORKER_OUT_OF_MEMORY') throw tooLarge()
    throw error
  } finally {
    clearInterval(look)
  }
}

/**
 * Reads a file beside the server. One that takes long or swallows the memory ends its own reader, and nobody else waits
 * for it.
 */
export async function read<Name extends keyof Works>(
  work: Name,
  ...facts: Parameters<Works[Name]>
): Promise<Awaited<ReturnType<Works[Name]>>> {
  if (busy >= atOnce) await new Promise<void>((goOn) => waiting.push(goOn))
  else busy++
  try {
    const { refusal, value } = await answerOf(wake(), { work, facts })
    if (refusal) throw new Refusal(...refusal)
    return value as Awaited<ReturnType<Works[Name]>>
  } finally {
    const next = waiting.shift()
    if (next) next()
    else busy--
  }
}
