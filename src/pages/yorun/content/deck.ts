import type { CurriculumChapter, LessonCard } from './records'

/**
 * A chapter as cards: its summary, then its facts one by one. The order must not change, because the progress
 * remembers a card by its place.
 */
export function buildChapterStoryDeck(chapter: CurriculumChapter | undefined): LessonCard[] {
  if (!chapter) return []
  const summary = {
    badge_tr: '🌟 BÖLÜM ÖZETİ',
    badge_gr: '🌟 ΠΕΡΙΛΗΨΗ ΚΕΦΑΛΑΙΟΥ',
    sec_tr: chapter.title_tr,
    sec_gr: chapter.title_gr,
    tr: chapter.summary_tr,
    gr: chapter.summary_gr,
  }
  const facts = chapter.sections.flatMap(({ title_tr, title_gr, bullets }) =>
    bullets.map(({ tr, gr }) => ({
      badge_tr: '📖 KONU KARTI',
      badge_gr: '📖 ΚΑΡΤΑ ΜΑΘΗΜΑΤΟΣ',
      sec_tr: title_tr,
      sec_gr: title_gr,
      tr,
      gr,
    })),
  )
  return [summary, ...facts]
}
