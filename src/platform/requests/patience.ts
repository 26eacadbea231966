/** For how long somebody waits whose line hangs, before he goes on without the answer. */
export const PATIENCE_MS = 8000

/** Goes on when the work is done, or has taken too long. It may still end later. */
export const patiently = (work: Promise<unknown>) =>
  Promise.race([work, new Promise((goOn) => setTimeout(goOn, PATIENCE_MS))])
