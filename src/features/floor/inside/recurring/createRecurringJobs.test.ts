// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createOffice, preparedPrompt } from '../../../../../tests/support/office'
import { createMetroMap } from '../metro/createMetroMap'
import { createRecurringJobs } from './createRecurringJobs'

const alert = vi.fn()
/**
 * Splits the latest alert into lines. The second is blank in these messages, so index 2 is the
 * line that names the job.
 */
const linesOfAlert = () => alert.mock.lastCall![0].split('\n')

beforeEach(() => {
  vi.stubGlobal('alert', alert.mockReset())
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

/**
 * Each call builds an office of its own, so nothing that a test changes in one is seen in another.
 */
function officeJobs() {
  const workspace = createOffice()
  return { workspace, jobs: workspace.insideOf(createRecurringJobs) }
}

it('runs a job at once, and says when that was', () => {
  // Months count from 0, so this is 3 May at 07:05. The faked clock moves only 900 ms further, and
  // the minute in the label stays the same.
  vi.setSystemTime(new Date(2026, 4, 3, 7, 5))
  const job = officeJobs().jobs.recurringJobs.value[3]!
  // A second office runs the job of the first: the function works on the job that it is given and
  // does not look it up in its own list.
  officeJobs().jobs.triggerRecurringJobNow(job)
  expect([job.status, job.statusText]).toEqual(['running', 'Çalışıyor... ⚡'])
  vi.advanceTimersByTime(900)
  expect([job.status, job.statusText, job.lastRun]).toEqual(['success', 'Tamamlandı (✓)', 'Az önce (07:05)'])
  expect(linesOfAlert()).toEqual([
    '✓ Periyodik İş Başarıyla Çalıştırıldı:',
    '',
    '[Google 52 Kural & SEO Crawl Drift Takibi]',
    'Sorumlu: Gökmen',
    'Çıktı Kanalı: SEO Audit Raporu + Sistem Kütüğü',
    `Son Durum: ${job.lastOutput}`,
  ])
})

it('turns the notices of a job on and off', () => {
  const { jobs } = officeJobs()
  const job = jobs.recurringJobs.value[3]!
  // The notices of this job are off in the seed, so the first turn switches them on and the second
  // off again.
  const ends = ['AÇILDI (Aktif)', 'KAPATILDI (Sessiz mod)'].map((end) => {
    jobs.toggleRecurringNotify(job)
    return linesOfAlert()[2].endsWith(` için uygulama içi ve push bildirimleri ${end}`)
  })
  expect([ends, job.notifyEnabled]).toEqual([[true, true], false])
})

it('adds a job from its form, with a time where none was written', () => {
  const { jobs } = officeJobs()
  const { length } = jobs.recurringJobs.value
  jobs.isNewRecurringModalOpen.value = true
  jobs.saveNewRecurringJob()
  expect(alert).toHaveBeenCalledWith('Lütfen iş adını girin.')
  expect([jobs.recurringJobs.value.length, jobs.isNewRecurringModalOpen.value]).toEqual([length, true])

  // The times are cleared on purpose. An untouched form would bring its own 07:00, while empty
  // fields fall back to 08:00.
  Object.assign(jobs.newRecurringForm.value, { name: 'Depo sayımı', cronExpr: '', cronHuman: '' })
  jobs.saveNewRecurringJob()
  expect([jobs.recurringJobs.value.length, jobs.isNewRecurringModalOpen.value]).toEqual([length + 1, false])
  expect(jobs.recurringJobs.value[0]).toMatchObject({
    name: 'Depo sayımı',
    cronExpr: '0 8 * * *',
    cronHuman: 'Her sabah 08:00',
    purpose: 'Otonom periyodik operasyon nöbeti.',
  })
  expect(linesOfAlert()[2]).toBe('[Depo sayımı] EGM onay kapısından geçti ve Her sabah 08:00 zamanlayıcısına eklendi.')
  // A new office still has the old length, because the seed is cloned and not extended.
  expect(officeJobs().jobs.recurringJobs.value).toHaveLength(length)
})

it.each([
  ['Kutay & Aksakallar', '@Kutay'],
  ['Oğuz (CFO)', '@Oğuz (CFO)'],
  [undefined, '@Kutay'],
])('hands a job of %s over to the chat', (agent, mention) => {
  // The workspace hands out the same metro map that the jobs hold, so the drawer opened here is
  // the one that they close.
  const { workspace, jobs } = officeJobs()
  const { isJobDrawerOpen } = workspace.insideOf(createMetroMap)
  isJobDrawerOpen.value = true
  jobs.assignTaskFromJob({ name: 'Depo sayımı', agent })
  expect(isJobDrawerOpen.value).toBe(false)
  expect(preparedPrompt(workspace)).toBe(`${mention} Depo sayımı işi için deterministik adımları başlat: `)
})
