import { afterAll, vi } from 'vitest'

/*
 * What a page has put off must not run when its tests are over, and what it is still fetching must have come: by then
 * there is no document any more, and a busy machine takes its time to end the process.
 */
const pending = new Set<NodeJS.Timeout>()

for (const name of ['setTimeout', 'setInterval'] as const) {
  const start = globalThis[name] as typeof setTimeout
  const remember = (...order: Parameters<typeof setTimeout>) => {
    const timer = start(...order)
    pending.add(timer)
    return timer
  }
  Object.assign(globalThis, { [name]: Object.assign(remember, start) })
}

const endAll = () => pending.forEach((timer) => clearTimeout(timer))

afterAll(async () => {
  endAll()
  await vi.dynamicImportSettled()
  endAll()
})
