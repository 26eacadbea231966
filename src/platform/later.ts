const LONGEST_PAUSE_MS = 15_000

const toFetch = new Set<() => Promise<unknown>>()
let chatStands: Promise<unknown> = Promise.resolve()

/** Code that comes later. */
export interface Later<Code> {
  (): Promise<Code>
  /** The code, as soon as it is there. */
  arrived?: Code
}

/**
 * Code that the page can begin without. It is fetched when it is first needed, if it is not there by then, and asked
 * for until it arrives: what needs it goes on when the network is back.
 */
export function later<Code>(load: () => Promise<Code>): Later<Code> {
  let code: Promise<Code> | undefined
  const get: Later<Code> = () => (code ??= fetchCode())
  async function fetchCode() {
    await chatStands
    return (get.arrived = await persistently(load))
  }
  toFetch.add(get)
  return get
}

/** Nothing of it leaves before then: on a slow line it would hold up what the first screen needs. */
export function keepBackUntil(firstScreenStands: Promise<unknown>) {
  chatStands = firstScreenStands
}

/** Tries again until the code has arrived. */
export async function persistently<T>(load: () => Promise<T>): Promise<T> {
  for (let pause = 800; ; pause = Math.min(2 * pause, LONGEST_PAUSE_MS))
    try {
      return await load()
    } catch (error) {
      console.warn('[Later]', error)
      await new Promise((resolve) => setTimeout(resolve, pause))
    }
}

/** What answers at once cannot wait for its code. */
type CanWait<Inside> = {
  [Name in keyof Inside]: Inside[Name] extends (...args: never[]) => infer Answer
    ? Answer extends void | Promise<unknown>
      ? Name
      : never
    : never
}[keyof Inside]

/**
 * Operations of a feature's inside, for its door. They are done at once when the code is there, else as soon as it has
 * come, in the order in which they were called.
 */
export function offer<Inside extends object, Name extends CanWait<Inside>>(inside: Later<Inside>, ...names: Name[]) {
  const run = (code: Inside, name: Name, args: unknown[]) => (code[name] as (...args: unknown[]) => unknown)(...args)
  const operations = names.map((name) => [
    name,
    (...args: unknown[]) =>
      inside.arrived ? run(inside.arrived, name, args) : inside().then((code) => run(code, name, args)),
  ])
  return Object.fromEntries(operations) as Pick<Inside, Name>
}

const whenIdle = () => new Promise<unknown>((goOn) => (window.requestIdleCallback ?? setTimeout)(goOn))

/** Fetches one after another what is not there yet, each when the page has nothing else to do. */
export async function fetchAhead(pause = whenIdle) {
  for (const get of toFetch) {
    await pause()
    await get()
  }
}
