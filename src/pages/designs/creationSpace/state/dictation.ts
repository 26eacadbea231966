/*
 * Turns speech or typed text into one trimmed sentence for the caller's callback, whose second
 * argument tells spoken (true) from typed (false). Blank input never reaches the callback. The
 * listening flag goes up once the recogniser has started and comes down on a result, an error or
 * the end.
 */
import { ref } from 'vue'

interface Recogniser {
  lang: string
  interimResults: boolean
  maxAlternatives: number
  onresult: ((event: { results: { transcript: string }[][] }) => void) | null
  onerror: (() => void) | null
  onend: (() => void) | null
  start(): void
}
type Speaking = { SpeechRecognition?: new () => Recogniser; webkitSpeechRecognition?: new () => Recogniser }

/** Listens for one sentence, or asks for it in writing where the browser cannot listen. */
export function useDictation(take: (text: string, isSpoken: boolean) => void) {
  const isListening = ref(false)

  function toggle() {
    const { SpeechRecognition, webkitSpeechRecognition } = window as Speaking
    const Recognition = SpeechRecognition ?? webkitSpeechRecognition
    if (!Recognition) {
      // Cancelling gives null, which the optional call lets through as undefined, so nothing is
      // taken.
      const typed = prompt('Göreve eklenecek sesli veriyi/notu girin:')?.trim()
      if (typed) take(typed, false)
      return
    }
    if (isListening.value) {
      isListening.value = false
      return
    }
    const stop = () => (isListening.value = false)
    try {
      const recogniser = new Recognition()
      recogniser.lang = 'tr-TR'
      recogniser.interimResults = false
      recogniser.maxAlternatives = 1
      recogniser.onresult = ({ results }) => {
        stop()
        const heard = results[0]?.[0]?.transcript.trim()
        if (heard) take(heard, true)
      }
      recogniser.onerror = stop
      recogniser.onend = stop
      recogniser.start()
      // Set only after start() has returned, because a start that throws goes to the catch.
      isListening.value = true
    } catch {
      stop()
    }
  }

  return { isListening, toggle }
}
