const tones: Record<string, string> = {
  rag: 'border-sky-400/30 bg-sky-400/15 text-sky-200',
  persona: 'border-emerald-400/30 bg-emerald-400/15 text-emerald-200',
  slash: 'border-amber-400/45 bg-amber-400/25 text-amber-200',
  project: 'border-teal-400/30 bg-teal-400/15 text-teal-200',
  reply: 'border-fuchsia-400/30 bg-fuchsia-400/15 text-fuchsia-200',
  system: 'border-red-400/30 bg-red-400/15 text-red-200',
  doc: 'border-orange-400/30 bg-orange-400/15 text-orange-200',
  crm: 'border-rose-400/30 bg-rose-400/15 text-rose-200',
}

/** The colour of a directive's badge. An earlier chat, and what is new to this page, are a paler amber. */
export const getDirectiveBadgeClass = (kind: string | undefined): string =>
  tones[kind?.toLowerCase() ?? ''] ?? 'border-amber-400/20 bg-amber-400/10 text-amber-200'
