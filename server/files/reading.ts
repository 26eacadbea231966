import { type ChildProcess, fork } from 'node:child_process'
import { Refusal } from '../api.ts'
import type { Answer, Works } from './reader.ts'
import { tooLarge } from './tooLarge.ts'

const atOnce = 2
/** It ends itself much sooner, unless the machine has no time for it. */
const patienceMs = 2 * 60_000
const idleMs = 5 * 60_000
const largestHeapMb = 512

const resting = new Map<ChildProcess, NodeJS.Timeout>()
const waiting: (() => void)[] = []
let busy = 0

/** Each is a process: how much memory it takes is seen of a whole process only. */
function begin(): ChildProcess {
  const reader = fork(new URL('reader.mjs', import.meta.url), {
    execArgv: [`--max-old-space-size=${largestHeapMb}`],
    serialization: 'advanced',
    stdio: ['ignore', 'ignore', 'ignore', 'ipc'],
  })
  // Whoever waits for an answer hears what has gone wrong; nobody else needs to.
  reader.on('error', () => {})
  reader.on('exit', () => takeUp(reader))
  reader.unref()
  reader.channel?.unref()
  return reader
}

function takeUp(reader: ChildProcess): ChildProcess {
  clearTimeout(resting.get(reader))
  resting.delete(reader)
  return reader
}

function wake(): ChildProcess {
  const [reader] = resting.keys()
  return reader ? takeUp(reader) : begin()
}

const rest = (reader: ChildProcess) => resting.set(reader, setTimeout(() => reader.kill(), idleMs).unref())

const answerOf = (reader: ChildProcess, question: object) =>
  new Promise<Answer>((resolve, reject) => {
    const patience = setTimeout(() => reader.kill('SIGKILL'), patienceMs)
    reader.once('message', answered).once('exit', ended).once('error', reject)
    reader.send(question)

    function stopListening() {
      clearTimeout(patience)
      reader.off('message', answered).off('exit', ended).off('error', reject)
    }
    function answered(answer: unknown) {
      stopListening()
      rest(reader)
      resolve(answer as Answer)
    }
    /** It was ended for its time or its memory; by itself it ends only where it could not begin. */
    function ended(code: number | null) {
      stopListening()
      reject(code === null ? tooLarge() : new Error(`The reader has ended with ${code}.`))
    }
  })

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
