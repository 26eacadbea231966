/** A question that the page's head has asked while the scripts were on their way. */
export interface AskedAhead {
  path: string
  headers: Record<string, string>
  askedAt: number
  /** Null when no answer came. */
  answer: Promise<Response | null>
}

/** What is asked later wants a newer answer. */
const COUNTS_FOR_MS = 5000
const startedAt = Date.now()

/** The same question, if the head has asked it. Each answer serves once. */
export function askedAhead(path: string, headers: Record<string, string>): AskedAhead | undefined {
  const asked = window.__TOVIN_ASKED__ ?? []
  const index = asked.findIndex((one) => one.path === path && isSame(one.headers, headers))
  const [found] = index < 0 ? [] : asked.splice(index, 1)
  return Date.now() - startedAt < COUNTS_FOR_MS ? found : undefined
}

const isSame = (one: Record<string, string>, other: Record<string, string>) =>
  Object.keys({ ...one, ...other }).every((name) => one[name] === other[name])
