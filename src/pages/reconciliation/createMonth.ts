import type { Ref } from 'vue'
import type { Questions } from '@/ui/layers/questions'
import type { Board } from './board'
import type { Decision, Order, Tell } from './createDecisions'
import type { createDrafts } from './drafts'
import { annotationField } from './fields'
import { lockText } from './looks'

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

  /** Nobody lifts a stop that he has not seen. */
  function approve() {
    const seen = lock()
    return decide(async (order, isLeaving) => {
      if (isLeaving || !isKnown()) return false
      const take = () => order({ action: 'approve' }, "Onaylandı ✓ (Ayın 1'i 10:00 veya anlık gönderime hazır)")
      const text = lock()
      if (!text || text === seen) return take()
      const title = 'Bu ay bu arada başka bir yerden kilitlendi. Yine de onaylansın mı?'
      return (await questions.ask({ title, text, confirm: 'Onayla', isDangerous: true })) && take()
    })
  }

  function lockWith(order: Order, action: 'annotate' | 'hold', done: string) {
    const { text, answered } = drafts.handOver(annotationField)
    return order({ action, annotation: text }, done, answered)
  }

  const annotate = () =>
    decide(async (order) => {
      if (drafts.textOf(annotationField).trim())
        return lockWith(order, 'annotate', 'Şerh kaydedildi — otomatik gönderim kilitlendi 🔒')
      showToast('Lütfen önce şerh metni yazın.', true)
      return false
    })

  const hold = () =>
    decide((order) => lockWith(order, 'hold', 'Paket beklemeye alındı — otomatik gönderim durduruldu ⏸️'))

  return { approve, annotate, hold }
}
