/** All that the child studies. It is part of the page: the server adds questions and documents, never a curriculum. */
export interface Curriculum {
  app_info: CurriculumInfo
  subjects: CurriculumSubject[]
}

export interface CurriculumInfo {
  name: string
  short_name: string
  code: string
  student_name: string
  grade: string
  orientation: 'landscape'
  language_order: 'TR_LEFT_GR_RIGHT'
  question_order: 'TR_FIRST_GR_SECOND'
  mastery_target_streak: number
  upcoming_exam?: UpcomingExam
  audit_report: AuditEntry[]
}

export interface UpcomingExam {
  date: string
  title_tr: string
  title_gr: string
  notebook_questions: NotebookQuestion[]
}

/** A written question from the child's notebook, with the answer that she learns to write. */
export interface NotebookQuestion {
  no: number
  q_tr: string
  q_gr: string
  a_tr: string
  a_gr: string
}

/** What a comparison of our answers with the child's books brought to light. */
export interface AuditEntry {
  source: string
  issue_tr: string
  fix_tr: string
  status: 'corrected' | 'verified'
}

export interface CurriculumSubject {
  id: string
  name_tr: string
  name_gr: string
  subtitle_tr: string
  subtitle_gr: string
  icon: string
  color: string
  active: boolean
  chapters: CurriculumChapter[]
}

export interface CurriculumChapter {
  id: string
  code: string
  unit_tr: string
  unit_gr: string
  title_tr: string
  title_gr: string
  sources_label: string
  summary_tr: string
  summary_gr: string
  sections: ChapterSection[]
  vocab: VocabEntry[]
}

export interface ChapterSection {
  title_tr: string
  title_gr: string
  bullets: SectionBullet[]
}

/**
 * One fact in both languages. `<c1>…</c1>` to `<c5>…</c5>` mark its key terms: the same number stands for the same
 * thing on both sides.
 */
export interface SectionBullet {
  tr: string
  gr: string
}

export interface VocabEntry {
  tr: string
  gr: string
  /** How the Greek is read, in Latin letters. */
  pron: string
  desc_tr: string
  desc_gr: string
}

/** One card of a chapter. Its place in the chapter is what the progress remembers it by. */
export interface LessonCard {
  badge_tr: string
  badge_gr: string
  sec_tr: string
  sec_gr: string
  tr: string
  gr: string
}

export interface QuestionOption {
  id: string
  tr: string
  gr: string
}

export interface LessonQuestion {
  id: string
  subject_id: string
  chapter_id: string
  type: 'multiple_choice' | 'fill_blank' | 'true_false' | 'matching'
  source: string
  priority_fix?: true
  q_tr: string
  q_gr: string
  /** Absent for `true_false`. */
  options?: QuestionOption[]
  /** The id of the right option; for `true_false` "Σ" or "Λ". */
  correct: string
  exp_tr: string
  exp_gr: string
}

/** A document from school that the server keeps. */
export interface StudyResource {
  id: string
  title_tr: string
  title_gr: string
  subject_id: string
  chapter_id: string
  url: string
  type: string
  verified_status: string
  pages_count: number
  uploaded_at: number
}
