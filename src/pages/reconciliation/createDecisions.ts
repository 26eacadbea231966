import { failureText, isUnanswered } from '@/platform/requests/failures'
import type { Reply } from '@/platform/server'
import type { ReconciliationAction, ReconciliationBatch } from '@/wire/reconciliation'
import type { Orders } from '../shared/createOrders'
import type { createChanges } from './changes'
import type { BoardOnShow } from './createBoard'
import { monthText } from './looks'
import { pathOf } from './requests'

export type Order = (
  action: ReconciliationAction,
  done: string | ((batch: ReconciliationBatch) => string),
  onAnswer?: (reply: Reply) => void,
) => Promise<boolean>
/** Answers whether it was taken. `isLeaving` says that the page is left, and that nothing was read before. */
export type Decision = (order: Order, isLeaving: boolean) => Promise<boolean>
export type Tell = (text: string, isFailure?: boolean) => void

/** What is decided is decided about the month that was on show when somebody pressed, or not at all. */
export function createDecisions(
  { board, period, isFresh, isShown, loadDashboard, lookAgain }: BoardOnShow,
  { post, whenSignedIn }: Orders,
  changes: ReturnType<typeof createChanges>,
  showToast: Tell,
) {
  /** Also where no answer came: whoever thinks that he has stopped a month looks no more. */
  function tellFailure(reply: Reply) {
    if (!reply.ok) showToast(failureText(reply, { before: 'Hata: ', otherwise: String(reply.status) }), true)
  }

  function isOnShow(meant: string) {
    if (meant && meant === period()) return true
    showToast(`Hata: ${monthText(board.value)} Kararınız kaydedilmedi.`, true)
    return false
  }

  const ordersAbout =
    (meant: string, isLeaving: boolean): Order =>
    async (action, done, onAnswer = () => {}) => {
      if (!isOnShow(meant)) return false
      const { batch } = board.value!
      // The workspace may drop the page's frame right after the press.
      const reply = await post(pathOf(batch, 'action', isLeaving), action, { keepalive: true })
      onAnswer(reply)
      if (reply.ok) {
        // Where the month could not be read before, another one may be due.
        const text = typeof done === 'string' ? done : done(batch)
        showToast(isFresh() ? text : `${batch.period_label}: ${text}`)
        void loadDashboard()
      } else {
        if (!isUnanswered(reply)) tellFailure(reply)
        else showToast('Hata: Sunucudan yanıt alınamadı. Kararınız kaydedilmiş olabilir.', true)
        // What it was refused for may not be on show yet.
        void lookAgain()
      }
      return reply.ok
    }

  /**
   * Decides after all that was decided before about the same thing, and waits until what has become of it is on show.
   * Where the whole month hangs on it, that is read anew first, and pressed twice it is one decision.
   */
  function decide(about: string, decision: Decision, isForMonth = false) {
    const meant = period()
    return whenSignedIn(async () => {
      if (isForMonth && changes.isOpen(about)) return
      const send = async (isLeaving: boolean) => isOnShow(meant) && decision(ordersAbout(meant, isLeaving), isLeaving)
      if (await changes.inTurn(about, send, isForMonth || !isFresh() ? lookAgain() : undefined)) await isShown()
    })
  }

  return { decide, tellFailure }
}

export type Decisions = ReturnType<typeof createDecisions>
