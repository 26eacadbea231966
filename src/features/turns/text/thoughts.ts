import type { ChatMessage } from '@/wire/conversations'

const BETWEEN_STEPS = '\n\n---\n\n'

/** Adds a thought to a card. A step may think in pieces, and then say the whole thought once more. */
export function addThought(card: ChatMessage, thought: string, step?: number, isWhole = false) {
  if (step === undefined) {
    card.thought = [card.thought, thought].filter(Boolean).join('\n\n')
    return
  }
  const steps = { ...(card.thoughtsByStep ?? earlierThoughts(card)) }
  steps[step] = isWhole ? thought : (steps[step] ?? '') + thought
  card.thoughtsByStep = steps
  // Whole numbers as keys come in their order, whatever the order in which they were set.
  card.thought = Object.values(steps).join(BETWEEN_STEPS)
}

/** Thoughts that came without their steps, as with a loaded transcript, keep their place in front. */
export const earlierThoughts = ({ thought }: ChatMessage): Record<string, string> => (thought ? { 0: thought } : {})

/** Takes over what the server knows of the thoughts so far. */
export function replaceThoughts(card: ChatMessage, thought: string) {
  card.thought = thought
  card.thoughtsByStep = earlierThoughts(card)
}
