/** A card of the window's feed: a find, a course (`isAcademy`) or a book (`isLibrary`). */
export interface RadarFeedCard {
  id: string
  /** The card's line in the report. */
  repKey: string
  /** Ids of the scopes to which it belongs, with blanks between them. */
  category: string
  author: string
  source: string
  mediaType: 'youtube' | 'instagram' | 'tiktok' | 'photo' | 'book'
  mediaBadge: string
  /** What a player or a link shows. */
  mediaUrl?: string
  /** The medium's own page. */
  url?: string
  /** A film on this page's server. */
  videoUrl?: string
  videoPoster: string
  duration: string
  avatarBg: string
  avatarText: string
  signalScore: string
  headline: string
  deconstructed?: { tech: string; current: string; patch: string }
  targetBadge?: string
  fileList?: RadarFileRef[]
  inReport: boolean
  singleExecuted: boolean
  singleNote: string
  /** The panel in which one puts this card alone to work. */
  microOpen: boolean
  microInput: string
  installationInfo?: RadarInstallationInfo
  /** What would have carried out the last order about it. */
  missing?: string
  platform?: string
  title?: string

  isAcademy?: true
  price?: string
  originalPrice?: string
  isFree?: boolean
  rating?: string
  instructor?: string
  academyStatus?: 'suggested' | 'awaiting_approval' | 'studying' | 'completed'
  /** In percent. */
  studyProgress?: number
  currentLesson?: string
  targetSkills?: string[]
  modules?: RadarCourseModule[]
  why_it_matters?: string

  /** Of courses and books: who learns from it. */
  targetAgent?: string

  isLibrary?: true
  bookAuthor?: string
  bookPages?: string
  libraryStatus?: 'synthesized'
  coreRule?: string
  mindmapRoot?: string
  mindmapBranches?: RadarMindmapBranch[]
  mindmap?: RadarMindmap
  summarySections?: RadarSummarySection[]
}

export interface RadarFileRef {
  name: string
  path: string
  badge?: string
}

export interface RadarCourseModule {
  id: string
  title: string
  status: 'pending' | 'in_progress' | 'studying' | 'completed'
}

export interface RadarMindmap {
  title: string
  branches: RadarMindmapBranch[]
}

export interface RadarMindmapBranch {
  title: string
  color: string
  children: string[]
}

export interface RadarSummarySection {
  title: string
  content: string
}

/** What became of a card that was handed to the chat. Kept on the device. */
export interface RadarInstallationInfo {
  installed: true
  date: string
  chatTitle: string
  note: string
  /** Its prompt was left in that chat. Whether the owner has sent it, nobody knows here. */
  isOnlyAsked?: true
}

/** A line of the report of what is to be put to work. */
export interface RadarReportItem {
  id: string
  tag: string
  text: string
  checked: boolean
  singleDone: boolean
  note: string
  isAcademy?: true
  isLibrary?: true
}

export type CardKind = 'radar' | 'academy' | 'library'

export const kindOf = ({ isLibrary, isAcademy }: Pick<RadarFeedCard, 'isLibrary' | 'isAcademy'>): CardKind =>
  isLibrary ? 'library' : isAcademy ? 'academy' : 'radar'
