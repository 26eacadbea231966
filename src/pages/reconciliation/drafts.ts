import { keptInTab } from '../shared/keptInTab'

interface Drafts {
  period: string
  fields: Record<string, { text: string; isSaved: boolean }>
}

/** What is typed in the fields and has not reached the server: it outlives every redraw until it was saved. */
export function createDrafts() {
  const drafts = keptInTab<Drafts>('tovin_reconciliation_drafts', () => ({ period: '', fields: {} }))

  return {
    textOf: (field: string, stored = '') => drafts.value.fields[field]?.text ?? stored,
    isUnsaved: (field: string) => drafts.value.fields[field]?.isSaved === false,
    /** What is typed back to the stored text is no draft. */
    write(field: string, text: string, stored = '') {
      if (text === stored) delete drafts.value.fields[field]
      else drafts.value.fields[field] = { text, isSaved: false }
    },
    /** Whoever wrote on meanwhile has something unsaved still. */
    saved(field: string, text: string) {
      const draft = drafts.value.fields[field]
      if (draft?.text.trim() === text) draft.isSaved = true
    },
    /** The server's texts for a month have come, which hold all that was saved. */
    settle(period: string) {
      const own = drafts.value.period === period ? Object.entries(drafts.value.fields) : []
      drafts.value = { period, fields: Object.fromEntries(own.filter(([, { isSaved }]) => !isSaved)) }
    },
  }
}
