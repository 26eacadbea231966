import { afterAll, expect, it, vi } from 'vitest'

const channels: BroadcastChannel[] = []

/** Each page has a module of its own, and goes before those that were opened earlier. */
async function openPage() {
  vi.resetModules()
  return (await import('./locksByAsking')).locks
}

vi.stubGlobal(
  'BroadcastChannel',
  class extends BroadcastChannel {
    constructor(name: string) {
      super(name)
      channels.push(this)
    }
  },
)
let number = 1
vi.spyOn(Math, 'random').mockImplementation(() => (number /= 2))
afterAll(() => channels.forEach((channel) => channel.close()))

it.each([
  ['at the same time', 0],
  ['shortly after each other', 100],
])('gives one of the pages that ask %s what only one can have, and the next one when it is free', async (_when, ms) => {
  const pages = [await openPage(), await openPage(), await openPage()]
  let end = () => {}
  const isHeld = new Promise<void>((resolve) => (end = resolve))
  const got: boolean[] = []
  const ask = (page: (typeof pages)[0]) =>
    page.request('draft', { ifAvailable: true }, (lock) => (got.push(lock !== null), lock && isHeld))
  const asked: Promise<unknown>[] = []
  for (const page of pages) {
    asked.push(ask(page))
    if (ms) await new Promise((resolve) => setTimeout(resolve, ms))
  }
  await vi.waitFor(() => expect(got).toHaveLength(3))
  expect(got.filter(Boolean)).toHaveLength(1)
  end()
  await Promise.all(asked)
  await ask(pages[0]!)
  expect(got.at(-1)).toBe(true)
})
