/** The browser's own speech recognition, as far as it is used here. Many browsers and most web views lack it. */
interface Recognizer {
  lang: string
  continuous: boolean
  interimResults: boolean
  onresult: ((event: { results: ArrayLike<ArrayLike<{ transcript: string }>> }) => void) | null
  start(): void
  stop(): void
}

const LAST_WORDS_MS = 250

/** Listens along. What it understands helps the server; without it the server listens alone. */
export function listenAlong() {
  const page = window as { SpeechRecognition?: new () => Recognizer; webkitSpeechRecognition?: new () => Recognizer }
  const Recognition = page.SpeechRecognition ?? page.webkitSpeechRecognition
  let text = ''
  let recognizer: Recognizer | undefined
  try {
    if (Recognition) {
      recognizer = Object.assign(new Recognition(), { lang: 'tr-TR', continuous: true, interimResults: true })
      recognizer.onresult = ({ results }) => {
        text = Array.from(results, (alternatives) => alternatives[0]?.transcript ?? '')
          .join(' ')
          .trim()
      }
      recognizer.start()
    }
  } catch {
    recognizer = undefined
  }

  function stop() {
    try {
      recognizer?.stop()
    } catch {
      // It had ended by itself.
    }
  }

  /** The first words may come only now. */
  async function finish(): Promise<string> {
    stop()
    if (recognizer && !text) await new Promise((resolve) => setTimeout(resolve, LAST_WORDS_MS))
    return text
  }

  return { stop, finish }
}
