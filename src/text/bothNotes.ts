/**
 * Of two notes that were written in two places about one thing, neither is lost. What one of them holds anyway stands
 * there once, and so does what both go on from: the text that ours began with or, where that was told since, the newest
 * of the `earlier` ones that theirs still holds.
 */
export function bothNotes(theirs: string, ours: string, earlier: readonly string[] = []) {
  if (ours.includes(theirs)) return ours
  const before = earlier.findLast((text) => text && theirs.includes(text)) ?? earlier[0] ?? ''
  const added = ours.startsWith(before) ? ours.slice(before.length).replace(/^[\s.,;•]+/, '') : ours
  return theirs.includes(added) ? theirs : `${theirs} • ${added}`
}
