import { describe, expect, it } from 'vitest'
import { decideUpdate, type Question } from './decision'

const now = 1_000_000_000
const page = { versionCode: 251, versionName: '1.1.151', builtAt: 5000 }
const same = { version_code: 251, version_name: '1.1.151', html_mtime: 5000 }
const newCode = { version_code: 252, version_name: '1.1.152', html_mtime: 6000 }
const newBuild = { version_code: 251, version_name: '1.1.151b', html_mtime: 6000 }
const noMarks = {
  postponedUntil: 0,
  postponedCode: 0,
  postponedBuild: 0,
  dismissedCode: 0,
  lastReloadAt: 0,
  attemptedCode: 0,
  attemptedBuild: 0,
  noReloadsUntil: 0,
}

type Facts = Partial<Omit<Question, 'marks'>> & { marks?: Partial<Question['marks']> }
const decide = ({ marks, ...facts }: Facts) =>
  decideUpdate({
    manifest: same,
    page,
    nativeCode: 0,
    isLooping: false,
    isSilent: true,
    now,
    ...facts,
    marks: { ...noMarks, ...marks },
  })

describe('the pages', () => {
  it.each<[string, Facts, 'ota' | 'none']>([
    ['are the newest', {}, 'none'],
    ['are the newest, though built anew', { manifest: { ...same, html_mtime: 9000 } }, 'none'],
    ['have a newer release', { manifest: newCode }, 'ota'],
    ['have a newer build under another name', { manifest: newBuild }, 'ota'],
    ['have another name but no newer build', { manifest: { ...newBuild, html_mtime: 5000 } }, 'none'],
    ['do not know their code: the build counts', { page: { ...page, versionCode: 0 }, manifest: newCode }, 'ota'],
    ['were reloaded for this release already', { manifest: newCode, marks: { attemptedCode: 252 } }, 'none'],
    [
      'were reloaded for it, and it was built anew',
      { manifest: { ...newCode, html_mtime: 9000 }, marks: { attemptedCode: 252, attemptedBuild: 6000 } },
      'none',
    ],
    ['were reloaded for the release before', { manifest: newCode, marks: { attemptedCode: 251 } }, 'ota'],
    ['were reloaded for this build already', { manifest: newBuild, marks: { attemptedBuild: 6000 } }, 'none'],
    ['were reloaded a moment ago', { manifest: newCode, marks: { lastReloadAt: now - 14_999 } }, 'none'],
    ['were reloaded 15 seconds ago', { manifest: newCode, marks: { lastReloadAt: now - 15_000 } }, 'ota'],
    ['are caught in a loop', { manifest: newCode, isLooping: true }, 'none'],
    ['must not reload for a while', { manifest: newCode, marks: { noReloadsUntil: now + 1 } }, 'none'],
  ])('%s', (_, facts, update) => {
    expect(decide(facts).update).toBe(update)
  })

  it.each<[string, Facts, boolean]>([
    ['they are the newest', {}, true],
    ['the server went back to an older release', { manifest: { ...same, version_name: 'x', html_mtime: 4000 } }, true],
    ['the reload brought the old ones again', { manifest: newCode, marks: { attemptedCode: 252 } }, false],
  ])('forget the last attempt or not: %s', (_, facts, forgets) => {
    expect(decide(facts).forgetsAttempt).toBe(forgets)
  })
})

describe('the Android package', () => {
  const minimum = { ...same, min_native_version_code: 200 }
  it.each<[string, Facts, 'native' | 'none']>([
    ['is old', { nativeCode: 250 }, 'native'],
    ['is the newest', { nativeCode: 251 }, 'none'],
    ['does not tell its code', { nativeCode: 0 }, 'none'],
    ['was dismissed', { nativeCode: 250, marks: { dismissedCode: 251 } }, 'none'],
    ['was dismissed, and somebody asks', { nativeCode: 250, isSilent: false, marks: { dismissedCode: 251 } }, 'native'],
    ['was dismissed, but is too old', { nativeCode: 243, marks: { dismissedCode: 251 } }, 'native'],
    ['was dismissed and is old enough', { manifest: minimum, nativeCode: 243, marks: { dismissedCode: 251 } }, 'none'],
    ['is not held back by a reload loop', { nativeCode: 250, isLooping: true }, 'native'],
  ])('%s', (_, facts, update) => {
    expect(decide(facts).update).toBe(update)
  })
})

describe('a postponement', () => {
  const later = { postponedUntil: now + 1, postponedCode: 252, postponedBuild: 6000 }
  it.each<[string, Facts, boolean]>([
    ['covers its release', { manifest: newCode, marks: later }, true],
    ['covers its build', { manifest: newBuild, marks: later }, true],
    ['covers nothing newer', { manifest: { ...newCode, version_code: 253, html_mtime: 7000 }, marks: later }, false],
    ['runs out', { manifest: newCode, marks: { ...later, postponedUntil: now } }, false],
    ['covers its package', { manifest: newCode, nativeCode: 251, marks: later }, true],
    ['covers no package by its build', { manifest: newBuild, nativeCode: 250, marks: later }, false],
  ])('%s', (_, facts, isPostponed) => {
    expect(decide(facts)).toMatchObject({ isPostponed })
  })
})
