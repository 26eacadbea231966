// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createTellingInOneTab } from './inOneTab'

const now = 1_800_000_000_000
const held = new Set<string>()

/** As browsers give them to the tabs of one device. */
const locks = {
  async request(name: string, _options: object, act: (lock: object | null) => unknown) {
    if (held.has(name)) return act(null)
    held.add(name)
    await act({ name })
    held.delete(name)
  },
}

beforeEach(() => {
  localStorage.clear()
  held.clear()
  vi.useFakeTimers({ now })
  vi.stubGlobal('navigator', { locks, userActivation: { hasBeenActive: true } })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

it('tells each thing once, also when a tab that has slept hears of it', async () => {
  const told: string[] = []
  function openTab(name: string) {
    const inOneTab = createTellingInOneTab()
    return (what: string, happenedAt = Date.now()) =>
      void inOneTab(what, happenedAt, () => told.push(`${name}: ${what}`))
  }
  const [first, second] = [openTab('first'), openTab('second')]

  for (const hear of [first, second]) hear('bir')
  await vi.advanceTimersByTimeAsync(1000)
  // The same words, but another answer.
  for (const hear of [second, first]) hear('bir')
  await vi.advanceTimersByTimeAsync(600_000)
  expect(told).toEqual(['first: bir', 'first: bir'])

  second('bir', now)
  second('iki', now)
  await vi.advanceTimersByTimeAsync(5000)
  second('bir')
  await vi.advanceTimersByTimeAsync(0)
  expect(told.slice(2)).toEqual(['second: iki', 'second: bir'])
})

it('leaves the chime to a tab that may sound', async () => {
  const tell = vi.fn()
  for (const hasBeenActive of [false, true]) {
    Object.assign(navigator, { userActivation: { hasBeenActive } })
    void createTellingInOneTab()('bir', now, () => tell(hasBeenActive))
  }
  await vi.advanceTimersByTimeAsync(1000)
  expect(tell.mock.calls).toEqual([[true]])
})
