/*
 * Runs radar finds through the whole path, from the cockpit's addInsight to the job library and
 * the approval desk. The tests look at the same lists that the intake changed, which works because
 * insideOf gives back the same library and desk within one workspace.
 */
import { expect, it } from 'vitest'
import { createWorkspace } from '@/main/createWorkspace'
import type { RadarInsight } from '@/wire/insights'
import { fakeNetwork } from '../../../../tests/support/fakeNetwork'
import { createApprovalDesk } from '../approvals/createApprovalDesk'
import { createJobLibrary } from './createJobLibrary'
import { libraryJobs } from './seed'

/**
 * The id holds a dot and a space on purpose: 'ins.1 a' has to become 'ins-1-a' in the file name.
 * There is no tactic, so the summary serves as the advice.
 */
const insight: RadarInsight = {
  id: 'ins.1 a',
  deck: 'ads',
  title: 'Yorumdan iletiye',
  source: 'Reels',
  sourceIcon: '🎬',
  category: 'Büyüme',
  projectTag: 'Pendro',
  tagClass: 'green',
  timeAgo: 'Dün',
  summary: 'Yorum yazana rehber gönder',
  fullAnalysis: '',
  impact: '',
  agent: 'Ulaş',
  confidence: 90,
}

it('makes a job of a find, improves it when the find comes again, and asks the founder each time', async () => {
  const workspace = createWorkspace(fakeNetwork({}).network)
  await workspace.cockpit.addInsight(insight)
  const { jobsList } = workspace.insideOf(createJobLibrary)
  const { pendingApprovals } = workspace.insideOf(createApprovalDesk)
  const file = 'departments/growth/auto-ins-1-a.md'
  const { length } = jobsList.value
  expect(length).toBe(libraryJobs().length + 1)
  expect(jobsList.value[0]).toMatchObject({ file, version: 'v1.0 (Yeni Sentez)' })
  expect(jobsList.value[0]!.steps[1]).toBe('2. Yorum yazana rehber gönder adımını uygula.')

  // The id is unchanged, so the find leads to the same file and meets the job made above; only the
  // advice differs.
  await workspace.cockpit.addInsight({ ...insight, tactic: 'Yalnızca sorana yaz' })
  expect(jobsList.value).toHaveLength(length)
  expect(jobsList.value[0]).toMatchObject({
    version: 'v1.1 (Radardan Evrimleşti)',
    refinementNote: 'Radar (Reels) sinyaliyle güncellendi: Yalnızca sorana yaz',
  })
  // The newest approval stands first, and the slice leaves out the seeded one.
  expect(pendingApprovals.value.slice(0, 2).map(({ draftContent }) => draftContent)).toEqual([
    `Job Dosyası: ${file} | Taktik: Yalnızca sorana yaz`,
    `Job Dosyası: ${file} | Taktik: Yorum yazana rehber gönder`,
  ])
})

it('improves the job whose file a find names', async () => {
  const workspace = createWorkspace(fakeNetwork({}).network)
  const { jobsList } = workspace.insideOf(createJobLibrary)
  const job = jobsList.value.find(({ id }) => id === 'job-tech-5')!
  // A copy is needed because the intake writes into the job object itself.
  const before = { ...job }
  const find = { ...insight, jobFile: 'departments/tech/android-artemis-3d-qa-pipeline.md' }
  await workspace.cockpit.addInsight(find)
  expect(job).toEqual({
    ...before,
    version: 'v1.2 (Radardan Evrimleşti)',
    status: 'Radardan Evrimleşti',
    refinementNote: 'Radar (Reels) sinyaliyle güncellendi: Yorum yazana rehber gönder',
  })
  // The first find took v1.1 to v1.2, and eight more tenths end at v2.0.
  for (let time = 0; time < 8; time++) await workspace.cockpit.addInsight(find)
  expect(job.version).toBe('v2.0 (Radardan Evrimleşti)')
  expect(jobsList.value).toHaveLength(libraryJobs().length)
})
