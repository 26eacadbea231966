/*
 * Gathers the app's settings, the coming exam with its audit report, and four school subjects into
 * one object. The chapters are written in files of their own and only put in order here: six for
 * history, one for each other subject. Code that walks subjects and then chapters meets them in
 * this order.
 */
import { auditReport, upcomingExam } from './exam'
import { archaic } from './lessons/archaic'
import { colonies } from './lessons/colonies'
import { dorians } from './lessons/dorians'
import { gods } from './lessons/gods'
import { landscapes, letters, shapes } from './lessons/otherSubjects'
import { review } from './lessons/review'
import { writing } from './lessons/writing'
import type { Curriculum } from './records'

/**
 * A question finds its chapter by both ids together, such as history and hist-arch1, so renaming a
 * subject or moving a chapter to another one means changing its questions as well. No two chapters
 * may share an id, not even across subjects.
 */
export const INITIAL_CURRICULUM: Curriculum = {
  app_info: {
    name: 'Tovin Yorun',
    short_name: 'Yorun',
    code: 'YRV',
    student_name: 'Lomi (Λόμι - Δ2)',
    grade: '4. Sınıf • Δ΄ Δημοτικού',
    orientation: 'landscape',
    language_order: 'TR_LEFT_GR_RIGHT',
    question_order: 'TR_FIRST_GR_SECOND',
    mastery_target_streak: 5,
    upcoming_exam: upcomingExam,
    audit_report: auditReport,
  },
  subjects: [
    {
      id: 'history',
      name_tr: 'Tarih',
      name_gr: 'Ιστορία',
      subtitle_tr: 'Dorlardan Olimpiyat Oyunları’na eski Yunanlar',
      subtitle_gr: 'Οι αρχαίοι Έλληνες, από τους Δωριείς ως τους Ολυμπιακούς Αγώνες',
      icon: '🏛️',
      color: '#f59e0b',
      active: true,
      chapters: [dorians, colonies, gods, writing, review, archaic],
    },
    {
      id: 'language',
      name_tr: 'Yunanca Dil',
      name_gr: 'Γλώσσα',
      subtitle_tr: 'Harfler, heceler, kelimeler',
      subtitle_gr: 'Γράμματα, συλλαβές, λέξεις',
      icon: '📖',
      color: '#38bdf8',
      active: true,
      chapters: [letters],
    },
    {
      id: 'math',
      name_tr: 'Matematik',
      name_gr: 'Μαθηματικά',
      subtitle_tr: 'Şekiller ve sayılar',
      subtitle_gr: 'Σχήματα και αριθμοί',
      icon: '🔢',
      color: '#a78bfa',
      active: true,
      chapters: [shapes],
    },
    {
      id: 'environment',
      name_tr: 'Çevre',
      name_gr: 'Μελέτη Περιβάλλοντος',
      subtitle_tr: 'Yaşadığımız ülkenin doğası',
      subtitle_gr: 'Η φύση του τόπου όπου ζούμε',
      icon: '🌍',
      color: '#34d399',
      active: true,
      chapters: [landscapes],
    },
  ],
}
