import { ref, type Ref } from 'vue'
import { isUnanswered } from '@/platform/requests/failures'
import type { Reply } from '@/platform/server'
import type { Question, Questions } from '@/ui/layers/questions'
import { LONG_LIMIT_MS } from '../shared/limits'
import type { Board } from './board'
import type { Orders } from '../shared/createOrders'
import type { Tell } from './createDecisions'
import type { createDrafts } from './drafts'
import { addressFieldOf, noteFieldOf } from './fields'
import { isSent, lockText } from './looks'
import { pathOf } from './requests'

interface DeskOfSending extends Pick<Orders, 'post'> {
  board: Readonly<Ref<Board | null>>
  drafts: ReturnType<typeof createDrafts>
  isUpToDate(): Promise<boolean>
  showToast: Tell
  tellFailure(reply: Reply): void
  loadDashboard(): Promise<void>
}

/** Sends the month's statements now, and none that the founder has just changed and that would go out as it was. */
export function createSending(questions: Questions, desk: DeskOfSending) {
  const { board, drafts, showToast } = desk
  /** The last changes are still on their way; only then is it known what would go out. */
  const isWaiting = ref(false)
  const isSending = ref(false)
  let isAsking = false

  /** Whose address or note was typed, but never reached the server. */
  function unsavedText({ items }: Board['batch']) {
    const names = items
      .filter((item) => !isSent(item) && [addressFieldOf(item), noteFieldOf(item)].some(drafts.isUnsaved))
      .map(({ customer_name }) => customer_name)
    return names.length ? `Kaydedilmemiş adres ve şerhler kullanılmaz: ${names.join(', ')}.` : undefined
  }

  function questionAbout({ batch, sender }: Board): Question | null {
    const count = batch.totals.ready_to_send ?? 0
    if (count <= 0) {
      showToast('Gönderime hazır e-postalı cari yok.', true)
      return null
    }
    const title = `${batch.period_label} dönemi için ${count} cariye ${sender} üzerinden Zoho Mail mutabakatı gönderilsin mi?`
    const text = [lockText(batch), unsavedText(batch)].filter(Boolean).join('\n\n')
    // An Enter that was held or pressed twice must not answer yes.
    return { title, text, confirm: 'Gönder', isDangerous: true }
  }

  /** A question may lie there for hours: a yes counts only as long as the same would be asked again. */
  async function isMeant() {
    for (let agreed = ''; ;) {
      isWaiting.value = true
      const isUpToDate = await desk.isUpToDate()
      isWaiting.value = false
      const question = isUpToDate && questionAbout(board.value!)
      if (!question) return false
      if (JSON.stringify(question) === agreed) return true
      if (!(await questions.ask(question))) return false
      agreed = JSON.stringify(question)
    }
  }

  async function post() {
    const path = pathOf(board.value!.batch, 'send')
    const reply = await desk.post<{ sent_now?: number; errors?: unknown[] }>(
      path,
      { dry_run: false },
      { limit: LONG_LIMIT_MS },
    )
    if (reply.ok) {
      const { sent_now = 0, errors = [] } = reply.body ?? {}
      showToast(`Gönderim tamamlandı: ${sent_now} gönderildi, ${errors.length} hata.`, errors.length > 0)
    } else if (!isUnanswered(reply)) desk.tellFailure(reply)
    else showToast('Sunucudan yanıt alınamadı: mutabakatlar gönderilmiş olabilir.', true)
    // Whatever came back, or nothing: some of the letters may have gone out.
    await desk.loadDashboard()
  }

  async function send() {
    if (isAsking || isSending.value) return
    isAsking = true
    const isSure = await isMeant()
    isAsking = false
    if (!isSure) return
    isSending.value = true
    await post()
    isSending.value = false
  }

  return { isWaiting, isSending, send }
}
