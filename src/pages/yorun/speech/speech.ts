import { ref } from 'vue'
import { safeHref } from '@/platform/addresses'
import { localStore } from '@/platform/storage'
import { plainText } from '../content/terms'
import type { LearningApp } from '../learningApp'
import { yorunShell } from '../platform/yorunShell'
import { noteListen } from '../progress/seen'
import { API_BASE, linked } from '../platform/ownServer'
import { createReadAhead } from './readAhead'
import { textsToPrepare, type SpokenLanguage } from './textsToPrepare'

const URLS_KEY = 'tovin_yorun_tts_urls_v3'
const PREPARE_AFTER_MS = 30
/** After that the tablet speaks with its own voice. */
const LONGEST_WAIT_MS = 8000
/** A tablet's browser lets a page hold some forty sounds and refuses all others. */
const MOST_SOUNDS = 24

export interface Speech {
  /** A tap on a loudspeaker or a term: reads it aloud and counts it. */
  listen(text: string, lang: SpokenLanguage): void
  /** It was tapped and is not heard yet. */
  isAwaited(text: string, lang: SpokenLanguage): boolean
  speakText(text: string, lang: SpokenLanguage): Promise<void>
  /** Silence, also for what is still on its way. */
  stopAllAudio(): void
  /** Answers false as soon as anything else was said or silenced. */
  holdPlace(): () => boolean
  scheduleActiveViewTtsPreload(): void
}

interface Words {
  key: string
  text: string
  lang: SpokenLanguage
}

/** The same words have one key, with and without their marks. */
export function normalizeTtsKey(text: string, lang = ''): Words {
  const words = plainText(text).trim()
  const language = lang.toLowerCase().startsWith('tr') ? 'tr' : 'el'
  return { key: `${language}:${words}`, text: words, lang: language }
}

/**
 * Fetching, starting a sound and the device's own voices each end when they like. Each request has a number, and only
 * the latest may make a sound.
 */
