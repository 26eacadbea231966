import { reactive, ref } from 'vue'
import { failureText, isRefusal, isUnanswered } from '@/platform/requests/failures'
import type { Reply } from '@/platform/server'
import type { LiveStatus, NewLedgerEntry, Tier } from '@/wire/efficiency'
import { typedNumber } from '@/text/turkish'
import { keptForm } from '@/ui/fields/keptForm'
import type { Orders } from '../../shared/createOrders'

export type TierFilter = 'ALL' | Exclude<Tier, 'T1'>

const emptyForm = () => ({
  title: '',
  project_id: 'pendro',
  tier: 'T3' as Tier,
  reuse_multiplier: 2.5,
  live_status: 'live' as LiveStatus,
  monthly_hours_saved: '15',
  est_market_eur: '3000',
  evidence: '',
  /** Why it is not in the list yet, as far as anybody knows. */
  failure: '',
})

const otherwise = 'Sunucu bir neden bildirmedi.'
const noAnswer = 'Sunucudan yanıt gelmedi.'
const unsaved = { otherwise, before: 'Teslimat kaydedilemedi: ', unanswered: 'Teslimat kaydedilmiş olabilir: ' }

/** The list of deliveries: its filter, a new one, and how far each is live. */
export function createLedger(orders: Orders, reload: (isForced?: boolean, keepsOld?: boolean) => Promise<void>) {
  const activeTierFilter = ref<TierFilter>('ALL')
  const isSaving = ref(false)
  const form = keptForm('tovin_new_delivery', emptyForm)
  const showAddForm = ref(form.value.title !== '')
  /** Statuses that are on their way to the server and back. */
  const picked = reactive(new Map<string, LiveStatus>())
  /** Their status was refused: they rest until the next report, unless somebody else may change it. */
  const refused = reactive(new Set<string>())
  /** Why the last of them was not saved. */
  const statusFailure = ref('')

  /** What got no answer may have been done all the same: the list tells. */
  const lookAgain = (reply: Reply) => void (isUnanswered(reply) && reload(false, true))

  async function changeStatus(id: string, live_status: LiveStatus) {
    picked.set(id, live_status)
    statusFailure.value = ''
    const path = `/api/telemetry/value-ledger/${encodeURIComponent(id)}`
    const reply = await orders.whenSignedIn(() => orders.patch(path, { live_status }))
    if (!reply) return void picked.delete(id)
    if (reply.ok) await reload()
    else {
      const words = { otherwise, before: 'Durum kaydedilemedi: ', unanswered: 'Durum kaydedilmiş olabilir: ' }
      statusFailure.value = failureText(reply, words, noAnswer)
      lookAgain(reply)
      if (isRefusal(reply) && reply.status !== 403) refused.add(id)
      else console.warn('Status update failed:', reply)
    }
    picked.delete(id)
  }

  async function save() {
    const { title, project_id, evidence, monthly_hours_saved, est_market_eur, failure: _, ...choices } = form.value
    if (!title.trim() || isSaving.value) return
    const entry: NewLedgerEntry = {
      ...choices,
      title: title.trim(),
      project_id: project_id.trim() || 'tovin',
      monthly_hours_saved: typedNumber(monthly_hours_saved),
      est_market_eur: Math.trunc(typedNumber(est_market_eur)),
      evidence: evidence.trim(),
    }
    const typed = JSON.stringify({ ...form.value, failure: '' })
    isSaving.value = true
    const reply = await orders.whenSignedIn(() => {
      // Whoever leaves the page now hears of no answer.
      form.value.failure = unsaved.unanswered + noAnswer
      return orders.post('/api/telemetry/value-ledger', entry)
    })
    isSaving.value = false
    if (!reply) return
    if (!reply.status) console.warn('Add ledger error:', reply)
    form.value.failure = reply.ok ? '' : failureText(reply, unsaved, noAnswer)
    if (!reply.ok) return lookAgain(reply)
    // Whoever wrote on meanwhile is at the next one.
    if (JSON.stringify(form.value) === typed) {
      form.value = emptyForm()
      showAddForm.value = false
    }
    await reload()
  }

  return {
    activeTierFilter,
    showAddForm,
    isSaving,
    form,
    picked,
    refused,
    statusFailure,
    changeStatus,
    save,
  }
}
