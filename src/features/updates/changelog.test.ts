import { describe, expect, it } from 'vitest'
import { keepLongerChangelog, newsSince, notesOf } from './changelog'

const entries = [253, 252, 251, 250].map((version_code) => ({ version_code }))
const codes = (list: { version_code: number }[]) => list.map(({ version_code }) => version_code)

describe('what is new', () => {
  it.each([
    ['every release since the installed one, up to the offered', 250, { version_code: 252 }, [252, 251]],
    ['the offered one when nothing is newer', 252, { version_code: 251 }, [251]],
    ['nothing without notes', 253, { version_code: 260 }, []],
  ])('%s', (_, installed, manifest, expected) => {
    expect(codes(newsSince(installed, { ...manifest, changelog: entries }))).toEqual(expected)
  })

  it('falls back to the notes of the release when the changelog is no list', () => {
    const [entry] = newsSince(250, { version_code: 252, changelog: '- bir\n- iki', release_notes: ' Daha hızlı. ' })
    expect(entry).toMatchObject({ version_code: 252, version_name: '252', details: ['Daha hızlı.'] })
  })
})

it('takes the notes from wherever they stand', () => {
  const entry = { version_code: 1 }
  expect(notesOf({ ...entry, details: ['a'], changes: ['b'] })).toEqual(['a'])
  expect(notesOf({ ...entry, notes: 'c' })).toEqual(['c'])
  expect(notesOf(entry)).toEqual([])
})

it('keeps the full changelog when a light answer names fewer releases of the same version', () => {
  const full = { version_code: 253, changelog: entries }
  const light = { version_code: 253, changelog: entries.slice(0, 1), lite: true }
  expect(keepLongerChangelog(light, full).changelog).toHaveLength(4)
  expect(keepLongerChangelog({ ...light, version_code: 254 }, full).changelog).toHaveLength(1)
})
