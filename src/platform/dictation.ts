import { onScopeDispose, ref, type Ref } from 'vue'
import { createRecogniser, type Recogniser } from './recogniser'

/** What somebody is about to say, and who hears it. */
export interface Speech {
  /** Goes on over pauses until it is stopped. Otherwise it ends with the first sentence. */
  isContinuous?: boolean
  /** All words since the start, each time they have changed. */
  heard?(words: string): void
  /** Listening is over, however it came to that. Without words, nothing was understood. */
  ended?(words: string): void
  /**
   * For devices that cannot recognise speech: something else to do, such as a question that is answered in writing, or
   * words that are heard after a while as if somebody had spoken them.
   */
  instead: (() => void) | Example
}

interface Example {
  words: string
  afterMs: number
}

export interface Dictation {
  isListening: Ref<boolean>
  /** Begins to listen. While it listens already, nothing happens. */
  start(speech: Speech): void
  /** What has been said by now is still heard: the promise waits for it, but not for ever. */
  stop(): Promise<void>
  /** For the one button that does both. */
  toggle(speech: Speech): void
}

/** After these, another try would end the same way. */
const lasting = ['not-allowed', 'service-not-allowed', 'audio-capture', 'language-not-supported']
const LISTEN_AGAIN_MS = 250
/** A recogniser that only fails is not asked for ever. */
const MOST_FAILURES = 3
/** So long does anybody wait for the last words. */
const LAST_WORDS_WITHIN_MS = 2000
/** By then a device that has not said that it is at its end will not say so any more. */
const ENDED_WITHIN_MS = 30_000

/**
 * Turns speech into text on the device. It is for short words in fields; where a microphone has to work everywhere, the
 * chat's own recording does that. It ends with the component or scope in which it was made: what was said by then is still
 * heard, but nobody is told any more how it ended.
 */
export function createDictation(): Dictation {
  const isListening = ref(false)
  /** The speech that was begun last, until it has brought its last words. */
  let latest: { hasEnded: Promise<void>; stop: () => void } | null = null
  let next: Speech | null = null
  let isGone = false

  function start(speech: Speech) {
    if (isListening.value) return
    if (!latest) return begin(speech)
    // A device hears one after the other.
    next = speech
    isListening.value = true
  }

  function begin(speech: Speech) {
    let goOn!: () => void
    const own = { hasEnded: new Promise<void>((resolve) => (goOn = resolve)), stop: () => {} }
    /** The device is free for the next speech, and nobody waits for this one any more. */
    function letGo() {
      if (latest !== own) return
      latest = null
      isListening.value = false
      goOn()
      if (next) begin(next)
    }
    let isOver = false
    function ended(words: string) {
      if (isOver) return
      isOver = true
      if (!isGone) speech.ended?.(words)
      letGo()
    }
    const { heard, instead, isContinuous = false } = speech
    const told: Told = { isContinuous, heard, ended, letGo }
    next = null
    latest = own
    const stopIt = recognise(told)
    if (!stopIt && typeof instead === 'function') {
      latest = null
      return instead()
    }
    isListening.value = true
    own.stop = stopIt ?? pretend(told, instead as Example)
  }

  async function stop() {
    const isRunning = isListening.value && !next
    const { hasEnded, stop: stopLatest } = latest ?? {}
    next = null
    isListening.value = false
    if (isRunning) stopLatest?.()
    await hasEnded
  }

  onScopeDispose(() => {
    isGone = true
    void stop()
  }, true)

  return { isListening, start, stop, toggle: (speech) => void (isListening.value ? stop() : start(speech)) }
}

interface Told {
  isContinuous: boolean
  heard?: (words: string) => void
  ended: (words: string) => void
  /** On a slow line the last words come when nobody waits for them any more. They are told all the same. */
  letGo: () => void
}

/** Answers how to stop it; null where nothing can listen. */
function recognise(told: Told): (() => void) | null {
  const recogniser = createRecogniser({ continuous: told.isContinuous, interimResults: told.heard !== undefined })
  return recogniser && listen(recogniser, told)
}

function listen(recogniser: Recogniser, { isContinuous, heard, ended, letGo }: Told): (() => void) | null {
  /** The browser ends a recognition after a while; what the earlier ones have brought stays. */
  let before = ''
  let words = ''
  let failures = 0
  let isStopped = false
  let pause: ReturnType<typeof setTimeout> | undefined

  function run(): boolean {
    try {
      recogniser.start()
      return true
    } catch (error) {
      console.warn('[Dictation]', error)
      return false
    }
  }

  function listenAgain() {
    pause = undefined
    if (!run()) ended(words)
  }

  function stop() {
    isStopped = true
    clearTimeout(pause)
    if (pause) return ended(words)
    recogniser.stop()
    setTimeout(letGo, LAST_WORDS_WITHIN_MS)
    setTimeout(() => ended(words), ENDED_WITHIN_MS)
  }

  recogniser.onresult = ({ results }) => {
    failures = 0
    const said = Array.from(results, (ways) => ways[0]?.transcript ?? '').join('')
    const all = [before, said.trim()].filter(Boolean).join(' ')
    if (all === words) return
    words = all
    heard?.(words)
  }
  recogniser.onerror = ({ error }) => {
    console.warn('[Dictation]', error)
    if (lasting.includes(error)) failures = MOST_FAILURES
    else if (error !== 'no-speech') failures++
  }
  recogniser.onend = () => {
    if (!isContinuous || isStopped || failures >= MOST_FAILURES) return ended(words)
    before = words
    pause = setTimeout(listenAgain, LISTEN_AGAIN_MS)
  }
  return run() ? stop : null
}

function pretend({ isContinuous, heard, ended }: Told, { words, afterMs }: Example) {
  let said = ''
  const timer = setTimeout(() => {
    said = words
    heard?.(said)
    if (!isContinuous) ended(said)
  }, afterMs)
  return function stop() {
    clearTimeout(timer)
    ended(said)
  }
}

/**
 * Hears words into a text. They stand behind what was there, and what is typed meanwhile stays: whoever speaks on, does
 * so behind that. Made anew for each speech.
 */
export function hearInto(text: Ref<string>, between = ' '): (words: string) => void {
  let spoken = ''
  /** So much of the words stands before something that was typed, and changes no more. */
  let settled = 0
  let lastLength = 0

  return function heard(words: string) {
    const isUntouched = text.value.endsWith(spoken)
    if (!isUntouched) settled = lastLength
    const before = isUntouched && spoken ? text.value.slice(0, -spoken.length) : text.value
    lastLength = words.length
    const tail = words.slice(settled).trim()
    spoken = tail && before.trim() && !/\s$/.test(before) ? between + tail : tail
    text.value = before + spoken
  }
}
