/** For how long somebody waits whose line hangs, before he goes on without the answer. */
export const PATIENCE_MS = 8000

/** For how long a change or a list may take its way. */
const ANSWER_WITHIN_MS = 30_000

/** For how long, where the server first has an agent or a tool do some work. */
export const WORK_MS = 5 * 60_000

/** On a line that hangs, nothing must wait for ever: what stands behind it would never be sent. */
export const inTime = (limit = ANSWER_WITHIN_MS) => ({ signal: AbortSignal.timeout(limit) })

/** Goes on when the work is done, or has taken too long. It may still end later. */
export const patiently = (work: Promise<unknown>) =>
  Promise.race([work, new Promise((goOn) => setTimeout(goOn, PATIENCE_MS))])
