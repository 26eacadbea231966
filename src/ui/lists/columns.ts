/** A column of a `DataTable`. The first one names its row; it is the card's title where the table has little room. */
export interface Column<Row> {
  /** Also the name of the slot that draws its cells, where text is not enough. */
  id: string
  /** Its head. Without one, for example over buttons, a card shows only the cell. */
  label?: string
  text?: (row: Row) => string | number | null | undefined
  /** Numbers stand under each other, to the right. */
  isNumber?: boolean
  /** Left out of cards. */
  isOnlyWide?: boolean
  /** For the cells of a wide table, for example `w-40`. */
  class?: string
}
