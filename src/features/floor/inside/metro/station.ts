import type { PersonaName } from '../seed/avatars'
import type { workflowTitles } from '../seed/stations/workflowTitles'
import type { JobSections } from '@/text/jobFiles/jobFile'

export type MetroLine = 'M1' | 'M2' | 'M3'
export type StationStatus = 'completed' | 'in_progress' | 'planned'

/** A station of the map: one job of a venture's workflow, or a switch, at which a line waits for a decision. */
export interface MetroStation extends JobSections {
  /** Unique within its venture only. */
  id: string
  line: MetroLine
  lineName: string
  name: string
  x: number
  y: number
  /** Opens the decision drawer. */
  isSwitch?: true
  status: StationStatus
  statusText: string
  agent: string
  avatar: string
  dept: string
  workflow: string
  authority: string
}

/** A station as it is written down, without what its place on the line tells. */
export interface StationSeed extends JobSections {
  /** A station has a title, a switch the decision that it stands for. */
  title?: string
  decision?: string
  /** This decision was made by the job itself: nobody is asked any more. */
  opensAsJob?: true
  agent: PersonaName | `${PersonaName} & ${PersonaName}`
  dept: string
  workflows: (keyof typeof workflowTitles)[]
  authority: string
}

export interface LineSeed {
  /** In place of the line's usual name. */
  lineName?: string
  /** The number of the station that is being worked on. Without one, the whole line is done. */
  at?: number
  stations: StationSeed[]
}

export type VentureSeed = Partial<Record<MetroLine, LineSeed>>
