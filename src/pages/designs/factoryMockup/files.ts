/*
 * Counts a list of files by department category. The whole list is filtered once for each
 * category, categories with no files are dropped, and the table's order is kept. A file whose
 * deptId is not in the table is not counted.
 */
import type { FileEntry } from '@/text/agents/departmentDocuments'

/**
 * Ids equal those of departmentSeeds; the order here is the order of the result.
 */
const categories = [
  { id: 'tasarim', name: 'Görsel & Tasarım', icon: '🎨' },
  { id: 'pazar_urun', name: 'Sunum & Pazar', icon: '📽️' },
  { id: 'yazilim', name: 'Kod & Veritabanı', icon: '💻' },
  { id: 'devreye_alma', name: 'Devreye Alma & SRE', icon: '🚀' },
  { id: 'guvenlik', name: 'Siber Güvenlik', icon: '🛡️' },
  { id: 'hukuk_finans', name: 'Hukuk & Finans', icon: '⚖️' },
  { id: 'pazarlama', name: 'Pazarlama & Sosyal', icon: '📣' },
  { id: 'satis_destek', name: 'Satış & Destek', icon: '🤝' },
  { id: 'strateji', name: 'Strateji & Yönetim', icon: '🧭' },
]

/** The kinds of files that there are, counted. */
export const dmsCategorySummary = (files: FileEntry[]) =>
  categories
    .map((category) => ({ ...category, count: files.filter((file) => file.deptId === category.id).length }))
    .filter((category) => category.count > 0)
