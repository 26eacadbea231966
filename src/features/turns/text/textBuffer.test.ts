import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ChatMessage } from '@/wire/conversations'
import { createTextBuffer } from './textBuffer'

const FRAME_MS = 16

beforeEach(() => {
  vi.useFakeTimers({ now: 1_000_000 })
  vi.stubGlobal('requestAnimationFrame', (callback: () => void) => setTimeout(callback, FRAME_MS))
  vi.stubGlobal('cancelAnimationFrame', clearTimeout)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const answer = (id: string): ChatMessage => ({ id, sender: 'tovin', text: '', isStreaming: true })

function start() {
  const commits: (string | null)[] = []
  const buffer = createTextBuffer((conversationId) => commits.push(conversationId))
  return { buffer, commits, one: answer('1'), two: answer('2') }
}

it('shows the first piece with the next frame, and what follows at most every 38 ms', () => {
  const { buffer, commits, one, two } = start()
  buffer.add(one, 'a', 'open')
  vi.advanceTimersByTime(FRAME_MS)
  expect(one.text).toBe('a')

  vi.advanceTimersByTime(10)
  buffer.add(one, 'b', 'open')
  buffer.add(two, 'c', 'side')
  vi.advanceTimersByTime(28)
  expect(one.text).toBe('a')
  vi.advanceTimersByTime(FRAME_MS)
  expect([one.text, two.text]).toEqual(['ab', 'c'])
  expect(commits).toEqual(['open', 'open'])
})

it('changes a card at most once every 38 ms, however fast the pieces come', () => {
  const { buffer, commits, one } = start()
  for (let piece = 0; piece < 1000; piece++) {
    buffer.add(one, 'x')
    vi.advanceTimersByTime(1)
  }
  vi.advanceTimersByTime(100)
  expect(one.text).toHaveLength(1000)
  expect(commits.length).toBeGreaterThan(10)
  expect(commits.length).toBeLessThanOrEqual(1100 / 38)
})

it('adds nothing to a card that has stopped meanwhile, unless it is asked to', () => {
  const { buffer, one, two } = start()
  buffer.add(one, 'a')
  buffer.add(two, 'b')
  one.isStreaming = two.isStreaming = false
  buffer.flush(two)
  vi.advanceTimersByTime(100)
  buffer.add(two, 'c')
  vi.advanceTimersByTime(100)
  expect([one.text, two.text]).toEqual(['', 'b'])
})

it('shows the last words of one answer though another is settled meanwhile', () => {
  const { buffer, one, two } = start()
  buffer.add(one, 'a')
  buffer.add(two, 'b')
  buffer.flush(one)
  expect([one.text, two.text]).toEqual(['a', ''])
  vi.advanceTimersByTime(100)
  expect(two.text).toBe('b')
})
