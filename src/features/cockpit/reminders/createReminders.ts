import { computed, ref } from 'vue'
import { copyTextWithFallback } from '@/platform/clipboard'
import type { Reply } from '@/platform/server'
import type { CockpitReminder, NewReminder } from '@/wire/cockpit'
import type { Workspace } from '@/workspace'
import { createWholeReading } from '../wholeReading'
import { currencyOf } from './amount'

const copiedForMs = 1800
const DOUBLE_TAP_MS = 400
const address = '/api/cockpit/reminders'

/** A number field is empty as a text. */
type Form = Omit<NewReminder, 'amount' | 'due_at' | 'project_id' | 'source'> & { amount: number | ''; due_at: string }

const emptyForm = (): Form => ({
  title: '',
  category: 'bill',
  priority: 'high',
  due_at: '',
  amount: '',
  currency: 'EUR',
  reference_code: '',
  details: '',
})

const isDone = ({ status }: CockpitReminder) => status === 'completed'

/** Two taps so close are one: at the second, another reminder may have moved up to where the first one was. */
function oncePerDoubleTap(change: (rem: CockpitReminder) => Promise<void>) {
  let tappedAt = 0
  return async (rem: CockpitReminder) => {
    const sinceLast = Date.now() - tappedAt
    tappedAt = Date.now()
    if (rem.id && sinceLast > DOUBLE_TAP_MS) await change(rem)
  }
}

/** The owner's bills, deadlines and notes. The server keeps them, and after each change its list is read anew. */
export function createReminders({ server }: Pick<Workspace, 'server'>) {
  const { answer, isReading, read } = createWholeReading<[], { reminders: CockpitReminder[] }>(
    server,
    () => `${address}?project_id=tovin&status=all`,
    ({ reminders }) => Array.isArray(reminders),
    'Cockpit reminders fetch error:',
  )
  const cockpitReminders = computed(() => answer.value?.reminders ?? [])
  const active = computed(() => cockpitReminders.value.filter((reminder) => !isDone(reminder)))
  const completed = computed(() => cockpitReminders.value.filter(isDone))

  const cockpitReminderFilter = ref<'active' | 'completed' | 'all'>('active')
  const filteredCockpitReminders = computed(
    () => ({ active, completed, all: cockpitReminders })[cockpitReminderFilter.value].value,
  )
  const totalActiveRemindersEur = computed(() =>
    active.value
      .filter(({ currency }) => currencyOf(currency) === 'EUR')
      .reduce((total, { amount }) => total + (Number(amount) || 0), 0),
  )

  const showNewReminderForm = ref(false)
  const isSavingCockpitReminder = ref(false)
  const newCockpitReminder = ref(emptyForm())
  const copiedReminderRefId = ref<CockpitReminder['id'] | null>(null)

  /** Answers whether the server did it. */
  async function settle(change: Promise<Reply>, failure: string) {
    const { ok, status } = await change
    if (!status) console.warn(failure, 'yanıt gelmedi')
    return ok
  }

  async function createCockpitReminder() {
    const form = newCockpitReminder.value
    const title = form.title.trim()
    if (!title || isSavingCockpitReminder.value) return
    isSavingCockpitReminder.value = true
    const reminder: NewReminder = {
      title,
      category: form.category || 'general',
      priority: form.priority || 'normal',
      due_at: form.due_at || null,
      amount: form.amount !== '' && Number.isFinite(form.amount) ? form.amount : null,
      currency: form.currency || 'EUR',
      reference_code: form.reference_code.trim(),
      details: form.details.trim(),
      project_id: 'tovin',
      source: 'manual',
    }
    if (await settle(server.post(address, reminder), 'Create cockpit reminder error:')) {
      newCockpitReminder.value = emptyForm()
      showNewReminderForm.value = false
      await read()
    }
    isSavingCockpitReminder.value = false
  }

  const addressOf = ({ id }: CockpitReminder) => `${address}/${encodeURIComponent(id)}`

  const toggleCockpitReminderStatus = oncePerDoubleTap(async (rem) => {
    const change = server.patch(addressOf(rem), { status: isDone(rem) ? 'active' : 'completed' })
    if (await settle(change, 'Toggle cockpit reminder error:')) await read()
  })

  const deleteCockpitReminder = oncePerDoubleTap(async (rem) => {
    if (await settle(server.delete(addressOf(rem)), 'Delete cockpit reminder error:')) await read()
  })

  async function copyReminderRef({ id, reference_code }: CockpitReminder) {
    if (!reference_code) return
    if (!(await copyTextWithFallback(reference_code))) return console.warn('Copy reminder reference failed:', id)
    copiedReminderRefId.value = id
    setTimeout(() => copiedReminderRefId.value === id && (copiedReminderRefId.value = null), copiedForMs)
  }

  return {
    cockpitReminders,
    isCockpitRemindersLoading: isReading,
    fetchCockpitReminders: read,
    activeCockpitRemindersCount: computed(() => active.value.length),
    completedCockpitRemindersCount: computed(() => completed.value.length),
    totalActiveRemindersEur,
    cockpitReminderFilter,
    filteredCockpitReminders,
    showNewReminderForm,
    isSavingCockpitReminder,
    newCockpitReminder,
    createCockpitReminder,
    toggleCockpitReminderStatus,
    deleteCockpitReminder,
    copiedReminderRefId,
    copyReminderRef,
  }
}
