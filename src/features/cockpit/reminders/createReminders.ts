import { computed, ref } from 'vue'
import { copyTextWithFallback } from '@/platform/clipboard'
import { inTime } from '@/platform/requests/patience'
import type { Reply } from '@/platform/server'
import { typedNumber } from '@/text/turkish'
import { keptForm } from '@/ui/fields/keptForm'
import type { CockpitReminder, NewReminder } from '@/wire/cockpit'
import type { Workspace } from '@/workspace'
import { createWholeReading } from '../wholeReading'
import { currencyOf } from './amount'

const copiedForMs = 1800
const address = '/api/cockpit/reminders'

type Form = Omit<NewReminder, 'amount' | 'due_at' | 'project_id' | 'source'> & { amount: string; due_at: string }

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

const otherwise = 'Sunucu bir neden bildirmedi.'
const unanswered = 'Hatırlatma: '
/** What is said of a change that failed, on the page and in the console. */
const failures = {
  create: {
    inConsole: 'Create cockpit reminder error:',
    words: { otherwise, before: 'Hatırlatma kaydedilemedi: ', unanswered },
  },
  toggle: {
    inConsole: 'Toggle cockpit reminder error:',
    words: { otherwise, before: 'Hatırlatma değiştirilemedi: ', unanswered },
  },
  remove: {
    inConsole: 'Delete cockpit reminder error:',
    words: { otherwise, before: 'Hatırlatma kaldırılamadı: ', unanswered },
  },
}
type Failure = (typeof failures)[keyof typeof failures]

const isDone = ({ status }: CockpitReminder) => status === 'completed'

/** The owner's bills, deadlines and notes. The server keeps them, and after each change its list is read anew. */
export function createReminders({ server, toast }: Pick<Workspace, 'server' | 'toast'>) {
  const { answer, hasFailed, isReading, read } = createWholeReading<[], { reminders: CockpitReminder[] }>(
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
  const newCockpitReminder = keptForm('tovin_new_reminder', emptyForm)
  const copiedReminderRefId = ref<CockpitReminder['id'] | null>(null)

  /** Whatever the server has made of a change, or if no answer came: its list tells what holds. */
  async function settle(change: Promise<Reply>, failure: Failure, onDone = () => {}) {
    const reply = await change
    if (!reply.status) console.warn(failure.inConsole, 'yanıt gelmedi')
    if (toast.tellOutcome(reply, '', failure.words)) onDone()
    await read()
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
      amount: form.amount ? typedNumber(form.amount) : null,
      currency: form.currency || 'EUR',
      reference_code: form.reference_code.trim(),
      details: form.details.trim(),
      project_id: 'tovin',
      source: 'manual',
    }
    await settle(server.post(address, reminder, inTime()), failures.create, () => {
      newCockpitReminder.value = emptyForm()
      showNewReminderForm.value = false
    })
    isSavingCockpitReminder.value = false
  }

  /** The last change of each that is on its way. */
  const changingReminders = ref(new Map<CockpitReminder['id'], 'PATCH' | 'DELETE'>())

  async function changeReminder({ id }: CockpitReminder, method: 'PATCH' | 'DELETE', failure: Failure, json?: object) {
    const changing = changingReminders.value
    // What has just been marked may be removed at once, but nothing happens twice.
    if (!id || [method, 'DELETE'].includes(changing.get(id)!)) return
    changing.set(id, method)
    const path = `${address}/${encodeURIComponent(id)}`
    await settle(server.request(method, path, { ...inTime(), json }), failure)
    if (changing.get(id) === method) changing.delete(id)
  }

  const toggleCockpitReminderStatus = (rem: CockpitReminder) =>
    changeReminder(rem, 'PATCH', failures.toggle, { status: isDone(rem) ? 'active' : 'completed' })

  const deleteCockpitReminder = (rem: CockpitReminder) => changeReminder(rem, 'DELETE', failures.remove)

  async function copyReminderRef({ id, reference_code }: CockpitReminder) {
    if (!reference_code) return
    if (!(await copyTextWithFallback(reference_code))) {
      console.warn('Copy reminder reference failed:', id)
      toast.showGuideToast(`📋 Kopyalanamadı: ${reference_code}`)
      return
    }
    copiedReminderRefId.value = id
    setTimeout(() => copiedReminderRefId.value === id && (copiedReminderRefId.value = null), copiedForMs)
  }

  return {
    cockpitReminders,
    isCockpitRemindersLoading: isReading,
    /** Until then, nobody can say whether there are any. */
    areRemindersKnown: computed(() => answer.value !== null),
    hasMissedReminders: computed(() => hasFailed.value && !answer.value),
    /** Who looks there for one whose answer was lost would save it again. */
    areRemindersOld: hasFailed,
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
    changingReminders,
    toggleCockpitReminderStatus,
    deleteCockpitReminder,
    copiedReminderRefId,
    copyReminderRef,
  }
}
