export interface LevelDefinition {
  level: number
  minXp: number
  icon: string
  title_tr: string
  title_gr: string
}

export const OLYMPUS_LEVELS: LevelDefinition[] = [
  { level: 1, minXp: 0, icon: '🌱', title_tr: 'Meraklı Gezgin', title_gr: 'Μικρός Εξερευνητής' },
  { level: 2, minXp: 100, icon: '🏺', title_tr: 'Çömlek Çırağı', title_gr: 'Μαθητευόμενος Κεραμέας' },
  { level: 3, minXp: 250, icon: '⛵', title_tr: 'Ege Denizcisi', title_gr: 'Ναυτικός του Αιγαίου' },
  { level: 4, minXp: 500, icon: '📜', title_tr: 'Homeros’un Rapsodu', title_gr: 'Ραψωδός του Ομήρου' },
  { level: 5, minXp: 900, icon: '🔤', title_tr: 'Antik Alfabe Yazmanı', title_gr: 'Γραφέας του Αλφαβήτου' },
  { level: 6, minXp: 1500, icon: '🦉', title_tr: 'Athena’nın Yorunsi', title_gr: 'Σοφός της Αθηνάς' },
  { level: 7, minXp: 2500, icon: '👑', title_tr: 'Olimpos Şampiyonu', title_gr: 'Πρωταθλητής του Ολύμπου' },
]

export interface LevelInfo {
  current: LevelDefinition
  /** None at the top. */
  next?: LevelDefinition
  xp: number
  /** The way to the next level, from 4 to 100. */
  pct: number
  intoLevel: number
  neededForNext: number
}

export function getLevelInfo(xp: number): LevelInfo {
  const place = OLYMPUS_LEVELS.findLastIndex(({ minXp }) => minXp <= xp)
  const current = OLYMPUS_LEVELS[Math.max(place, 0)]!
  const next = OLYMPUS_LEVELS[Math.max(place, 0) + 1]
  const intoLevel = xp - current.minXp
  const neededForNext = next ? next.minXp - current.minXp : 0
  const pct = next ? Math.min(100, Math.max(4, Math.round((intoLevel / neededForNext) * 100))) : 100
  return { current, next, xp, pct, intoLevel, neededForNext }
}
