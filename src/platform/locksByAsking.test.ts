import { afterAll, expect, it, vi } from 'vitest'

const channels: BroadcastChannel[] = []

/** Each page has a module of its own. */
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
afterAll(() => channels.forEach((channel) => channel.close()))

it('gives one of the pages that ask at the same time what only one can have, and the next one when it is free', async () => {
  const pages = [await openPage(), await openPage(), await openPage()]
  let end = () => {}
  const isHeld = new Promise<void>((resolve) => (end = resolve))
  const got: boolean[] = []
  const ask = (page: (typeof pages)[0]) =>
    page.request('draft', { ifAvailable: true }, (lock) => (got.push(lock !== null), lock && isHeld))
  const asked = pages.map(ask)
  await vi.waitFor(() => expect(got).toHaveLength(3))
  expect(got.filter(Boolean)).toHaveLength(1)
  end()
  await Promise.all(asked)
  await ask(pages[0]!)
  expect(got.at(-1)).toBe(true)
})
