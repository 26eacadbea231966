/*
 * Translates a radar find into the shapes that the job library and the approval desk keep. The
 * intake first asks for the file, looks for a job with that path, and then takes either a
 * refinement to assign onto it or a whole new job; an approval is made in both cases. Nothing here
 * touches shared state, and the time is handed in by the caller.
 */
import type { RadarInsight } from '@/wire/insights'
import type { PendingApproval } from '../approvals/pendingApproval'
import type { LibraryJob } from './libraryJob'

/**
 * Maps a find's deck to a department folder; a deck without an entry ends up in 'tech'.
 */
const folders = { ads: 'growth', books: 'sales', tech: 'tech' }

/** The job file that a find belongs to. */
export function jobFileOf({ id, deck, jobFile }: RadarInsight): string {
  // A file named by the find wins. Otherwise the path comes from the id, so the same find leads to
  // the same job each time: deck 'ads' with id 'ins.1 a' gives departments/growth/auto-ins-1-a.md.
  return jobFile || `departments/${folders[deck] ?? 'tech'}/auto-${id.replace(/[^\w-]/g, '-')}.md`
}

/**
 * An empty tactic falls back to the summary too, not just a missing one.
 */
const adviceOf = ({ tactic, summary }: RadarInsight) => tactic || summary

/** The next version by a tenth: v1.9 becomes v2.0. A note behind the old one does not stay. */
function nextVersion(version: string) {
  // A version in which no number like v1.3 is found counts as 1.0, so its next one is v1.1.
  const [, number = '1.0'] = /v(\d+\.\d+)/.exec(version || 'v1.0') ?? []
  // toFixed also removes the floating-point rest: 1.1 + 0.1 is 1.2000000000000002 and is written
  // as 1.2.
  return `v${(Number(number) + 0.1).toFixed(1)} (Radardan Evrimleşti)`
}

/** What a find changes in the job that it improves. */
export const refinement = (job: LibraryJob, insight: RadarInsight): Partial<LibraryJob> => ({
  version: nextVersion(job.version),
  status: 'Radardan Evrimleşti',
  refinementNote: `Radar (${insight.source}) sinyaliyle güncellendi: ${adviceOf(insight)}`,
})

/**
 * The steps carry their numbers in the text, and the job gets a single agent instead of an
 * assigned team.
 */
export const jobFrom = (insight: RadarInsight, file: string, now: number): LibraryJob => ({
  id: `job_auto_${now}`,
  name: insight.title,
  file,
  dept: insight.category || 'Otonom Operasyon',
  icon: insight.sourceIcon || '⚡',
  version: 'v1.0 (Yeni Sentez)',
  status: 'Yeni Sentezlendi (7/7)',
  statusClass: 'green',
  refinementNote: `Görkem Radarı (${insight.source}) üzerinden Otonom Job Sinyal Dedektörü ile üretildi.`,
  agent: insight.agent || 'Ergin & Demir',
  purpose: insight.summary,
  trigger: `${insight.source} sinyali veya ilgili departman tetikleyicisi.`,
  inputs: `brain/company.md, brain/offer.md, ${insight.projectTag || 'Proje'} varlıkları.`,
  steps: [
    `1. Girdi verilerini ve ${insight.source} kurallarını doğrula.`,
    `2. ${adviceOf(insight)} adımını uygula.`,
    '3. Çıktıyı kalite kapısından geçir ve taslak olarak paketle.',
    '4. Needs-Your-Call kurucu onay kuyruğuna sevk et.',
  ],
  output: insight.impact || 'Doğrulanmış operasyonel taslak ve telemetri kaydı.',
  doneWhen: '7/7 bölüm kriterleri sağlanıp kurucu onay kuyruğuna düştüğünde.',
  edgeCases: 'Doğrulama eşiği altında kalınırsa otomatik geri alma (fallback) uygulanır ve alarm üretilir.',
})

/**
 * The texts use || so that empty ones take the default as well.
 */
export const approvalFrom = (insight: RadarInsight, file: string, now: number): PendingApproval => ({
  id: `appr_job_${now}`,
  project: insight.projectTag || 'Tovin Core',
  tagClass: insight.tagClass ?? 'sky',
  title: `Yeni Job Sentezi Onayı: ${insight.title}`,
  timeAgo: 'Şimdi',
  summary: `${file} (7/7 Bölüm) oluşturuldu/güncellendi. Canlı iş akışında aktifleşmesi için kurucu onayı bekleniyor.`,
  desc: `${file} (7/7 Bölüm) oluşturuldu/güncellendi.`,
  dept: insight.category || 'Operasyon',
  agent: insight.agent || 'Ergin & Demir',
  actionName: 'Job Sentezini Onayla',
  draftContent: `Job Dosyası: ${file} | Taktik: ${adviceOf(insight)}`,
})
