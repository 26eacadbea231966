import { describe, expect, it } from 'vitest'
import { heightAboveKeyboard, nextBaseline, type Sight } from './keyboard'

const phone: Sight = {
  width: 390,
  fullHeight: 800,
  visualHeight: 800,
  shellKeyboard: 0,
  isWriting: true,
  hasTouch: true,
}
const known = { width: 390, height: 800 }

describe('the height above the keyboard', () => {
  it.each<[string, Partial<Sight>, number | null]>([
    ['no keyboard', {}, null],
    ['a browser bar of 80 px is none', { visualHeight: 720 }, null],
    ['81 px are one', { visualHeight: 719 }, 719],
    ['the page is laid out anew above it', { fullHeight: 480, visualHeight: 480 }, 480],
    ['only the shell knows of it', { shellKeyboard: 300 }, 500],
    ['the shell reports a very low one', { shellKeyboard: 45 }, 800],
    ['the shell reports almost the whole screen', { shellKeyboard: 660 }, 800],
    ['both know: what is visible counts', { shellKeyboard: 300, visualHeight: 520 }, 520],
  ])('%s', (_, sight, height) => {
    expect(heightAboveKeyboard({ ...phone, ...sight }, known)).toBe(height)
  })
})

describe('the height without a keyboard', () => {
  it.each<[string, Partial<Sight>, number]>([
    ['stays while somebody writes', { visualHeight: 900, fullHeight: 900 }, 800],
    ['grows when the browser bar goes', { visualHeight: 850, fullHeight: 850, isWriting: false }, 850],
    ['does not shrink: a keyboard may still be closing', { visualHeight: 500, isWriting: false }, 800],
    ['follows a desktop window', { visualHeight: 500, fullHeight: 500, isWriting: false, hasTouch: false }, 500],
    ['begins anew after a rotation', { width: 800, fullHeight: 390, visualHeight: 200 }, 390],
  ])('%s', (_, sight, height) => {
    expect(nextBaseline({ ...phone, ...sight }, known).height).toBe(height)
  })
})
