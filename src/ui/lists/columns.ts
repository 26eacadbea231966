/**
 * A column of a `DataTable`. The first one names its row, unless another is marked for it; it is the card's title where
 * the table has little room.
 */
export interface Column<Row> {
  /** Also the name of the slot that draws its cells, where text is not enough. */
  id: string
  /** Its head. Without one, for example over buttons, a card shows only the cell. */
  label?: string
  text?: (row: Row) => string | number | null | undefined
  /** Numbers stand under each other, to the right. */
  isNumber?: boolean
  /** Names its row in place of the first one. */
  isTitle?: boolean
  /** Stays at the right edge where the table is wider than its place. */
  staysInSight?: boolean
  /** Left out of cards. */
  isOnlyWide?: boolean
  /** For its cells, for example `w-40`; with `@max-4xl:col-span-1`, two share a line of a card. */
  class?: string
}
