import type { Tone } from '@/ui/tones'
import type { ReminderCategory, ReminderPriority } from '@/wire/cockpit'

export const categories: Record<ReminderCategory, { label: string; tone: Tone }> = {
  bill: { label: 'Fatura', tone: 'sky' },
  payment: { label: 'Ödeme', tone: 'green' },
  tax: { label: 'Vergi', tone: 'rose' },
  ops: { label: 'Operasyon', tone: 'indigo' },
  meeting: { label: 'Toplantı', tone: 'purple' },
  general: { label: 'Genel', tone: 'grey' },
}

export const getReminderCategoryMeta = (cat: string | undefined) =>
  Object.hasOwn(categories, cat ?? '') ? categories[cat as ReminderCategory] : categories.general

/** The tag is for what must not be overlooked. */
export const priorities: Record<ReminderPriority, { label: string; tag?: { label: string; tone: Tone } }> = {
  urgent: { label: 'Acil', tag: { label: 'ACİL', tone: 'rose' } },
  high: { label: 'Yüksek', tag: { label: 'YÜKSEK', tone: 'amber' } },
  normal: { label: 'Normal' },
  low: { label: 'Düşük' },
}
