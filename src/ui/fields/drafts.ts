import { computed, reactive } from 'vue'
import { draftStore } from '@/platform/storage'

export type Drafts = ReturnType<typeof createDrafts>

const START = 'tovin_typed_'

/**
 * What was typed in a window and has gone nowhere yet, each text under what it was typed for. A step back may close the
 * window, or somebody else sign in; the words stay, and wait for their writer. Where a text is changed, the field begins
 * with the stored one, which is no draft.
 */
export function createDrafts() {
  const kept = draftStore.keys(START).map((key) => [key.slice(START.length), draftStore.read(key) ?? ''] as const)
  const texts = reactive(new Map(kept))
  function forget(subject: string) {
    texts.delete(subject)
    draftStore.remove(START + subject)
  }
  function keep(subject: string, text: string) {
    texts.set(subject, text)
    draftStore.write(START + subject, text)
  }
  return {
    field: (subject: () => string, stored = () => '') =>
      computed({
        get: () => texts.get(subject()) ?? stored(),
        set: (text) => (text === stored() ? forget(subject()) : keep(subject(), text)),
      }),
    forget,
  }
}