export function createSpeech(app: LearningApp): Speech {
  const stored = localStore.readJson<Record<string, string>>(URLS_KEY)
  const ttsUrlCache = new Map(Object.entries(typeof stored === 'object' && stored ? stored : {}))
  const ttsAudioPool = new Map<string, HTMLAudioElement>()
  const asked = new Map<string, Promise<string | undefined>>()
  const awaitedKey = ref('')
  let activeTtsSeq = 0
  let currentAudio: HTMLAudioElement | undefined
  let preparing: ReturnType<typeof setTimeout> | undefined

  function listen(text: string, lang: SpokenLanguage) {
    app.store.getGamification().tts_listen_count++
    noteListen(app.server.now() / 1000)
    app.settle()
    app.store.saveLocalProgress()
    void speakText(text, lang)
  }

  async function speakText(text: string, lang: SpokenLanguage) {
    const words = normalizeTtsKey(text, lang)
    if (!words.text) return
    const number = ++activeTtsSeq
    silence()
    awaitedKey.value = words.key
    const url = ttsUrlCache.get(words.key) ?? (await ask(words))
    if (number !== activeTtsSeq) return
    if (!url || !(await playResolvedAudioUrl(url, words, number))) fallbackBrowserTts(words, number)
    if (number === activeTtsSeq) awaitedKey.value = ''
  }

  /** A text that is already being fetched is not asked for again. */
  function ask(words: Words, dropped?: AbortSignal): Promise<string | undefined> {
    const known = asked.get(words.key)
    if (known) return known
    const asking = fetchUrl(words, dropped).finally(() => asked.delete(words.key))
    asked.set(words.key, asking)
    return asking
  }

  async function fetchUrl({ key, text, lang }: Words, dropped?: AbortSignal) {
    const controller = new AbortController()
    const giveUp = () => controller.abort()
    const limit = setTimeout(giveUp, LONGEST_WAIT_MS)
    dropped?.addEventListener('abort', giveUp)
    const { ok, body } = await app.server.post<{ audio_url?: string }>(
      '/api/yorun/tts',
      { text, lang },
      { signal: controller.signal },
    )
    clearTimeout(limit)
    const address = ok ? body?.audio_url : undefined
    if (!address || typeof address !== 'string') return
    const url = safeHref(address.startsWith('http') ? address : API_BASE + address)
    if (!url) return
    ttsUrlCache.set(key, url)
    localStore.writeJson(URLS_KEY, Object.fromEntries(ttsUrlCache))
    return url
  }

  /** The sounds that were wanted last stay loaded. */
  function soundOf(key: string, url: string): HTMLAudioElement {
    const sound = ttsAudioPool.get(key) ?? new Audio(linked(app.state, url))
    sound.preload = 'auto'
    ttsAudioPool.delete(key)
    ttsAudioPool.set(key, sound)
    const [oldest] = ttsAudioPool
    if (oldest && ttsAudioPool.size > MOST_SOUNDS) letGo(...oldest)
    return sound
  }

  function letGo(key: string, sound: HTMLAudioElement) {
    ttsAudioPool.delete(key)
    sound.removeAttribute('src')
    sound.load()
  }

  /** True when it sounds, or when nobody wants to hear it any more. */
  async function playResolvedAudioUrl(url: string, { key }: Words, number: number): Promise<boolean> {
    const sound = soundOf(key, url)
    // On a dead network it would neither begin nor fail. Pausing makes it fail.
    const givingUp = setTimeout(() => sound.pause(), LONGEST_WAIT_MS)
    try {
      sound.currentTime = 0
      currentAudio = sound
      await sound.play()
      if (number !== activeTtsSeq && currentAudio === sound) rest(sound)
      return true
    } catch {
      if (number !== activeTtsSeq) return true
      ttsUrlCache.delete(key)
      letGo(key, sound)
      return false
    } finally {
      clearTimeout(givingUp)
    }
  }

  function fallbackBrowserTts({ text, lang }: Words, number: number) {
    if (number !== activeTtsSeq || yorunShell.run('speak', [text, lang])) return
    if (!('speechSynthesis' in globalThis)) return
    const words = new SpeechSynthesisUtterance(text)
    words.lang = lang === 'tr' ? 'tr-TR' : 'el-GR'
    words.rate = lang === 'tr' ? 0.92 : 0.72
    speechSynthesis.cancel()
    speechSynthesis.speak(words)
  }

  function rest(sound: HTMLAudioElement) {
    sound.pause()
    sound.currentTime = 0
  }

  function silence() {
    if (currentAudio) rest(currentAudio)
    currentAudio = undefined
    globalThis.speechSynthesis?.cancel()
    yorunShell.run('stopSpeak', [])
  }

  function stopAllAudio() {
    activeTtsSeq++
    awaitedKey.value = ''
    silence()
  }

  function holdPlace() {
    const number = activeTtsSeq
    return () => number === activeTtsSeq
  }

  const readAhead = createReadAhead<Words>(async (words, dropped) => {
    const url = ttsUrlCache.has(words.key) ? undefined : await ask(words, dropped)
    if (!url || dropped.aborted) return
    const sound = soundOf(words.key, url)
    await settled(sound, dropped)
    if (dropped.aborted && sound !== currentAudio) letGo(words.key, sound)
  })

  /** Ends when the sound is here, can't be had, or is wanted no more. */
  const settled = (sound: HTMLAudioElement, dropped: AbortSignal) =>
    new Promise<void>((resolve) => {
      const end = () => resolve()
      for (const event of ['canplaythrough', 'suspend', 'error']) sound.addEventListener(event, end, { once: true })
      dropped.addEventListener('abort', end)
      setTimeout(end, LONGEST_WAIT_MS)
    })

  function scheduleActiveViewTtsPreload() {
    clearTimeout(preparing)
    preparing = setTimeout(() => {
      const wanted = textsToPrepare(app).map(([text, lang]) => normalizeTtsKey(text, lang))
      readAhead(wanted.filter(({ text }) => text))
    }, PREPARE_AFTER_MS)
  }

  const isAwaited = (text: string, lang: SpokenLanguage) =>
    awaitedKey.value !== '' && awaitedKey.value === normalizeTtsKey(text, lang).key

  return { listen, isAwaited, speakText, stopAllAudio, holdPlace, scheduleActiveViewTtsPreload }
}
