import { computed, inject, ref, shallowRef, type InjectionKey } from 'vue'
import { failureText } from '@/platform/requests/failures'
import { createReading } from '@/platform/requests/reading'
import type { Reply, Server } from '@/platform/server'
import type { Questions } from '@/ui/layers/questions'
import type { ReconciliationAction, ReconciliationDashboard, ReconciliationItem } from '@/wire/reconciliation'
import { untilNewest } from '../shared/untilNewest'
import { boardOf, type Board } from './board'
import { createChanges } from './changes'
import { createSending } from './createSending'
import { createDrafts } from './drafts'
import { addressFieldOf, annotationField, noteFieldOf, storedTexts } from './fields'
import { address, LIMIT_MS, LONG_LIMIT_MS, pathOf } from './requests'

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

  const load = untilNewest(async (period?: string) => {
    const reply = await reading.read(period)
    if (!reply) return
    try {
      if (!reply.status) throw new Error('sunucuya ulaşılamadı')
      if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
      const next = boardOf(reply.body)
      drafts.settle(next.batch.period, storedTexts(next.batch))
      board.value = next
      failure.value = ''
    } catch (error) {
      failure.value = `Veri yüklenemedi: ${(error as Error).message}`
    }
  })
  let loading: Promise<void> | undefined
  const loadDashboard = (period?: string) => (loading = load(period))

  const currentPeriod = () => board.value?.batch.period ?? ''

  /**
   * Posts a decision, after all that were made before it about the same thing. Answers whether it was taken, once what
   * has become of it is on show.
   */
  async function decide(
    about: string,
    action: ReconciliationAction,
    done: string,
    onAnswer: (reply: Reply) => void = () => {},
  ) {
    const period = currentPeriod()
    const isTaken = await changes.inTurn(about, async () => {
      // The workspace may drop the page's frame right after the press.
      const options = { keepalive: true, signal: AbortSignal.timeout(LIMIT_MS) }
      const reply = await server.post(pathOf(period, 'action'), action, options)
      onAnswer(reply)
      tellFailure(reply)
      if (!reply.ok) return false
      showToast(done)
      void loadDashboard(period)
      return true
    })
    if (isTaken) await loading
    return isTaken
  }

  /** A decision about the whole month is on its way. The next one might overtake it, and be undone by it. */
  const isDeciding = computed(() => changes.isOpen('month'))

  async function approve() {
    if (isDeciding.value) return
    await decide('month', { action: 'approve' }, "Onaylandı ✓ (Ayın 1'i 10:00 veya anlık gönderime hazır)")
  }

  async function annotate() {
    if (isDeciding.value) return
    if (!drafts.textOf(annotationField).trim()) return showToast('Lütfen önce şerh metni yazın.', true)
    const { text, answered } = drafts.handOver(annotationField)
    const done = 'Şerh kaydedildi — otomatik gönderim kilitlendi 🔒'
    await decide('month', { action: 'annotate', annotation: text }, done, answered)
  }

  async function hold() {
    if (isDeciding.value) return
    const { text, answered } = drafts.handOver(annotationField)
    const done = 'Paket beklemeye alındı — otomatik gönderim durduruldu ⏸️'
    await decide('month', { action: 'hold', annotation: text }, done, answered)
  }

  const isRefreshing = computed(() => changes.isOpen('books'))

  /** Has the server draw the month from the books again. Also the way out when nothing could be shown. */
  const refresh = () =>
    changes.inTurn('books', async () => {
      const period = currentPeriod() || null
      const options = { signal: AbortSignal.timeout(LONG_LIMIT_MS) }
      const reply = await server.post(`${address}/prepare`, { period, notify_telegram: false }, options)
      tellFailure(reply)
      if (reply.ok) showToast('Zevadev + CRM verileri yenilendi ✓')
      if (reply.status) await loadDashboard(period ?? undefined)
      return reply.ok
    })

  const changeOf = ({ customer_id }: ReconciliationItem) => ({
    action: 'update_item' as const,
    customer_id: String(customer_id),
  })

  const include = (customer: ReconciliationItem, included: boolean) =>
    decide(`choice of ${customer.customer_id}`, { ...changeOf(customer), included }, 'Cari gönderim seçimi güncellendi')

  async function saveAddress(customer: ReconciliationItem) {
    const field = addressFieldOf(customer)
    if (!drafts.isUnsaved(field) || drafts.isOnItsWay(field)) return
    const { text, answered } = drafts.handOver(field)
    const change = { ...changeOf(customer), customer_email: text }
    await decide(field, change, 'Cari e-posta adresi kaydedildi ✓', answered)
  }

  const isSavingNote = computed(() => previewed.value !== null && changes.isOpen(noteFieldOf(previewed.value)))

  async function saveNote() {
    const customer = previewed.value
    if (!customer || !board.value || isSavingNote.value) return
    const field = noteFieldOf(customer)
    const { text, answered } = drafts.handOver(field)
    const done = 'Cari şerhi kaydedildi — otomatik gönderim kilitlendi 🔒'
    await decide(field, { ...changeOf(customer), customer_note: text }, done, (reply) => {
      answered(reply)
      if (reply.ok && previewed.value === customer && !drafts.isUnsaved(field)) previewed.value = null
    })
  }

  /** Waits until all that was decided has arrived and is on show. False when something was not taken or can't be shown. */
  async function isUpToDate() {
    const areTaken = await changes.areTaken()
    await loading
    if (!areTaken) showToast('Son değişiklik kaydedilemedi, bu yüzden gönderim başlatılmadı.', true)
    return areTaken && !failure.value
  }
  const sending = createSending(server, questions, { board, drafts, isUpToDate, showToast, tellFailure, loadDashboard })

  return {
    board,
    failure,
    notice,
    question: questions.question,
    answer: questions.answer,
    isDeciding,
    isRefreshing,
    previewed,
    drafts,
    loadDashboard,
    approve,
    annotate,
    hold,
    ...sending,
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
