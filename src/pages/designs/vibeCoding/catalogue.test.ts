/*
 * Checks which titles a search finds.
 */
import { expect, it } from 'vitest'
import { filterComponents } from './catalogue'

// The frameworks also contain 'svg' and 'telemetry', but must not add matches.
it.each([
  ['svg', ['Multi-Perspective Literature Radar']],
  ['telemetry', ['Glassmorphic Telemetry Bento']],
  ['  BENTO ', ['Glassmorphic Telemetry Bento']],
  ['yok', []],
])('finds %j', (search, titles) => expect(filterComponents(search).map((one) => one.title)).toEqual(titles))
