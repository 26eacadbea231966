import { inject, ref, shallowRef, type InjectionKey } from 'vue'
import { failureText } from '@/platform/requests/failures'
import { createReading } from '@/platform/requests/reading'
import type { Reply, Server } from '@/platform/server'
import type { Questions } from '@/ui/layers/questions'
import type { ReconciliationAction, ReconciliationDashboard, ReconciliationItem } from '@/wire/reconciliation'
import { untilNewest } from '../shared/untilNewest'
import { boardOf, type Board } from './board'
import { createDrafts } from './drafts'

const address = '/api/pendro/reconciliations'
const NOTICE_MS = 3400
/** Longer than any answer takes but that of a sending. On a network that hangs, the founder must not wait for ever. */
const LIMIT_MS = 20_000
/** For the books and the letters, which take their time. */
const LONG_LIMIT_MS = 180_000

/** The founder's desk: the month's statements as the server keeps them, and every decision about them. */
export function createDesk(server: Server, questions: Questions) {
  const board = shallowRef<Board | null>(null)
  /** Why nothing can be shown. */
  const failure = ref('')
  const notice = ref({ text: '', isFailure: false })
  /** A decision about the whole month is on its way. The next one might overtake it, and be undone by it. */
  const isDeciding = ref(false)
  const isSending = ref(false)
  const isRefreshing = ref(false)
  /** Whose statement is on show, as it was when it was opened. */
  const previewed = shallowRef<ReconciliationItem | null>(null)
  const drafts = createDrafts()
  let noticeTimer: ReturnType<typeof setTimeout> | undefined
  let decisions: Promise<unknown> = Promise.resolve()
  let isAsking = false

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

  const loadDashboard = untilNewest(async (period?: string) => {
    const reply = await reading.read(period)
    if (!reply) return
    try {
      if (!reply.status) throw new Error('sunucuya ulaşılamadı')
      if (!reply.ok) throw new Error(`HTTP ${reply.status}`)
      const next = boardOf(reply.body)
      drafts.settle(next.batch.period)
      board.value = next
      failure.value = ''
    } catch (error) {
      failure.value = `Veri yüklenemedi: ${(error as Error).message}`
    }
  })

  const currentPeriod = () => board.value?.batch.period ?? ''
  const pathOf = (period: string, deed: string) => `${address}/${encodeURIComponent(period)}/${deed}`

  /** Posts a decision and shows what has become of it; answers whether it was taken. */
  function postAction(action: ReconciliationAction, done: string, onTaken = () => {}): Promise<boolean> {
    const period = currentPeriod()
    const isAboutMonth = action.action !== 'update_item'
    if (isAboutMonth && isDeciding.value) return Promise.resolve(false)
    async function post() {
      if (isAboutMonth) isDeciding.value = true
      // The workspace may drop the page's frame right after the press.
      const options = { keepalive: true, signal: AbortSignal.timeout(LIMIT_MS) }
      const reply = await server.post(pathOf(period, 'action'), action, options)
      if (isAboutMonth) isDeciding.value = false
      if (!reply.ok) {
        tellFailure(reply)
        return false
      }
      onTaken()
      showToast(done)
      await loadDashboard(period)
      return true
    }
    const decision = post()
    decisions = Promise.all([decisions, decision])
    return decision
  }

  const approve = () => postAction({ action: 'approve' }, "Onaylandı ✓ (Ayın 1'i 10:00 veya anlık gönderime hazır)")

  const annotation = () => drafts.textOf('annotation', board.value?.batch.founder_annotation).trim()

  function annotate() {
    const text = annotation()
    if (!text) return showToast('Lütfen önce şerh metni yazın.', true)
    const done = 'Şerh kaydedildi — otomatik gönderim kilitlendi 🔒'
    void postAction({ action: 'annotate', annotation: text }, done, () => drafts.saved('annotation', text))
  }

  function hold() {
    const text = annotation()
    const done = 'Paket beklemeye alındı — otomatik gönderim durduruldu ⏸️'
    void postAction({ action: 'hold', annotation: text }, done, () => drafts.saved('annotation', text))
  }

  /** Asks the founder about what would go out now. An address that was just typed is still on its way there. */
  async function isSendingMeant() {
    await decisions
    const { batch, sender } = board.value!
    const count = batch.totals.ready_to_send ?? 0
    if (count <= 0) {
      showToast('Gönderime hazır e-postalı cari yok.', true)
      return false
    }
    const title = `${batch.period_label} dönemi için ${count} cariye ${sender} üzerinden Zoho Mail mutabakatı gönderilsin mi?`
    return questions.ask({ title, confirm: 'Gönder' })
  }

  async function send() {
    if (isAsking || isSending.value) return
    const period = currentPeriod()
    isAsking = true
    isSending.value = await isSendingMeant()
    isAsking = false
    if (!isSending.value) return
    const reply = await server.post<{ sent_now?: number; errors?: unknown[] }>(
      pathOf(period, 'send'),
      { dry_run: false },
      { signal: AbortSignal.timeout(LONG_LIMIT_MS) },
    )
    tellFailure(reply)
    if (reply.ok && reply.body) {
      const { sent_now = 0, errors = [] } = reply.body
      showToast(`Gönderim tamamlandı: ${sent_now} gönderildi, ${errors.length} hata.`, errors.length > 0)
    }
    // Whatever came back, or nothing: some of the letters may have gone out.
    await loadDashboard(period)
    isSending.value = false
  }

  /** Has the server draw the month from the books again. Also the way out when nothing could be shown. */
  async function refresh() {
    isRefreshing.value = true
    const period = currentPeriod() || null
    const options = { signal: AbortSignal.timeout(LONG_LIMIT_MS) }
    const reply = await server.post(`${address}/prepare`, { period, notify_telegram: false }, options)
    tellFailure(reply)
    if (reply.ok) showToast('Zevadev + CRM verileri yenilendi ✓')
    if (reply.status) await loadDashboard(period ?? undefined)
    isRefreshing.value = false
  }

  const include = ({ customer_id }: ReconciliationItem, included: boolean) =>
    postAction(
      { action: 'update_item', customer_id: String(customer_id), included },
      'Cari gönderim seçimi güncellendi',
    )

  function saveAddress({ customer_id }: ReconciliationItem, field: string) {
    const customer_email = drafts.textOf(field).trim()
    const action = { action: 'update_item' as const, customer_id: String(customer_id), customer_email }
    return postAction(action, 'Cari e-posta adresi kaydedildi ✓', () => drafts.saved(field, customer_email))
  }

  const noteFieldOf = ({ customer_id }: ReconciliationItem) => `note of ${customer_id}`

  async function saveNote() {
    const customer = previewed.value
    if (!customer || !board.value) return
    const field = noteFieldOf(customer)
    const customer_note = drafts.textOf(field, customer.note).trim()
    const action = { action: 'update_item' as const, customer_id: String(customer.customer_id), customer_note }
    await postAction(action, 'Cari şerhi kaydedildi — otomatik gönderim kilitlendi 🔒', () => {
      drafts.saved(field, customer_note)
      if (previewed.value === customer) previewed.value = null
    })
  }

  return {
    board,
    failure,
    notice,
    question: questions.question,
    answer: questions.answer,
    isDeciding,
    isSending,
    isRefreshing,
    previewed,
    drafts,
    loadDashboard,
    approve,
    annotate,
    hold,
    send,
    refresh,
    include,
    saveAddress,
    noteFieldOf,
    saveNote,
  }
}

export type Desk = ReturnType<typeof createDesk>

export const deskKey: InjectionKey<Desk> = Symbol('desk')
export const useDesk = () => inject(deskKey)!
