import { computed, inject, ref, type InjectionKey } from 'vue'
import type { Server } from '@/platform/server'
import type { Questions } from '@/ui/layers/questions'
import { createOrders } from '../shared/createOrders'
import { LONG_LIMIT_MS } from '../shared/limits'
import { createChanges } from './changes'
import { createBoard } from './createBoard'
import { createDecisions } from './createDecisions'
import { createMonth } from './createMonth'
import { createSending } from './createSending'
import { createCustomers } from './customers/createCustomers'
import { createDrafts } from './drafts'
import { storedTexts } from './fields'
import { monthText } from './looks'
import { address } from './requests'

const NOTICE_MS = 3400

/** The founder's desk: the month's statements as the server keeps them, and every decision about them. */
export function createDesk(server: Server, questions: Questions) {
  const notice = ref({ text: '', isFailure: false })
  let noticeTimer: ReturnType<typeof setTimeout> | undefined
  function showToast(text: string, isFailure = false) {
    notice.value = { text, isFailure }
    clearTimeout(noticeTimer)
    noticeTimer = setTimeout(() => (notice.value = { text: '', isFailure: false }), NOTICE_MS)
  }

  const drafts = createDrafts()
  const changes = createChanges()
  const onShow = createBoard(
    server,
    ({ batch }) => drafts.settle(batch.period, storedTexts(batch)),
    (next) => {
      showToast(monthText(next))
      const { previewed } = customers
      previewed.value = next.batch.items.find(({ customer_id }) => customer_id === previewed.value?.customer_id) ?? null
    },
  )
  const { board, failure, period, loadDashboard, lookAgain } = onShow
  const orders = createOrders(server)
  const decisions = createDecisions(onShow, orders, changes, showToast)
  const customers = createCustomers(decisions, changes, drafts)

  const isRefreshing = computed(() => changes.isOpen('books'))

  /** Has the server draw the month from the books again. Also the way out when nothing could be shown. */
  async function refresh() {
    const draw = async () => {
      const json = { period: period() || null, notify_telegram: false }
      const reply = await orders.post(`${address}/prepare`, json, { limit: LONG_LIMIT_MS })
      decisions.tellFailure(reply)
      if (reply.ok) showToast('Zevadev + CRM verileri yenilendi ✓')
      if (reply.status) await loadDashboard()
      return reply.ok
    }
    await orders.whenSignedIn(() => changes.inTurn('books', draw, lookAgain()))
  }

  /** Whether what is on show holds now: otherwise somebody else may have stopped the month. */
  function isKnown() {
    if (!onShow.isFresh()) showToast('Hata: Ayın güncel durumu okunamadı, bu yüzden bir şey gönderilmedi.', true)
    return onShow.isFresh()
  }

  /** Waits until all that was decided here has arrived, and until what the server holds then is on show. */
  async function isUpToDate() {
    let areTaken = true
    do {
      areTaken = (await changes.areTaken()) && areTaken
      await lookAgain()
    } while (changes.areOpen())
    if (areTaken) return isKnown()
    showToast('Son değişiklik kaydedilemedi, bu yüzden gönderim başlatılmadı.', true)
    return false
  }

  const { send, ...sending } = createSending(questions, {
    board,
    drafts,
    isUpToDate,
    showToast,
    tellFailure: decisions.tellFailure,
    loadDashboard,
    post: orders.post,
  })
  /** A decision about the whole month is on its way. The next one might overtake it, and be undone by it. */
  const isDeciding = computed(() => changes.isOpen('month'))

  return {
    board,
    failure,
    notice,
    question: questions.question,
    answer: questions.answer,
    signIn: orders.signIn,
    isRefreshing,
    drafts,
    loadDashboard,
    lookAgain,
    isDeciding,
    ...createMonth(questions, { board, drafts, isKnown, showToast }, (decision) =>
      decisions.decide('month', decision, true),
    ),
    ...sending,
    send: () => orders.whenSignedIn(send),
    refresh,
    ...customers,
  }
}

export type Desk = ReturnType<typeof createDesk>

export const deskKey: InjectionKey<Desk> = Symbol('desk')
export const useDesk = () => inject(deskKey)!
