/** Longer than most answers take. On a network that hangs, nobody must wait for ever. */
export const LIMIT_MS = 20_000
/** For what takes its time: books, letters, a report that is counted anew. */
export const LONG_LIMIT_MS = 180_000
