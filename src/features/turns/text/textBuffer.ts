import { reactive } from 'vue'
import type { ChatMessage } from '@/wire/conversations'

/** About 26 changes a second: more than the eye needs, and few enough to lay out a long answer anew each time. */
const RENDER_INTERVAL_MS = 38
const SHORTEST_WAIT_MS = 4

/** Gathers streamed text, and adds it to the cards a bounded number of times each second, in step with the display. */
export function createTextBuffer(onCommit: (conversationId: string | null) => void) {
  const waiting = new Map<ChatMessage, string>()
  let cancelCommit: (() => void) | null = null
  let lastCommit = -Infinity

  function add(card: ChatMessage | null | undefined, text: string, conversationId: string | null = null) {
    if (!card || !text) return
    const shown = reactive(card)
    waiting.set(shown, (waiting.get(shown) ?? '') + text)
    if (!cancelCommit) schedule(conversationId)
  }

  function schedule(conversationId: string | null) {
    const atNextFrame = () => {
      const frame = requestAnimationFrame(() => commit(conversationId))
      cancelCommit = () => cancelAnimationFrame(frame)
    }
    const elapsed = performance.now() - lastCommit
    if (elapsed >= RENDER_INTERVAL_MS) return atNextFrame()
    const timer = setTimeout(atNextFrame, Math.max(Math.round(RENDER_INTERVAL_MS - elapsed), SHORTEST_WAIT_MS))
    cancelCommit = () => clearTimeout(timer)
  }

  function commit(conversationId: string | null) {
    cancelCommit = null
    lastCommit = performance.now()
    if (!waiting.size) return
    for (const [card, text] of waiting) if (card.isStreaming !== false || card._stoppedWith) append(card, text)
    waiting.clear()
    onCommit(conversationId)
  }

  /** Adds what waits at once, also to a card that streams no more: for one card, or for all. */
  function flush(card?: ChatMessage | null) {
    const cards = card ? [reactive(card)] : [...waiting.keys()]
    for (const shown of cards) {
      append(shown, waiting.get(shown) ?? '')
      waiting.delete(shown)
    }
    // What other cards wait for still comes in its time.
    if (waiting.size) return
    cancelCommit?.()
    cancelCommit = null
    lastCommit = performance.now()
  }

  return { add, flush }
}

function append(card: ChatMessage, text: string) {
  const end = lastLine(card)
  card.text = card.text.slice(0, card.text.length - end.length) + text + end
}

/** What stays below whatever is still said. */
export function lastLine({ isStreaming, text, _stoppedWith }: ChatMessage): string {
  const end = `\n\n${_stoppedWith}`
  return !isStreaming && _stoppedWith && text.endsWith(end) ? end : ''
}
