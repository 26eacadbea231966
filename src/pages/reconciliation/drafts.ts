import { reactive } from 'vue'

/** What is typed in the fields and has not reached the server: it outlives every redraw until it was saved. */
export function createDrafts() {
  const drafts = reactive(new Map<string, { text: string; isSaved: boolean }>())

  return {
    textOf: (field: string, stored = '') => drafts.get(field)?.text ?? stored,
    isUnsaved: (field: string) => drafts.get(field)?.isSaved === false,
    /** What is typed back to the stored text is no draft. */
    write(field: string, text: string, stored = '') {
      if (text === stored) drafts.delete(field)
      else drafts.set(field, { text, isSaved: false })
    },
    /** Whoever wrote on meanwhile has something unsaved still. */
    saved(field: string, text: string) {
      const draft = drafts.get(field)
      if (draft?.text.trim() === text) draft.isSaved = true
    },
    /** The server's texts have come, which hold all that was saved. */
    settle() {
      for (const [field, { isSaved }] of drafts) if (isSaved) drafts.delete(field)
    },
    clear: () => drafts.clear(),
  }
}
