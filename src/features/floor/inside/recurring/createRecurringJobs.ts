/*
 * Keeps the recurring jobs of the office together with the state of their form and log dialogs.
 * Running a job is played out with a timer: its status changes, and an alert tells the end, but no
 * work is done and no cron expression is read. The functions change the job object that they are
 * given, so callers pass an entry of the reactive list. Handing a job to the chat also closes the
 * job drawer, which belongs to the metro map.
 */
import { ref, shallowRef } from 'vue'
import { formatPromptTime } from '@/text/times'
import type { Workspace } from '@/workspace'
import { createMetroMap } from '../metro/createMetroMap'
import { recurringJobs as seed } from '../seed/recurringJobs'
import type { RecurringJob } from './recurringJob'

const RUN_MS = 900

export function createRecurringJobs(workspace: Pick<Workspace, 'composer' | 'insideOf'>) {
  const { isJobDrawerOpen } = workspace.insideOf(createMetroMap)
  // A clone, since jobs are changed in place and new ones are put in front. Without it the shared
  // seed would change too.
  const recurringJobs = ref(structuredClone(seed))
  const isNewRecurringModalOpen = ref(false)
  const isRecurringLogModalOpen = ref(false)
  const selectedRecurringJobForLog = shallowRef<RecurringJob | null>(null)
  const newRecurringForm = ref({
    name: '',
    dept: 'Keşif & İstihbarat',
    agent: 'Görkem',
    cronHuman: 'Her sabah 07:00',
    cronExpr: '0 7 * * *',
    outputChannel: 'Yönetici Kokpiti (Ekran 4) + Uygulama İçi Bildirim',
    purpose: '',
    authority: 'Kademe 2: Draft (Taslak Üretir)',
  })

  function triggerRecurringJobNow(job: RecurringJob) {
    job.status = 'running'
    job.statusText = 'Çalışıyor... ⚡'
    setTimeout(() => {
      job.status = 'success'
      job.statusText = 'Tamamlandı (✓)'
      // Date.now() counts milliseconds, so it is divided to pass seconds. The time is taken when
      // the run ends, not when it was started.
      job.lastRun = `Az önce (${formatPromptTime(Date.now() / 1000)})`
      alert(
        `✓ Periyodik İş Başarıyla Çalıştırıldı:\n\n[${job.name}]\nSorumlu: ${job.agent}\nÇıktı Kanalı: ${job.outputChannel}\nSon Durum: ${job.lastOutput}`,
      )
    }, RUN_MS)
  }

  function toggleRecurringNotify(job: RecurringJob) {
    job.notifyEnabled = !job.notifyEnabled
    const state = job.notifyEnabled ? 'AÇILDI (Aktif)' : 'KAPATILDI (Sessiz mod)'
    alert(`🔔 Bildirim Ayarı Güncellendi:\n\n[${job.name}] için uygulama içi ve push bildirimleri ${state}`)
  }

  function openRecurringJobLog(job: RecurringJob) {
    selectedRecurringJobForLog.value = job
    isRecurringLogModalOpen.value = true
  }

  function saveNewRecurringJob() {
    const form = newRecurringForm.value
    // Without a name nothing is stored, and the dialog stays open with what was already filled in.
    if (!form.name) return alert('Lütfen iş adını girin.')
    // The form is spread first, so that the fallbacks below replace its empty fields. They use ||
    // because a cleared field is an empty string, which ?? would keep. The copy also keeps later
    // typing in the form out of the saved job.
    const job: RecurringJob = {
      ...form,
      id: `cron-${Date.now()}`,
      avatar: '⚙️',
      cronExpr: form.cronExpr || '0 8 * * *',
      cronHuman: form.cronHuman || 'Her sabah 08:00',
      lastRun: 'Henüz çalışmadı',
      status: 'success',
      statusText: 'Kuruldu (Bekliyor)',
      notifyEnabled: true,
      purpose: form.purpose || 'Otonom periyodik operasyon nöbeti.',
      lastOutput: 'Yeni periyodik iş başarıyla sisteme kaydedildi. İlk tetikleme bekleniyor.',
    }
    recurringJobs.value.unshift(job)
    isNewRecurringModalOpen.value = false
    alert(
      `✓ Yeni Tekrarlı İş Başarıyla Kuruldu!\n\n[${job.name}] EGM onay kapısından geçti ve ${job.cronHuman} zamanlayıcısına eklendi.`,
    )
  }

  /** Hands a job, also that of a station, to its first agent. */
  function assignTaskFromJob({ name, agent }: { name: string; agent?: string }) {
    isJobDrawerOpen.value = false
    // "Kutay & Aksakallar" becomes "Kutay", and a single agent stays whole. A missing or empty
    // agent falls to Kutay.
    const lead = agent?.split('&')[0]!.trim() || 'Kutay'
    void workspace.composer.preparePrompt(`@${lead} ${name} işi için deterministik adımları başlat: `)
  }

  return {
    recurringJobs,
    newRecurringForm,
    isNewRecurringModalOpen,
    isRecurringLogModalOpen,
    selectedRecurringJobForLog,
    triggerRecurringJobNow,
    toggleRecurringNotify,
    openRecurringJobLog,
    saveNewRecurringJob,
    assignTaskFromJob,
  }
}
