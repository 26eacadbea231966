import { expect, it } from 'vitest'
import { admit, type Known } from './admission'

const tap = { key: 't', conversationId: 'a', at: 10_000 }
const known: Known = { opening: null, last: { key: 't', at: 8000 }, onScreen: 'a' }

it.each<[string, Partial<Known>, string]>([
  ['the first tap', { last: null }, 'open'],
  ['a tap while its conversation is being opened', { opening: 'a', onScreen: null }, 'join'],
  ['a tap while another one is being opened', { opening: 'b', onScreen: null }, 'open'],
  ['the same tap again, with its place on screen', {}, 'done'],
  ['the same tap again, while something else is shown', { onScreen: null }, 'open'],
  ['the same tap after a while', { last: { key: 't', at: 7500 } }, 'open'],
  ['another notice of the same conversation', { last: { key: 'u', at: 9999 } }, 'open'],
])('%s', (_, change, verdict) => expect(admit(tap, { ...known, ...change })).toBe(verdict))

it('never joins taps that name no conversation', () =>
  expect(admit({ ...tap, conversationId: null }, { opening: null, last: null, onScreen: null })).toBe('open'))
