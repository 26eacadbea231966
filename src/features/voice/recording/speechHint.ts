import { createRecogniser, type Recogniser } from '@/platform/recogniser'

const LAST_WORDS_MS = 250

/** Listens along, but not in a pause. What it understands helps the server; without it the server listens alone. */
export function listenAlong() {
  /** What was said between two pauses. Its last words may come when the next part has begun. */
  const parts: string[] = []
  let recogniser: Recogniser | null = null

  function listen() {
    try {
      recogniser = createRecogniser({ continuous: true, interimResults: true })
      if (!recogniser) return
      const part = parts.push('') - 1
      recogniser.onresult = ({ results }) => {
        parts[part] = Array.from(results, (alternatives) => alternatives[0]?.transcript ?? '').join(' ')
      }
      recogniser.start()
    } catch {
      recogniser = null
    }
  }

  const text = () => parts.filter(Boolean).join(' ').trim()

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
    if (recogniser && !text()) await new Promise((resolve) => setTimeout(resolve, LAST_WORDS_MS))
    return text()
  }

  return { listen, stop, finish }
}
