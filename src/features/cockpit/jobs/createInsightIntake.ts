import type { RadarInsight } from '@/wire/insights'
import type { Workspace } from '@/workspace'
import { createApprovalDesk } from '../approvals/createApprovalDesk'
import { createJobLibrary } from './createJobLibrary'
import { approvalFrom, jobFileOf, jobFrom, refinement } from './fromInsight'

/** Turns finds of the radar into work: a job in the library, and a word that the founder is asked for. */
export function createInsightIntake(workspace: Pick<Workspace, 'insideOf'>) {
  const { jobsList } = workspace.insideOf(createJobLibrary)
  const { pendingApprovals } = workspace.insideOf(createApprovalDesk)

  function addInsight(insight: RadarInsight) {
    const file = jobFileOf(insight)
    const job = jobsList.value.find((one) => one.file === file)
    if (job) Object.assign(job, refinement(job, insight))
    else jobsList.value.unshift(jobFrom(insight, file, Date.now()))
    pendingApprovals.value.unshift(approvalFrom(insight, file, Date.now()))
  }

  return { addInsight }
}
