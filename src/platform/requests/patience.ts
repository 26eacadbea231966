import type { Reply } from '../server'
import { isAnswered } from './failures'

/** For how long somebody waits whose line hangs, before he goes on without the answer. */
export const PATIENCE_MS = 8000

/** For how long a change or a list may take its way. */
const ANSWER_WITHIN_MS = 30_000

/** For how long, where the server first has an agent or a tool do some work. */
export const WORK_MS = 5 * 60_000

/** On a line that hangs, nothing must wait for ever: what stands behind it would never be sent. */
export const inTime = (limit = ANSWER_WITHIN_MS) => ({ signal: AbortSignal.timeout(limit) })

const LONGEST_SILENCE_MS = 60_000
const SLOWEST_BYTES_PER_MS = 20

/** The same for a file, which may be large and the line slow. */
export const inTimeFor = ({ size }: Pick<Blob, 'size'>) =>
  inTime(Math.ceil(LONGEST_SILENCE_MS + size / SLOWEST_BYTES_PER_MS))

/** Goes on when the work is done, or has taken too long. It may still end later. */
export const patiently = (work: Promise<unknown>, limit = PATIENCE_MS) =>
  Promise.race([work, new Promise((goOn) => setTimeout(goOn, limit))])

const ASK_AGAIN_AFTER_MS = 1000

/** Asks until the server has answered, be it with a refusal: a line that is down only delays it. */
export async function untilAnswered<Answer extends Pick<Reply, 'status' | 'body'>>(
  ask: () => Promise<Answer>,
  { pauseMs = ASK_AGAIN_AFTER_MS, isStillMeant = (): boolean => true } = {},
): Promise<Answer> {
  for (;;) {
    const reply = await ask()
    if (isAnswered(reply)) return reply
    await new Promise((resolve) => setTimeout(resolve, pauseMs))
    if (!isStillMeant()) return reply
  }
}
