import type { Tone } from '@/ui/tones'

/** Finished work that leaves the house only when the founder says so. */
export interface PendingApproval {
  id: string
  project: string
  tagClass: Tone
  title: string
  agent: string
  timeAgo: string
  summary: string
  /** The draft in everyday words, and what vouches for it. */
  plainAnalogy?: string
  whyItMatters?: string
  batchTotal?: number
  batchCompleted?: number
  /** Failed, or came back to be done again. */
  batchFailed?: number
  desc?: string
  dept?: string
  actionName?: string
  draftContent?: string
}
