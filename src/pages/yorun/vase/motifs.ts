export const motifs = [
  { id: 'meander', label: 'Menderes • Μαίανδρος', band: '回回回回回回回回回回' },
  { id: 'triangles', label: 'Üçgen • Τρίγωνα', band: '▲▼▲▼▲▼▲▼▲▼▲▼' },
  { id: 'circles', label: 'Daire • Κύκλοι', band: '◎ ● ◎ ● ◎ ● ◎ ● ◎' },
  { id: 'rhombuses', label: 'Eşkenar Dörtgen • Ρόμβοι', band: '◆ ◇ ◆ ◇ ◆ ◇ ◆ ◇ ◆' },
  { id: 'squares', label: 'Kare • Τετράγωνα', band: '■ □ ■ □ ■ □ ■ □ ■' },
  { id: 'zigzag', label: 'Kırık Çizgi • Τεθλασμένη', band: '╱╲╱╲╱╲╱╲╱╲╱╲' },
] as const

export type MotifId = (typeof motifs)[number]['id']

export const bandOf = (id: string) => (motifs.find((motif) => motif.id === id) ?? motifs[0]).band
