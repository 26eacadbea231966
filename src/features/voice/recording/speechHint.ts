import { createRecogniser, type Recogniser } from '@/platform/recogniser'

const LAST_WORDS_MS = 250

/** Listens along. What it understands helps the server; without it the server listens alone. */
export function listenAlong() {
  let text = ''
  let recogniser: Recogniser | null = null
  try {
    recogniser = createRecogniser({ continuous: true, interimResults: true })
    if (recogniser) {
      recogniser.onresult = ({ results }) => {
        text = Array.from(results, (alternatives) => alternatives[0]?.transcript ?? '')
          .join(' ')
          .trim()
      }
      recogniser.start()
    }
  } catch {
    recogniser = null
  }

  function stop() {
    try {
      recogniser?.stop()
    } catch {
      // It had ended by itself.
    }
  }

  /** The first words may come only now. */
  async function finish(): Promise<string> {
    stop()
    if (recogniser && !text) await new Promise((resolve) => setTimeout(resolve, LAST_WORDS_MS))
    return text
  }

  return { stop, finish }
}
