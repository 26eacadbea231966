import type { Tone } from '@/ui/tones'

/** A find of the radar that can become a job: a card of one of its three decks. */
export interface RadarInsight {
  id: string
  deck: 'ads' | 'books' | 'tech'
  title: string
  source: string
  /** One emoji. */
  sourceIcon: string
  category: string
  /** The project that it serves, as it is called on screen. */
  projectTag: string
  /** The colour of the project's badge. */
  tagClass: Tone
  /** How sure the radar is, 0 to 100. */
  confidence: number
  timeAgo: string
  summary: string
  tactic?: string
  fullAnalysis: string
  impact: string
  /** Who answers for it; several names as one text. */
  agent: string
  /** The job that it refines. */
  jobFile?: string
}
