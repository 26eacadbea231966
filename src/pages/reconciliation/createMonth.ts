import type { Ref } from 'vue'
import type { Reply } from '@/platform/server'
import type { Questions } from '@/ui/layers/questions'
import type { ReconciliationAction } from '@/wire/reconciliation'
import type { Board } from './board'
import type { createDrafts } from './drafts'
import { annotationField } from './fields'
import { lockText } from './looks'

interface DeskOfMonth {
  board: Readonly<Ref<Board | null>>
  drafts: ReturnType<typeof createDrafts>
  isKnown(): boolean
  showToast(text: string, isFailure?: boolean): void
  order(action: ReconciliationAction, done: string, onAnswer?: (reply: Reply) => void): Promise<boolean>
}

/** What the founder decides about the whole month. `decide` reads it again before each decision. */
export function createMonth(
  questions: Questions,
  { board, drafts, isKnown, order, showToast }: DeskOfMonth,
  decide: (decision: () => Promise<boolean>) => Promise<void>,
) {
  const lock = () => (board.value ? lockText(board.value.batch) : '')

  /** Nobody lifts a stop that he has not seen. */
  function approve() {
    const seen = lock()
    const take = () => order({ action: 'approve' }, "Onaylandı ✓ (Ayın 1'i 10:00 veya anlık gönderime hazır)")
    return decide(async () => {
      if (!isKnown()) return false
      const text = lock()
      if (!text || text === seen) return take()
      const title = 'Bu ay bu arada başka bir yerden kilitlendi. Yine de onaylansın mı?'
      return (await questions.ask({ title, text, confirm: 'Onayla', isDangerous: true })) && take()
    })
  }

  function lockWith(action: 'annotate' | 'hold', done: string) {
    const { text, answered } = drafts.handOver(annotationField)
    return order({ action, annotation: text }, done, answered)
  }

  const annotate = () =>
    decide(async () => {
      if (drafts.textOf(annotationField).trim())
        return lockWith('annotate', 'Şerh kaydedildi — otomatik gönderim kilitlendi 🔒')
      showToast('Lütfen önce şerh metni yazın.', true)
      return false
    })

  const hold = () => decide(() => lockWith('hold', 'Paket beklemeye alındı — otomatik gönderim durduruldu ⏸️'))

  return { approve, annotate, hold }
}
