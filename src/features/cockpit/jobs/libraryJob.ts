import type { JobSections } from '@/text/jobFiles/jobFile'
import type { Tone } from '@/ui/tones'

/** A job file of the library, as the agents keep it. */
export interface LibraryJob extends JobSections {
  id: string
  name: string
  /** Unique: a find of the radar meets its job by it. */
  file: string
  dept: string
  icon: string
  /** "v1.3", sometimes with a note in brackets behind it. */
  version: string
  status: string
  statusClass: Tone
  /** What changed the job last, and what it brought. */
  refinementNote: string
  /** The master workflow that runs it. */
  workflow?: { code: string; name: string }
  /** The first one leads. */
  assignedAgents?: { name: string; role: string }[]
  authorityLevel?: string
  /** Who answers for a job that has no agents yet. */
  agent?: string
  /** When the owner has last wanted it to run. */
  askedForAt?: string
}
