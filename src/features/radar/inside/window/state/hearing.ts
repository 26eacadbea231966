import type { Ref } from 'vue'
import { hearInto } from '@/platform/dictation'

export const notUnderstood = 'Ses algılanamadı, lütfen tekrar konuşun.'

/** Words come behind what is written. The example, which stands in for speech, comes only once. */
export function hearBehind(text: Ref<string>, example: string): (words: string) => void {
  const hear = hearInto(text)
  return (words) => {
    if (words !== example || !text.value.includes(example)) hear(words)
  }
}
