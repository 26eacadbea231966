import type { ReconciliationBatch, ReconciliationItem } from '@/wire/reconciliation'

/** The names of the fields that are written in on the desk. */
export const annotationField = 'annotation'
export const addressFieldOf = ({ customer_id }: ReconciliationItem) => `address of ${customer_id}`
export const noteFieldOf = ({ customer_id }: ReconciliationItem) => `note of ${customer_id}`
export const isNote = (field: string) => !field.startsWith('address')

/** What the server holds for each. */
export const storedTexts = ({ founder_annotation, items }: ReconciliationBatch): Record<string, string> => ({
  [annotationField]: founder_annotation,
  ...Object.fromEntries(
    items.flatMap((item) => [
      [addressFieldOf(item), item.email ?? ''],
      [noteFieldOf(item), item.note ?? ''],
    ]),
  ),
})
