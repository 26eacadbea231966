// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openLearningApp } from '../../../../tests/support/openLearningApp'
import { plainText } from '../content/terms'
import { optionsOf } from '../questions/options'

let played: string[]
let held: Set<FakeSound>
let isBroken = false
let isStuck = false

class FakeSound {
  currentTime = 0
  private giveUp = () => {}
  constructor(readonly src: string) {
    held.add(this)
  }
  addEventListener(event: string, end: () => void) {
    if (event === 'canplaythrough') end()
  }
  pause() {
    this.giveUp()
  }
  load() {}
  removeAttribute() {
    held.delete(this)
  }
  async play() {
    if (isBroken) throw new Error('no such file')
    if (isStuck) await new Promise((_, fail) => (this.giveUp = () => fail(new Error('paused'))))
    played.push(this.src)
  }
}

beforeEach(() => {
  localStorage.clear()
  played = []
  held = new Set()
  isBroken = false
  vi.useFakeTimers()
  vi.stubGlobal('Audio', FakeSound)
  vi.stubGlobal('TovinYorunBridge', { speak: (text: string, lang: string) => played.push(`${lang}: ${text}`) })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const TTS = 'POST /api/yorun/tts'
const inTime = ({ body }: { body: { text: string } }) => ({ audio_url: `/${body.text}.wav` })

it('is heard once, for the last text that was tapped', async () => {
  const answers: (() => void)[] = []
  const { app } = openLearningApp({
    [TTS]: (request: never) => new Promise((resolve) => answers.push(() => resolve(inTime(request)))),
  })
  app.speech.listen('bir', 'tr')
  app.speech.listen('iki', 'tr')
  for (const answer of answers.toReversed()) answer()
  await vi.advanceTimersByTimeAsync(0)
  expect(played).toEqual(['/iki.wav'])
  expect(app.state.progress.gamification).toMatchObject({ tts_listen_count: 2, xp: 10 })
})

it('stays silent after a move, also when the sound comes late', async () => {
  const { app } = openLearningApp({ [TTS]: inTime })
  const speaking = app.speech.speakText('bir', 'tr')
  app.speech.stopAllAudio()
  await speaking
  expect(played).toEqual([])
})

it('asks for a text once, with and without its marks, over a restart too', async () => {
  const { app, sent } = openLearningApp({ [TTS]: inTime })
  await app.speech.speakText(' <c1>bir</c1> ', 'tr')
  await app.speech.speakText('bir', 'tr')
  const later = openLearningApp({ [TTS]: inTime })
  await later.app.speech.speakText('bir', 'tr')
  expect([played, sent(TTS).length, later.sent(TTS).length]).toEqual([['/bir.wav', '/bir.wav', '/bir.wav'], 1, 0])
})

it('does not wait for ever for a sound whose address it knows', async () => {
  const { app } = openLearningApp({ [TTS]: inTime })
  await app.speech.speakText('bir', 'tr')
  isStuck = true
  const speaking = app.speech.speakText('bir', 'tr')
  await vi.advanceTimersByTimeAsync(8000)
  await speaking
  isStuck = false
  expect(played).toEqual(['/bir.wav', 'tr: bir'])
})

it('speaks with the tablet’s own voice where the server gives no sound, or one that cannot be played', async () => {
  const { app, routes } = openLearningApp()
  await app.speech.speakText('3 < 5, 7 > 2', 'el')
  routes[TTS] = inTime
  isBroken = true
  await app.speech.speakText('bir', 'tr')
  isBroken = false
  await app.speech.speakText('bir', 'tr')
  expect(played).toEqual(['el: 3 < 5, 7 > 2', 'tr: bir', '/bir.wav'])
})

it('holds no more sounds than a tablet allows, and speaks what it has let go of again', async () => {
  const { app } = openLearningApp({ [TTS]: inTime })
  for (let word = 0; word <= 40; word++) await app.speech.speakText(`${word % 40}`, 'tr')
  expect([played.length, played.at(-1), held.size]).toEqual([41, '/0.wav', 24])
})

it('asks ahead for a few texts of the question on show, and for none of those left behind', async () => {
  const answers: (() => void)[] = []
  const { app, open, sent } = openLearningApp({
    [TTS]: (request: never) => new Promise((resolve) => answers.push(() => resolve(inTime(request)))),
  })
  app.state.deviceAuthStatus = 'approved'
  const asked = () => sent(TTS).map(({ body }) => body.text)
  open('hist-ch1')
  for (let leaf = 0; leaf < 4; leaf++) {
    await vi.advanceTimersByTimeAsync(100)
    app.game.nextSmartQuestion()
  }
  await vi.advanceTimersByTimeAsync(100)
  const here = app.game.shownQuestion()!
  const [firstOption] = optionsOf(here)
  expect(asked().slice(-3)).toEqual([here.q_tr, here.q_gr, firstOption!.tr].map(plainText))

  // What she taps doesn't stand in line.
  app.speech.listen(here.exp_gr!, 'el')
  expect(asked().at(-1)).toBe(plainText(here.exp_gr))
  answers.at(-1)!()
  await vi.advanceTimersByTimeAsync(0)
  expect(played).toEqual([`/${plainText(here.exp_gr)}.wav`])
})
