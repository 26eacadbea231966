import { computed, shallowRef } from 'vue'
import type { ReconciliationItem } from '@/wire/reconciliation'
import type { createChanges } from '../changes'
import type { Decisions } from '../createDecisions'
import type { createDrafts } from '../drafts'
import { addressFieldOf, noteFieldOf } from '../fields'
import { lockedBy } from '../looks'

/** What is decided about one customer's statement. */
export function createCustomers(
  { decide }: Decisions,
  changes: ReturnType<typeof createChanges>,
  drafts: ReturnType<typeof createDrafts>,
) {
  /** Whose statement is on show, as it was when it was opened. */
  const previewed = shallowRef<ReconciliationItem | null>(null)

  const changeOf = ({ customer_id }: ReconciliationItem) => ({
    action: 'update_item' as const,
    customer_id: String(customer_id),
  })

  const include = (customer: ReconciliationItem, included: boolean) =>
    decide(`choice of ${customer.customer_id}`, (order) =>
      order({ ...changeOf(customer), included }, 'Cari gönderim seçimi güncellendi'),
    )

  async function saveAddress(customer: ReconciliationItem) {
    const field = addressFieldOf(customer)
    const isToBeSaved = () => drafts.isUnsaved(field) && !drafts.isOnItsWay(field)
    if (!isToBeSaved()) return
    await decide(field, async (order) => {
      // Enter and leaving the field save the same text.
      if (!isToBeSaved()) return true
      const { text, answered } = drafts.handOver(field)
      return order({ ...changeOf(customer), customer_email: text }, 'Cari e-posta adresi kaydedildi ✓', answered)
    })
  }

  const isSavingNote = computed(() => previewed.value !== null && changes.isOpen(noteFieldOf(previewed.value)))

  async function saveNote() {
    const customer = previewed.value
    if (!customer) return
    const field = noteFieldOf(customer)
    await decide(
      field,
      (order) => {
        const { text, answered } = drafts.handOver(field)
        return order({ ...changeOf(customer), customer_note: text }, lockedBy('Cari şerhi kaydedildi'), (reply) => {
          answered(reply)
          if (reply.ok && previewed.value === customer && !drafts.isUnsaved(field)) previewed.value = null
        })
      },
      true,
    )
  }

  return { previewed, include, saveAddress, isSavingNote, saveNote }
}
