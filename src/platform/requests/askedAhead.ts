/** A question that `boot/firstQuestions.ts` has asked while the scripts were on their way. */
export interface AskedAhead {
  path: string
  headers: Record<string, string>
  askedAt: number
  /** Null when no answer came that counts. */
  answer: Promise<Response | null>
}

/** On a line on which the scripts take longer, much may have happened since. */
const COUNTS_FOR_MS = 15_000

/** The same question, if it has left already. Only the first that goes to an address gets the answer from there. */
export function askedAhead(path: string, headers: Record<string, string>): AskedAhead | undefined {
  const asked = window.__TOVIN_ASKED__ ?? []
  const index = asked.findIndex((one) => addressOf(one.path) === addressOf(path))
  const found = index < 0 ? undefined : asked.splice(index, 1)[0]
  const counts = found?.path === path && isSame(found.headers, headers) && Date.now() - found.askedAt < COUNTS_FOR_MS
  return counts ? found : undefined
}

const addressOf = (path: string) => path.split('?')[0]

const isSame = (one: Record<string, string>, other: Record<string, string>) =>
  Object.keys({ ...one, ...other }).every((name) => one[name] === other[name])
