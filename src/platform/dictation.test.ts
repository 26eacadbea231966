import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, ref } from 'vue'
import { createDictation, hearInto, type Speech } from './dictation'

class FakeRecogniser {
  static all: FakeRecogniser[] = []
  static canStart = true
  continuous = false
  runs = 0
  onresult: ((event: unknown) => void) | null = null
  onerror: ((event: unknown) => void) | null = null
  onend: (() => void) | null = null
  constructor() {
    FakeRecogniser.all.push(this)
  }
  start() {
    if (!FakeRecogniser.canStart) throw new Error('busy')
    this.runs++
  }
  stop = vi.fn(() => this.onend?.())
  say = (...phrases: string[]) => this.onresult?.({ results: phrases.map((transcript) => [{ transcript }]) })
}

const recogniser = () => FakeRecogniser.all.at(-1)!

/** A dictation, and what it tells. */
function listening(speech: Partial<Speech> = {}) {
  const told: string[] = []
  const dictation = createDictation()
  const whole: Speech = {
    heard: (words) => told.push(words),
    ended: (words) => told.push(`[${words}]`),
    instead: () => told.push('instead'),
    ...speech,
  }
  dictation.start(whole)
  return { ...dictation, whole, told }
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('webkitSpeechRecognition', FakeRecogniser)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  FakeRecogniser.all = []
  FakeRecogniser.canStart = true
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

it.each([
  ['after one sentence', () => recogniser().onend!(), '[ara bul]'],
  ['at the button', () => recogniser().stop(), '[ara bul]'],
  ['with an error', () => (recogniser().onerror!({ error: 'network' }), recogniser().onend!()), '[ara bul]'],
])('ends %s with the words that were said', (_, end, last) => {
  const { isListening, told } = listening()
  recogniser().say('ara')
  recogniser().say('ara', ' bul')
  end()
  expect(told).toEqual(['ara', 'ara bul', last])
  expect(isListening.value).toBe(false)
})

it('goes on over pauses until it is stopped, and keeps what was said before them', () => {
  const { isListening, stop, told } = listening({ isContinuous: true })
  recogniser().say('bir')
  recogniser().onend!()
  vi.advanceTimersByTime(300)
  recogniser().say('iki')
  recogniser().onend!()
  expect([recogniser().runs, isListening.value]).toEqual([2, true])
  stop()
  vi.advanceTimersByTime(300)
  expect([recogniser().runs, isListening.value]).toEqual([2, false])
  expect(told).toEqual(['bir', 'bir iki', '[bir iki]'])
})

it.each([
  ['not-allowed', 1],
  ['network', 3],
])('does not listen for ever while "%s" prevents it', (error, runs) => {
  const { isListening } = listening({ isContinuous: true })
  for (let turn = 0; turn < 5 && isListening.value; turn++) {
    recogniser().onerror!({ error })
    recogniser().onend!()
    vi.advanceTimersByTime(300)
  }
  expect([recogniser().runs, isListening.value]).toEqual([runs, false])
})

it('does something else where nothing can listen', () => {
  FakeRecogniser.canStart = false
  expect(listening().told).toEqual(['instead'])
  vi.unstubAllGlobals()
  const { isListening, told } = listening({ instead: { words: 'örnek', afterMs: 2500 } })
  expect(isListening.value).toBe(true)
  vi.advanceTimersByTime(2500)
  expect([told, isListening.value]).toEqual([['örnek', '[örnek]'], false])

  const stopped = listening({ instead: { words: 'örnek', afterMs: 2500 } })
  stopped.stop()
  vi.advanceTimersByTime(2500)
  expect(stopped.told).toEqual(['[]'])
})

it('hears the last words of a speech before the next one begins', async () => {
  const { start, stop, whole, told } = listening()
  const first = recogniser()
  first.stop.mockImplementation(() => {})
  const hasEnded = stop().then(() => told.push('over'))
  start(whole)
  expect(FakeRecogniser.all).toHaveLength(1)
  first.say('bir')
  first.onend!()
  await hasEnded
  recogniser().say('iki')
  recogniser().onend!()
  expect([FakeRecogniser.all.length, told]).toEqual([2, ['bir', '[bir]', 'over', 'iki', '[iki]']])
})

it('waits no longer than two seconds for the last words, and tells them also when somebody speaks on', async () => {
  const text = ref('Not:')
  const speech = () => ({ heard: hearInto(text), ended: (words: string) => void (text.value += words ? '.' : '') })
  const { start, stop, whole } = listening(speech())
  const first = recogniser()
  first.stop.mockImplementation(() => {})
  first.say('bir')
  const hasEnded = stop()
  await vi.advanceTimersByTimeAsync(2000)
  await hasEnded
  expect(text.value).toBe('Not: bir')

  start({ ...whole, ...speech() })
  recogniser().say('üç')
  first.say('bir', ' iki')
  first.onend!()
  recogniser().say('üç', ' dört')
  expect(text.value).toBe('Not: bir üç iki. dört')
})

it('tells what was said also where the device never says that it has ended', async () => {
  const { stop, told } = listening({ heard: undefined })
  recogniser().stop.mockImplementation(() => {})
  void stop()
  recogniser().say('bir')
  await vi.advanceTimersByTimeAsync(30_000)
  expect(told).toEqual(['[bir]'])
  recogniser().onend!()
  expect(told).toEqual(['[bir]'])
})

it('ends with its scope, and still hears what was said by then', () => {
  const scope = effectScope()
  const { told } = scope.run(() => listening())!
  const { say, stop } = recogniser()
  stop.mockImplementation(() => {})
  scope.stop()
  expect(stop).toHaveBeenCalled()
  say('geç')
  recogniser().onend!()
  expect(told).toEqual(['geç'])
})

it('writes behind what stands in a text, and leaves what is typed meanwhile', () => {
  const text = ref('Not:')
  const hear = hearInto(text)
  hear('ara')
  hear('arabayı')
  expect(text.value).toBe('Not: arabayı')
  text.value += ' (mavi)'
  hear('arabayı getir')
  hear('arabayı getirin')
  expect(text.value).toBe('Not: arabayı (mavi) getirin')
})
