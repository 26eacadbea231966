import type { Ref } from 'vue'
import type { Questions } from '@/ui/layers/questions'
import type { Board } from './board'
import type { Decision, Order, Tell } from './createDecisions'
import type { createDrafts } from './drafts'
import { annotationField } from './fields'
import { lockedBy, lockText } from './looks'

interface DeskOfMonth {
  board: Readonly<Ref<Board | null>>
  drafts: ReturnType<typeof createDrafts>
  isKnown(): boolean
  showToast: Tell
}

/** What the founder decides about the whole month. `decide` reads it again before each decision. */
export function createMonth(
  questions: Questions,
  { board, drafts, isKnown, showToast }: DeskOfMonth,
  decide: (decision: Decision) => Promise<void>,
) {
  const lock = () => (board.value ? lockText(board.value.batch) : '')

  /** Nobody lifts a stop that he has not seen, nor one that came while he was asked about another. */
  function approve() {
    let seen = lock()
    return decide(async (order, isLeaving) => {
      if (isLeaving || !isKnown()) return false
      for (let text = lock(); text && text !== seen; text = lock()) {
        const title = 'Bu ay bu arada başka bir yerden kilitlendi. Yine de onaylansın mı?'
        if (!(await questions.ask({ title, text, confirm: 'Onayla', isDangerous: true }))) return false
        seen = text
      }
      return order({ action: 'approve' }, "Onaylandı ✓ (Ayın 1'i 10:00 veya anlık gönderime hazır)")
    })
  }

  function lockWith(order: Order, action: 'annotate' | 'hold', done: Parameters<Order>[1]) {
    const { text, answered } = drafts.handOver(annotationField)
    return order({ action, annotation: text }, done, answered)
  }

  const annotate = () =>
    decide(async (order) => {
      if (drafts.textOf(annotationField).trim()) return lockWith(order, 'annotate', lockedBy('Şerh kaydedildi'))
      showToast('Lütfen önce şerh metni yazın.', true)
      return false
    })

  const hold = () =>
    decide((order) => lockWith(order, 'hold', 'Paket beklemeye alındı — otomatik gönderim durduruldu ⏸️'))

  return { approve, annotate, hold }
}
