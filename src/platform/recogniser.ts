/** As much as is used of the browser's own speech recognition. */
export interface Recogniser {
  lang: string
  continuous: boolean
  interimResults: boolean
  onresult: ((event: { results: ArrayLike<ArrayLike<{ transcript: string }>> }) => void) | null
  onerror: ((event: { error: string }) => void) | null
  onend: (() => void) | null
  start(): void
  stop(): void
}

type Recognisers = Partial<Record<'SpeechRecognition' | 'webkitSpeechRecognition', new () => Recogniser>>

/** Null where there is none: many browsers and most web views lack it. */
export function createRecogniser(settings: Pick<Recogniser, 'continuous' | 'interimResults'>): Recogniser | null {
  const { SpeechRecognition, webkitSpeechRecognition } = globalThis as Recognisers
  const Recogniser = SpeechRecognition ?? webkitSpeechRecognition
  return Recogniser ? Object.assign(new Recogniser(), { lang: 'tr-TR', ...settings }) : null
}
