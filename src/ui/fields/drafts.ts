import { computed, reactive } from 'vue'

export type Drafts = ReturnType<typeof createDrafts>

/**
 * What was typed in a window and has gone nowhere yet, each text under what it was typed for. A step back may close the
 * window; the words stay. Where a text is changed, the field begins with the stored one, which is no draft.
 */
export function createDrafts() {
  const texts = reactive(new Map<string, string>())
  return {
    field: (subject: () => string, stored = () => '') =>
      computed({
        get: () => texts.get(subject()) ?? stored(),
        set: (text) => void (text === stored() ? texts.delete(subject()) : texts.set(subject(), text)),
      }),
    forget: (subject: string) => void texts.delete(subject),
  }
}
