import type { Pace } from './pace.ts'
import type { Ending, Stage, Step } from './stage.ts'

const wordsAtOnce = 3
const pauseBetweenWords = 45
const second = 1000

/** The first few words of a text and what follows them. */
function splitWords(text: string): [string, string] {
  const [head = text] = new RegExp(`^\\s*(?:\\S+\\s*){1,${wordsAtOnce}}`).exec(text) ?? []
  return [head, text.slice(head.length)]
}

/** Plays the steps in their order. More may be added behind while it goes on. */
export async function play(steps: Step[], stage: Stage, pace: Pace, signal: AbortSignal): Promise<Ending> {
  const pause = (milliseconds: number) => pace.pause(milliseconds, signal)

  async function speak(text: string, say: (piece: string) => void, keep: (rest: string) => void) {
    for (let rest = text; rest;) {
      await pause(pauseBetweenWords)
      const [piece, after] = splitWords(rest)
      say(piece)
      keep(after)
      rest = after
    }
  }

  for (let step = steps[0]; step; step = steps[0]) {
    const current = step
    stage.beginStep()
    if ('think' in current) await speak(current.think, stage.think, (rest) => (current.think = rest))
    else if ('say' in current) await speak(current.say, stage.say, (rest) => (current.say = rest))
    else if ('use' in current) {
      const { output, ...tool } = current.use
      stage.use({ ...tool, state: 'running' })
      await pause(current.seconds * second)
      stage.use({ ...tool, output, state: 'DONE', duration: current.seconds })
    } else if ('ask' in current) stage.ask(current.ask)
    else if ('decide' in current) stage.decide(current.decide)
    else if ('waitFor' in current) {
      for (let position = current.place; position > 0; position--) {
        stage.waitInTunnel({ position, total: current.place, file: current.waitFor })
        await pause((current.seconds / current.place) * second)
      }
      stage.waitInTunnel(null)
    } else if ('retry' in current) {
      for (let attempt = 1; attempt <= current.retry; attempt++) {
        stage.retry(attempt, current.retry)
        await pause(1.5 * second)
      }
    } else if ('usesUp' in current) {
      if (current.usesUp === 'quota') stage.useUpQuota()
      current.usesUp = 'nothing more'
      if (!stage.hasQuota()) return { status: 'interrupted', lacksQuota: true }
    }
    steps.shift()
    if ('breakOff' in current) return { status: 'interrupted' }
    if ('fail' in current) return { status: 'error', message: current.fail }
  }
  return { status: 'done' }
}
