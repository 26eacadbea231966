export interface BranchColours {
  stroke: string
  fill: string
  glow: string
  text: string
}

/** Branches take their colours in turn. Pictures of the map carry them, too. */
export const MINDMAP_BRANCH_PALETTE: readonly BranchColours[] = [
  { stroke: '#06b6d4', fill: '#083344', glow: 'rgba(6,182,212,0.35)', text: '#67e8f9' },
  { stroke: '#a855f7', fill: '#3b0764', glow: 'rgba(168,85,247,0.35)', text: '#d8b4fe' },
  { stroke: '#10b981', fill: '#064e3b', glow: 'rgba(16,185,129,0.35)', text: '#6ee7b7' },
  { stroke: '#f59e0b', fill: '#451a03', glow: 'rgba(245,158,11,0.35)', text: '#fcd34d' },
  { stroke: '#ec4899', fill: '#500724', glow: 'rgba(236,72,153,0.35)', text: '#f9a8d4' },
  { stroke: '#3b82f6', fill: '#172554', glow: 'rgba(59,130,246,0.35)', text: '#93c5fd' },
  { stroke: '#f97316', fill: '#431407', glow: 'rgba(249,115,22,0.35)', text: '#fdba74' },
  { stroke: '#14b8a6', fill: '#042f2e', glow: 'rgba(20,184,166,0.35)', text: '#5eead4' },
  { stroke: '#ef4444', fill: '#450a0a', glow: 'rgba(239,68,68,0.35)', text: '#fca5a5' },
  { stroke: '#eab308', fill: '#422006', glow: 'rgba(234,179,8,0.35)', text: '#fde047' },
  { stroke: '#8b5cf6', fill: '#2e1065', glow: 'rgba(139,92,246,0.35)', text: '#c4b5fd' },
]

export const coloursAt = (index: number) => MINDMAP_BRANCH_PALETTE[index % MINDMAP_BRANCH_PALETTE.length]!
