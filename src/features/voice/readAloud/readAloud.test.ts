// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { endEachPage, held } from '../../../../tests/support/conversationPage'
import { answer, openChat, prompt, streaming } from '../../../../tests/support/openChat'
import { workOf } from '../../../../tests/support/work'
import { stripMarkdownForTts } from './speakableText'

it.each([
  ['**Kalın** metin (açıklama) burada.', 'Kalın metin burada.'],
  ['`npm test` çalıştı', 'npm test çalıştı'],
  ['a (b (c) d) e', 'a e'],
  ['a （b） c', 'a c'],
  ['Sonuç (devamı yarın', 'Sonuç'],
  ['user_id', 'userid'],
  ['# Başlık\n\n> Alıntı\n\n- bir , iki !', 'Başlık Alıntı - bir, iki!'],
  ['[rapor](https://a.b/c_(d).pdf) hazır ![şema](x.png)', 'rapor hazır'],
  ['[rapor](https://a.b/yıllık-raporun-uzun-bir-adresi.pdf "Rapor") hazır', '[rapor] hazır'],
  ['[not], [rapor](/r) ve <b>özet</b> < 3', '[not], rapor ve özet < 3'],
  ['```ts\nlet a = 1\n```', ''],
  ['Bitti <!-- TOVIN:1 --><b>işte</b>', 'Bitti işte'],
])('reads %j as %j', (text, spoken) => {
  expect(stripMarkdownForTts(text)).toBe(spoken)
})

it.each(['<!--', '<', '[', '![', '[a](', '(', 'a ', ' ', '`', '#', '(a)'])(
  'reads many of %j in one pass',
  (beginning) => {
    const text = `x${beginning.repeat(100_000)}x`
    expect(workOf(() => stripMarkdownForTts(text))).toBeLessThan(1000)
  },
)

class Player {
  static all: Player[] = []
  paused = true
  currentTime = 7
  playbackRate = 0
  onended?: () => void
  constructor(readonly address: string) {
    Player.all.push(this)
  }
  async play() {
    this.paused = false
  }
  pause() {
    this.paused = true
  }
}

beforeEach(() => {
  localStorage.clear()
  Player.all = []
  vi.stubGlobal('Audio', Player)
  endEachPage()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

async function chat() {
  const page = await openChat(
    ['Bir', 'İki', '```x```'].flatMap((text, index) => [prompt(`p${index}`, text), answer('abc'[index]!, text)]),
  )
  page.routes['POST /api/voice/tts'] = ({ body }: { body: { text: string } }) => ({ audio_url: `/ses/${body.text}` })
  return page
}

it('reads one answer at a time, at the chosen speed', async () => {
  const { voice, card } = await chat()
  voice.cycleTtsSpeed()
  await voice.toggleSpeakMessage(card('a'))
  await voice.toggleSpeakMessage(card('b'))
  const [first, second] = Player.all
  expect([first!.paused, first!.currentTime, second!.paused, second!.playbackRate]).toEqual([true, 0, false, 1.25])
  first!.onended!()
  expect(voice.ttsPlayingMsgId.value).toBe('b')
  voice.togglePauseTts()
  expect([voice.ttsPaused.value, second!.paused]).toEqual([true, true])
  await voice.toggleSpeakMessage(card('b'))
  expect([voice.ttsPlayingMsgId.value, voice.ttsPaused.value]).toEqual([null, false])
})

it('falls silent when another tab begins to read', async () => {
  const { voice, card } = await chat()
  await voice.toggleSpeakMessage(card('a'))
  const key = Object.keys(localStorage).find((one) => one.endsWith('tts_begun'))
  dispatchEvent(new StorageEvent('storage', { key }))
  expect([voice.ttsPlayingMsgId.value, Player.all[0]!.paused]).toEqual([null, true])
})

it('keeps silent when its sound comes too late, or there is nothing to read', async () => {
  const { voice, card, routes, sent } = await chat()
  const sound = held({ audio_url: '/ses' })
  routes['POST /api/voice/tts'] = sound.answer
  const isRead = voice.toggleSpeakMessage(card('a'))
  voice.stopTtsPlayback()
  sound.release()
  await isRead
  await voice.toggleSpeakMessage(card('c'))
  expect([Player.all, voice.ttsLoadingMsgId.value, sent('POST /api/voice/tts').length]).toEqual([[], null, 1])
})

it('can be stopped on the card that takes the place of the one that was pressed, before or after that', async () => {
  const { conversations, voice, card } = await chat()
  const pressed = card('b')
  await voice.toggleSpeakMessage(pressed)
  conversations.arrangeCards([answer('step_1', 'Bir'), answer('step_2', 'İki ve daha fazlası')])
  await nextTick()
  expect(voice.ttsPlayingMsgId.value).toBe('step_2')
  voice.stopTtsPlayback()
  await voice.toggleSpeakMessage(pressed)
  expect(voice.ttsPlayingMsgId.value).toBe('step_2')
})

it('takes no answer of another conversation for the one that it reads, though both have one id', async () => {
  const { conversations, voice, card } = await chat()
  await voice.toggleSpeakMessage(card('a'))
  conversations.showConversation('else')
  conversations.arrangeCards([answer('a', 'Başka'), answer('b', 'Bir de bu')])
  await nextTick()
  expect([voice.ttsPlayingMsgId.value, voice.isReadingHere.value]).toEqual(['a', false])
  await voice.toggleSpeakMessage(card('a'))
  expect(Player.all.map(({ paused, address }) => [paused, address])).toEqual([
    [true, '/ses/Bir'],
    [false, '/ses/Başka'],
  ])
  expect(voice.isReadingHere.value).toBe(true)
})

it.each([
  ['by itself', false],
  ['only when its hearer asks for it, while he speaks', true],
])('reads a new answer %s', async (_, isSpeaking) => {
  const { conversations, hear, voice } = await chat()
  vi.useFakeTimers()
  voice.autoTtsEnabled.value = true
  voice.isVoiceRecording.value = isSpeaking
  conversations.addCard(streaming('d', 'Tamam'))
  hear('done', {})
  await vi.advanceTimersByTimeAsync(300)
  expect(Player.all).toMatchObject([{ address: '/ses/Tamam', paused: isSpeaking }])
  expect(voice.ttsPaused.value).toBe(isSpeaking)
})

it('pauses behind the lock, and begins nothing there', async () => {
  const { users, voice, card } = await chat()
  const isHeard = () => Player.all.map(({ paused }) => !paused)
  await voice.toggleSpeakMessage(card('a'))
  users.isAppSessionLocked.value = true
  expect([isHeard(), voice.ttsPaused.value]).toEqual([[false], true])
  await voice.toggleSpeakMessage(card('b'))
  expect(isHeard()).toEqual([false, false])
  users.isAppSessionLocked.value = false
  voice.togglePauseTts()
  expect([isHeard(), voice.ttsPaused.value]).toEqual([[false, true], false])
})
