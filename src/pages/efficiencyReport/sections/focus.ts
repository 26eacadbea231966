const longestTitle = 44

/** A delivery's title, cut where it would push the others away. */
export const shortTitle = (title: string) =>
  title.length > longestTitle ? `${title.slice(0, longestTitle - 2)}…` : title

/** Newest first, or as the weeks went by. Oldest first is how they come. */
export const inOrder = <Week>(weeks: readonly Week[], order: 'desc' | 'asc') =>
  order === 'desc' ? weeks.toReversed() : weeks
