import { computed, inject, ref, shallowRef, type InjectionKey } from 'vue'
import { failureText } from '@/platform/requests/failures'
import { createReading } from '@/platform/requests/reading'
import type { Reply, Server } from '@/platform/server'
import type { Questions } from '@/ui/layers/questions'
import type { ReconciliationAction, ReconciliationDashboard, ReconciliationItem } from '@/wire/reconciliation'
import { untilNewest } from '../shared/untilNewest'
import { LIMIT_MS, LONG_LIMIT_MS } from '../shared/limits'
import { boardOf, type Board } from './board'
import { createChanges } from './changes'
import { createDrafts } from './drafts'
import { createMonth } from './createMonth'
import { createOrders } from './createOrders'
import { createSending } from './createSending'
import { addressFieldOf, noteFieldOf, storedTexts } from './fields'
import { address, pathOf } from './requests'

const NOTICE_MS = 3400

/** The founder's desk: the month's statements as the server keeps them, and every decision about them. */
export function createDesk(server: Server, questions: Questions) {
  const board = shallowRef<Board | null>(null)
  /** Why nothing can be shown. */
  const failure = ref('')
  const notice = ref({ text: '', isFailure: false })
  /** Whose statement is on show, as it was when it was opened. */
  const previewed = shallowRef<ReconciliationItem | null>(null)
  const drafts = createDrafts()
  const changes = createChanges()
  const { post, signIn, whenSignedIn } = createOrders(server)
  /** The server has answered to the last question, and that is on show. */
  let isCurrent = false
  let noticeTimer: ReturnType<typeof setTimeout> | undefined

  const reading = createReading((period?: string) =>
    server.get<ReconciliationDashboard>(period ? `${address}?period=${encodeURIComponent(period)}` : address, {
      signal: AbortSignal.timeout(LIMIT_MS),
    }),
  )

  function showToast(text: string, isFailure = false) {
    notice.value = { text, isFailure }
    clearTimeout(noticeTimer)
    noticeTimer = setTimeout(() => (notice.value = { text: '', isFailure: false }), NOTICE_MS)
  }
  /** Also where no answer came: whoever thinks that he has stopped a month looks no more. */
  function tellFailure(reply: Reply) {
    if (!reply.ok) showToast(failureText(reply, { before: 'Hata: ', otherwise: String(reply.status) }), true)
  }

  const load = untilNewest(async (period?: string, keepsOld = false) => {
    const reply = await reading.read(period)
    if (!reply) return
    try {
      if (!reply.status) throw new Error('sunucuya ulaşılamadı')
      if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
      const next = boardOf(reply.body)
      drafts.settle(next.batch.period, storedTexts(next.batch))
      board.value = next
      failure.value = ''
      isCurrent = true
    } catch (error) {
      isCurrent = false
      if (!keepsOld || !board.value) failure.value = `Veri yüklenemedi: ${(error as Error).message}`
    }
  })
  let loading: Promise<void> | undefined
  const loadDashboard = (period?: string, keepsOld?: boolean) => (loading = load(period, keepsOld))

  const currentPeriod = () => board.value?.batch.period ?? ''

  /** Other devices decide about the month, too. Where no answer comes, what was on show stays. */
  const lookAgain = () => loadDashboard(currentPeriod() || undefined, true)

  /** Answers whether the decision was taken. */
  async function order(action: ReconciliationAction, done: string, onAnswer: (reply: Reply) => void = () => {}) {
    const period = currentPeriod()
    // The workspace may drop the page's frame right after the press.
    const reply = await post(pathOf(period, 'action'), action, LIMIT_MS, true)
    onAnswer(reply)
    tellFailure(reply)
    if (!reply.ok) return false
    showToast(done)
    void loadDashboard(period)
    return true
  }

  /** Decides after all that was decided before about the same thing, and waits until what has become of it is on show. */
  async function decide(about: string, decision: () => Promise<boolean>, first?: Promise<unknown>) {
    if (await changes.inTurn(about, decision, first)) await loading
  }

  const isRefreshing = computed(() => changes.isOpen('books'))

  /** Has the server draw the month from the books again. Also the way out when nothing could be shown. */
  const refresh = () =>
    whenSignedIn(() =>
      changes.inTurn('books', async () => {
        const period = currentPeriod() || null
        const reply = await post(`${address}/prepare`, { period, notify_telegram: false }, LONG_LIMIT_MS)
        tellFailure(reply)
        if (reply.ok) showToast('Zevadev + CRM verileri yenilendi ✓')
        if (reply.status) await loadDashboard(period ?? undefined)
        return reply.ok
      }),
    )

  const changeOf = ({ customer_id }: ReconciliationItem) => ({
    action: 'update_item' as const,
    customer_id: String(customer_id),
  })

  const include = (customer: ReconciliationItem, included: boolean) =>
    whenSignedIn(() =>
      decide(`choice of ${customer.customer_id}`, () =>
        order({ ...changeOf(customer), included }, 'Cari gönderim seçimi güncellendi'),
      ),
    )

  async function saveAddress(customer: ReconciliationItem) {
    const field = addressFieldOf(customer)
    if (!drafts.isUnsaved(field) || drafts.isOnItsWay(field)) return
    await whenSignedIn(() => {
      const { text, answered } = drafts.handOver(field)
      const change = { ...changeOf(customer), customer_email: text }
      return decide(field, () => order(change, 'Cari e-posta adresi kaydedildi ✓', answered))
    })
  }

  const isSavingNote = computed(() => previewed.value !== null && changes.isOpen(noteFieldOf(previewed.value)))

  async function saveNote() {
    const customer = previewed.value
    if (!customer || !board.value || isSavingNote.value) return
    const field = noteFieldOf(customer)
    const save = () => {
      const { text, answered } = drafts.handOver(field)
      const done = 'Cari şerhi kaydedildi — otomatik gönderim kilitlendi 🔒'
      return order({ ...changeOf(customer), customer_note: text }, done, (reply) => {
        answered(reply)
        if (reply.ok && previewed.value === customer && !drafts.isUnsaved(field)) previewed.value = null
      })
    }
    await whenSignedIn(() => decide(field, save, lookAgain()))
  }

  /** Whether what is on show holds now: otherwise somebody else may have stopped the month. */
  function isKnown() {
    if (!isCurrent) showToast('Hata: Ayın güncel durumu okunamadı, bu yüzden bir şey gönderilmedi.', true)
    return isCurrent
  }

  /** Waits until all that was decided here has arrived, and until what the server holds then is on show. */
  async function isUpToDate() {
    const areTaken = await changes.areTaken()
    await lookAgain()
    if (areTaken) return isKnown()
    showToast('Son değişiklik kaydedilemedi, bu yüzden gönderim başlatılmadı.', true)
    return false
  }

  const desk = { board, drafts, isKnown, isUpToDate, showToast, tellFailure, loadDashboard, order, post }
  const { send, ...sending } = createSending(questions, desk)
  /** A decision about the whole month is on its way. The next one might overtake it, and be undone by it. */
  const isDeciding = computed(() => changes.isOpen('month'))
  const decideAboutMonth = (decision: () => Promise<boolean>) =>
    whenSignedIn(async () => void (isDeciding.value || (await decide('month', decision, lookAgain()))))

  return {
    board,
    failure,
    notice,
    question: questions.question,
    answer: questions.answer,
    signIn,
    isRefreshing,
    previewed,
    drafts,
    loadDashboard,
    lookAgain,
    isDeciding,
    ...createMonth(questions, desk, decideAboutMonth),
    ...sending,
    send: () => whenSignedIn(send),
    refresh,
    include,
    saveAddress,
    isSavingNote,
    saveNote,
  }
}

export type Desk = ReturnType<typeof createDesk>

export const deskKey: InjectionKey<Desk> = Symbol('desk')
export const useDesk = () => inject(deskKey)!
