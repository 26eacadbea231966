/**
 * Of two notes that were written in two places about one thing, neither is lost. What both have `before` them, or what
 * one of them holds anyway, stands there once.
 */
export function bothNotes(theirs: string, ours: string, before = '') {
  if (ours.includes(theirs)) return ours
  const added = ours.startsWith(before) ? ours.slice(before.length).replace(/^[\s.,;•]+/, '') : ours
  return theirs.includes(added) ? theirs : `${theirs} • ${added}`
}
