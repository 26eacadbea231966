import { shallowReactive, shallowRef } from 'vue'
import { isUnanswered } from '@/platform/requests/failures'
import type { Reply } from '@/platform/server'
import { bothNotes } from '@/text/bothNotes'
import { keptForm } from '@/ui/fields/keptForm'
import { isNote } from './fields'

interface Draft {
  text: string
  /** What the server held when it was begun. */
  over?: string
  /** What the server was given for this field, and may hold: the one on show may be old. */
  sent?: string
}

interface Drafts {
  period: string
  fields: Record<string, Draft>
}

/** What is typed in the fields and has not reached the server: it outlives every redraw until it was saved. */
export function createDrafts() {
  const drafts = keptForm<Drafts>('tovin_reconciliation_drafts', () => ({ period: '', fields: {} }))
  const stored = shallowRef<Record<string, string>>({})
  /** The text that each field was left with, while the server has not answered to it. */
  const onTheirWay = shallowReactive(new Map<string, string>())

  const textOf = (field: string) => drafts.value.fields[field]?.text ?? stored.value[field] ?? ''

  function settleOne(field: string, text: string, period: string, reply: Reply) {
    if (period !== drafts.value.period) return
    if (reply.ok) stored.value = { ...stored.value, [field]: text }
    // A newer one follows.
    if (onTheirWay.get(field) !== text) return
    onTheirWay.delete(field)
    const draft = drafts.value.fields[field]
    if (!draft) return
    // Whoever wrote on meanwhile has something unsaved still.
    if (reply.ok && draft.text.trim() === text) delete drafts.value.fields[field]
    else if (reply.ok) drafts.value.fields[field] = { text: draft.text, over: text }
    else if (!isUnanswered(reply)) delete draft.sent
  }

  /** Another device has written a note meanwhile: ours goes below it, and not in its place. */
  function besideNewer(field: string, draft: Draft, theirs = ''): Draft {
    const { text, over = theirs, sent = over } = draft
    if (!isNote(field) || [over, sent].includes(theirs)) return draft
    return { text: bothNotes(theirs, text, [over, sent]), over: theirs }
  }

  /** What was typed over one month and not saved stands in the fields of the next. */
  function bringAlong() {
    onTheirWay.clear()
    for (const [field, { text }] of Object.entries(drafts.value.fields)) drafts.value.fields[field] = { text, over: '' }
  }

  return {
    textOf,
    /** A blank around it is no other text: none is sent. */
    isUnsaved(field: string) {
      const draft = drafts.value.fields[field]
      return draft !== undefined && (draft.sent !== undefined || draft.text.trim() !== stored.value[field]?.trim())
    },
    isOnItsWay: (field: string) => onTheirWay.get(field) === textOf(field).trim(),
    /** What is typed back to the stored text is no draft, unless another one is on its way there. */
    write(field: string, text: string) {
      const { fields } = drafts.value
      const { over = stored.value[field], sent } = fields[field] ?? {}
      if (text === stored.value[field] && sent === undefined) delete fields[field]
      else fields[field] = { text, over, sent }
    },
    /** The text is given to the server now. What comes of it is told to `answered`. */
    handOver(field: string) {
      const text = textOf(field).trim()
      const { period } = drafts.value
      onTheirWay.set(field, text)
      const draft = drafts.value.fields[field]
      if (draft) draft.sent = text
      return { text, answered: (reply: Reply) => settleOne(field, text, period, reply) }
    },
    /** The server's texts for a month have come. What it holds by now is no draft any more. */
    settle(period: string, texts: Record<string, string>) {
      if (drafts.value.period !== period) bringAlong()
      const open = Object.entries(drafts.value.fields).filter(
        ([field, { text }]) => onTheirWay.has(field) || text.trim() !== texts[field]?.trim(),
      )
      const fields = open.map(([field, draft]) => [field, besideNewer(field, draft, texts[field])])
      drafts.value = { period, fields: Object.fromEntries(fields) }
      stored.value = texts
    },
  }
}
