export const address = '/api/pendro/reconciliations'
export const pathOf = (period: string, deed: string) => `${address}/${encodeURIComponent(period)}/${deed}`

/** Longer than any answer takes but that of a sending. On a network that hangs, the founder must not wait for ever. */
export const LIMIT_MS = 20_000
/** For the books and the letters, which take their time. */
export const LONG_LIMIT_MS = 180_000
