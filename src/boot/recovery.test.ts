import { expect, it } from 'vitest'
import { mayReload } from './recovery'

const healed = { healed: true, reload: true }

it.each([
  { verdict: healed, isLooping: false, lastHeal: 0, reloads: true },
  { verdict: healed, isLooping: false, lastHeal: 84_999, reloads: true },
  { verdict: healed, isLooping: false, lastHeal: 85_000, reloads: false },
  { verdict: healed, isLooping: true, lastHeal: 0, reloads: false },
  { verdict: { healed: true }, isLooping: false, lastHeal: 0, reloads: false },
  { verdict: { healed: false, reload: true }, isLooping: false, lastHeal: 0, reloads: false },
])('heals by a reload: $reloads ($verdict, looping $isLooping, last at $lastHeal)', (one) => {
  expect(mayReload(one.verdict, one.isLooping, one.lastHeal, 100_000)).toBe(one.reloads)
})
