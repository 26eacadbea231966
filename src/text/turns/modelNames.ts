/** What a model id contains, and the name that is shown for it. The first row that fits counts. */
const names: [string[], string][] = [
  [['argon', 'gemini-4', 'gemini 4'], 'Gemini 4 Argon'],
  [['3.1-pro'], 'Gemini 4 Argon'],
  [['3.8-flash', '3.8 flash'], 'Gemini 3.8 Flash'],
  [['3.7-flash', '3.7 flash'], 'Gemini 3.7 Flash'],
  [['3.6-flash', '3.6 flash'], 'Gemini 3.6 Flash'],
  [['2.5-pro', '2.5 pro', 'gemini-pro'], 'Gemini 2.5 Pro'],
  [['2.5-flash', '2.5 flash'], 'Gemini 2.5 Flash'],
  [['1.5-pro', '1.5 pro'], 'Gemini 1.5 Pro'],
  [['1.5-flash', '1.5 flash'], 'Gemini 1.5 Flash'],
  [['sonnet'], 'Claude Sonnet 5.5'],
  [['opus'], 'Claude Opus 5.5'],
]

export function formatModelName(modelId: string | null | undefined): string {
  if (!modelId) return 'Gemini 4 Argon'
  if (modelId === 'auto') return 'ZIZ Smart Router'
  const id = modelId.toLowerCase()
  return names.find(([parts]) => parts.some((part) => id.includes(part)))?.[1] ?? modelId
}
